#include "production/UnitRecogidaDatos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "estimation/lineas.h"
#include "production/captura.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

using namespace ui;

namespace
{
constexpr int MUCHAS_HORAS = 12;  // nobody works as long: the report was forgotten

// The last report of this session: the next one is mostly its continuation.
struct TPropuesta {
  QString ot, operacion;
  bool impresion = false;
  int fase = 0;
} ultimo;

QStringList fases()
{
  QStringList lista{St(900)};
  for (int i = tparte_produccion::PREPARACION; i <= tparte_produccion::INCIDENCIA; ++i) lista << tipo_parte_largo(i);
  return lista;
}

QStringList usuarios()
{
  QStringList nombres;
  const int parte = indice_parte_relacion_por_nombre(rus, "Nombre");
  Recorrer(rus, [&](const tvalor& v) { nombres << v.texto(parte); });
  nombres.removeAll(QString());
  nombres.sort(Qt::CaseInsensitive);
  return nombres;
}

QStringList planchas()
{
  QStringList lista;
  for (int n = 1; n <= 20; ++n) lista << enteroat(n);
  return lista;
}

QStringList tintas()
{
  QStringList lista;
  for (int n = 1; n <= 20; ++n) lista << realat_limpio(n / 10.0);
  for (const double x : {2.5, 3.0, 3.5, 4.0, 4.5, 5.0, 6.0, 7.0, 8.0, 9.0, 10.0, 15.0, 20.0, 30.0, 40.0, 50.0})
    lista << realat_limpio(x);
  return lista;
}
}

void PonerTituloTrabajo(TVentana& ventana, const QString& titulo, const QString& control)
{
  QWidget* rotulo = ventana.Control("LabelInfo");
  const QWidget* medida = ventana.Control(control);
  const int ancho = qMax(medida->width(), medida->sizeHint().width());
  ventana.PonerTexto("LabelInfo", rotulo->fontMetrics().elidedText(titulo, Qt::ElideRight, ancho));
  rotulo->setToolTip(titulo);
}

// ---- The window ----

TFormRecogidaDatos::TFormRecogidaDatos(TModo modo, const tparte_produccion& parte)
    : TVentana("FormRecogidaDatos", titulo_programa + " - " + St(1025)),
      m_modo(modo),
      m_parte(parte),
      m_reloj(
          1000, [this] { Calcular(); }, this)
{
  const int titulos[] = {897, 898, 1037, 1061};
  const auto hora = [](const char* edit, const char* fecha) { return Fila{Edit(edit, 7), Fecha(fecha), Relleno()}; };
  const auto cifra = [](const char* edit, const char* anterior) {
    return Fila{Edit(edit, 9), Hueco(2), Etiqueta(anterior), Relleno()};
  };
  Columna eleccion{Formulario{
      {"Work order (WO):", ComboLista("ComboBoxOT", {}, 14)},
      {"", Etiqueta("LabelInfo")},
      {"Operation:", ComboLista("ComboBoxOperacion", {}, 24)},
      {"Phase:", ComboLista("ComboBoxTipo", fases(), 20)},
      {"Type of incident:", ComboLista("ComboBoxTipoIncidencia", QStringList{St(900)} + TiposIncidencias(), 20)},
      {Check("CheckBoxPreparacion", "Impute to the preparation")},
      {"Operator:", ComboLista("ComboBoxOperario", usuarios(), 20)},
      {"Start:", hora("EditInicio", "DateTimePickerFechaInicio")},
      {"Observations:", Edit("EditObservaciones", 24)},
  }};
  Columna resultado{Formulario{
      {"End:", hora("EditFinal", "DateTimePickerFechaFinal")},
      {"Duration:", Fila{Etiqueta("LabelTiempo"), Hueco(2), Etiqueta("LabelTiempoOperacion"), Relleno()}},
      {Etiqueta("LabelConformes", St(1033) + ':'), cifra("EditConformes", "LabelAcumuladoConformes")},
      {Etiqueta("LabelNoConformes", St(1034) + ':'), cifra("EditNoConformes", "LabelAcumuladoNoConformes")},
      {"Plates:",
       Fila{Combo("ComboBoxPlanchas", planchas(), 9), Hueco(2), Etiqueta("LabelAcumuladoPlanchas"), Relleno()}},
      {"Ink:", Fila{Combo("ComboBoxTinta", tintas(), 9), Hueco(2), Etiqueta("LabelAcumuladoTinta"), Relleno()}},
      {"Productivity:",
       Fila{Etiqueta("LabelProductividad"), Hueco(2), Etiqueta("LabelPromedioProductividad"), Relleno()}},
      {"Loss:", Fila{Etiqueta("LabelMerma"), Hueco(2), Etiqueta("LabelPromedioMerma"), Relleno()}},
  }};
  Componer(Columna{Titulo("LabelTitulo", St(titulos[modo])), Hueco(2),
                   Fila{eleccion, Hueco(4), Panel("PanelResultado", resultado), Relleno()}, Relleno()},
           {Relleno(), Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar",
                           St(modo == ABRIR    ? 894
                              : modo == CERRAR ? 895
                                               : 10588),
                           [this] { ButtonAceptarClick(); })});
  estilo::Ampliar(this);
  // After the last figure comes the button that keeps them.
  setTabOrder(Control("ComboBoxTinta"), Control("ButtonAceptar"));
  setTabOrder(Control("ButtonAceptar"), Control("ButtonCancelar"));
  Mostrar("PanelResultado", ConFinal());
  for (const char* caja : {"EditConformes", "EditNoConformes", "ComboBoxPlanchas", "ComboBoxTinta"}) {
    TomaNumero(caja, QString(caja) == "ComboBoxTinta" ? tnumero::REAL : tnumero::CUENTA);
    AlCambiar(caja, [this] { Calcular(); });
  }
  for (const char* caja : {"EditInicio", "EditFinal", "DateTimePickerFechaInicio", "DateTimePickerFechaFinal"})
    AlCambiar(caja, [this] { Calcular(); });
  for (const char* caja : {"EditInicio", "EditFinal"})
    AlSalir(caja, [this, caja] {
      if (const QTime hora = leer_hora_escrita(Texto(caja)); hora.isValid()) PonerTexto(caja, hora.toString("HH:mm"));
    });
  AlCambiar("ComboBoxOT", [this] { ComboBoxOTChange(); });
  AlCambiar("ComboBoxOperacion", [this] { ComboBoxOperacionChange(); });
  AlCambiar("ComboBoxTipo", [this] { ComboBoxTipoChange(); });
  const bool corrige = m_modo == CORREGIR;
  for (const char* caja :
       {"EditInicio", "DateTimePickerFechaInicio", "EditFinal", "DateTimePickerFechaFinal", "ComboBoxOperario"})
    Habilitar(caja, corrige);
  Habilitar("ButtonAceptar", Modificable());
}

void TFormRecogidaDatos::FormShow()
{
  QStringList ots = OTsEnProduccion();
  if (!m_parte.ot.isEmpty() && !ots.contains(m_parte.ot)) ots.prepend(m_parte.ot);
  const QString ninguna = St(m_modo == ABRIR ? 900 : 944);
  PonerElementos("ComboBoxOT", QStringList{ninguna} + ots);
  PonerTexto("ComboBoxOT", ninguna);
  for (const char* caja : {"ComboBoxTipo", "ComboBoxTipoIncidencia"}) PonerTexto(caja, St(900));
  const QDateTime ahora = QDateTime::currentDateTime();
  const auto poner = [this](const char* hora, const char* fecha, const QDateTime& t) {
    PonerTexto(hora, t.toString("HH:mm"));
    PonerTexto(fecha, t.toString("d/M/yyyy"));
  };
  poner("EditInicio", "DateTimePickerFechaInicio", m_parte.inicio.isValid() ? m_parte.inicio : ahora);
  poner("EditFinal", "DateTimePickerFechaFinal", m_parte.fin.isValid() ? m_parte.fin : ahora);
  if (m_modo == ABRIR)
    Proponer();
  else {
    PonerSello();
    LeerParteEnCurso();
  }
  if (m_modo == CERRAR) m_reloj.Empezar();
  Calcular();
  AjustarAlContenido();
}

// Who has made and corrected the report.
void TFormRecogidaDatos::PonerSello()
{
  TRegistro registro(rpt, "ID", m_parte.id);
  if (!registro) registro = TRegistro(rpth, "ID", m_parte.id);
  QString rotulo = titulo_programa + " - " + St(1025);
  sello_registro_largo = true;
  CadenaDatosRegistroValor(registro.relacion(), registro.valor, rotulo);
  setWindowTitle(rotulo);
}

void TFormRecogidaDatos::LeerParteEnCurso()
{
  PonerTexto("ComboBoxOT", m_parte.ot.isEmpty() ? St(944) : m_parte.ot);
  ComboBoxOTChange();
  const QString operacion = OperacionConComponente(m_parte.operacion, m_parte.componente);
  if (auto* combo = Control<QComboBox>("ComboBoxOperacion"); !operacion.isEmpty() && combo->findText(operacion) < 0) {
    combo->addItem(operacion);  // the job has it no more
    const auto& componentes = m_trabajo.componente;
    const auto suyo = std::ranges::find(componentes, m_parte.componente, &TComponente::nombre);
    if (!componentes.empty())
      m_opciones << TOpcion{m_parte.operacion, suyo == componentes.end() ? 1 : int(suyo - componentes.begin()) + 1,
                            EsOperacionImpresion(m_parte.operacion)};
  }
  PonerTexto("ComboBoxOperacion", operacion);
  ComboBoxOperacionChange();
  PonerTexto("ComboBoxTipo", tipo_parte_largo(m_parte.fase));
  ComboBoxTipoChange();
  if (!m_parte.tipo_incidencia.isEmpty()) PonerTexto("ComboBoxTipoIncidencia", m_parte.tipo_incidencia);
  Marcar("CheckBoxPreparacion", m_parte.a_preparacion);
  PonerTexto("ComboBoxOperario", m_parte.operario);
  PonerTexto("EditObservaciones", m_parte.observaciones);
  const auto cifra = [this](const char* caja, double x) { PonerTexto(caja, x != 0 ? realat_limpio(x) : QString()); };
  cifra("EditConformes", m_parte.conformes);
  cifra("EditNoConformes", m_parte.no_conformes);
  cifra("ComboBoxPlanchas", m_parte.planchas);
  cifra("ComboBoxTinta", m_parte.tinta);
  if (m_modo == VER)
    for (const char* caja :
         {"ComboBoxOT", "ComboBoxOperacion", "ComboBoxTipo", "ComboBoxTipoIncidencia", "CheckBoxPreparacion",
          "EditObservaciones", "EditConformes", "EditNoConformes", "ComboBoxPlanchas", "ComboBoxTinta"})
      Habilitar(caja, false);
  Foco(Control("EditConformes")->isEnabled() ? "EditConformes" : "ButtonAceptar");
}

void TFormRecogidaDatos::Proponer()
{
  auto* operario = Control<QComboBox>("ComboBoxOperario");
  if (operario->findText(usuario_actual) < 0) operario->addItem(usuario_actual);
  PonerTexto("ComboBoxOperario", usuario_actual);
  if (!m_parte.ot.isEmpty() || m_parte.fase) return PonerEmpezado();
  auto* ots = Control<QComboBox>("ComboBoxOT");
  if (ots->findText(ultimo.ot) > 0)
    ots->setCurrentText(ultimo.ot);
  else if (ots->count() == 2)
    ots->setCurrentIndex(1);
  ComboBoxOTChange();
  auto* operaciones = Control<QComboBox>("ComboBoxOperacion");
  if (ots->currentText() != ultimo.ot || operaciones->findText(ultimo.operacion) < 1)
    return Foco(ots->currentIndex() > 0 ? "ComboBoxOperacion" : "ComboBoxOT");
  operaciones->setCurrentText(ultimo.operacion);
  ComboBoxOperacionChange();
  int fase = tparte_produccion::PRODUCCION;
  if (ultimo.impresion && ultimo.fase == tparte_produccion::PRODUCCION) fase = tparte_produccion::LIMPIEZA;
  if (ultimo.impresion &&
      (ultimo.fase == tparte_produccion::LIMPIEZA || ultimo.fase == tparte_produccion::MANTENIMIENTO))
    fase = tparte_produccion::PREPARACION;
  Control<QComboBox>("ComboBoxTipo")->setCurrentIndex(fase);
  ComboBoxTipoChange();
  Foco("ButtonAceptar");
}

// What was chosen in another window; what is not on offer here is chosen anew.
void TFormRecogidaDatos::PonerEmpezado()
{
  const auto elegir = [this](const char* caja, const QString& texto) {
    auto* combo = Control<QComboBox>(caja);
    if (const int i = combo->findText(texto); i > 0) combo->setCurrentIndex(i);
  };
  elegir("ComboBoxOT", m_parte.ot);
  ComboBoxOTChange();
  elegir("ComboBoxOperacion", m_parte.operacion);
  ComboBoxOperacionChange();
  if (m_parte.fase) elegir("ComboBoxTipo", tipo_parte_largo(m_parte.fase));
  ComboBoxTipoChange();
  elegir("ComboBoxTipoIncidencia", m_parte.tipo_incidencia);
  PonerTexto("EditObservaciones", m_parte.observaciones);
  Foco("ButtonAceptar");
}

// ---- Choices ----

int TFormRecogidaDatos::Fase() const
{
  return std::max(0, Control<QComboBox>("ComboBoxTipo")->currentIndex());
}

const TFormRecogidaDatos::TOpcion* TFormRecogidaDatos::Opcion() const
{
  const int i = Control<QComboBox>("ComboBoxOperacion")->currentIndex() - 1;
  return i >= 0 && i < m_opciones.size() ? &m_opciones.at(i) : nullptr;
}

void TFormRecogidaDatos::ComboBoxOTChange()
{
  const QString ot = texto_quizas_vacio(Texto("ComboBoxOT")), antes = Texto("ComboBoxOperacion");
  m_trabajo = {};
  m_opciones.clear();
  m_anteriores.clear();
  m_titulo_trabajo.clear();
  m_producto.clear();
  QStringList operaciones{St(900)};
  if (const TRegistro orden(rot, "Nº OT", ot); orden) {
    m_titulo_trabajo = orden.texto("Trabajo").section(u'[', 0, 0).trimmed();
    m_producto = orden.texto("Producto");
    m_anteriores = LeerPartesOT(ot);
    const TCursorGuardado cursor(rot);
    orden.apuntar();
    if (!LeerComponentesTrabajoApuntado(rot, rot2, ConFinal(), m_trabajo)) m_trabajo = {};
  }
  for (int n = 1; n <= int(m_trabajo.componente.size()); ++n) {
    const TComponente& componente = m_trabajo.componente[size_t(n - 1)];
    for (const TLineaOperacion& linea : LeerLineasOperacion(componente.paralelo, rot2, n)) {
      if (textoan(linea.importe) == 0) continue;
      m_opciones << TOpcion{linea.operacion, n, EsOperacionImpresion(linea.operacion)};
      operaciones << OperacionConComponente(linea.operacion, n > 1 ? componente.nombre : QString());
    }
  }
  PonerElementos("ComboBoxOperacion", operaciones);
  PonerTexto("ComboBoxOperacion", operaciones.size() == 2       ? operaciones.last()
                                  : operaciones.contains(antes) ? antes
                                                                : St(900));
  PonerTituloTrabajo(*this, m_titulo_trabajo, "EditObservaciones");
  ComboBoxOperacionChange();
}

void TFormRecogidaDatos::ComboBoxOperacionChange()
{
  const TOpcion* opcion = Opcion();
  const bool impresion = opcion && opcion->impresion;
  int conformes = 1033;
  if (impresion) {
    const tdatos_impresion& d = m_trabajo.componente[size_t(opcion->componente - 1)].datos;
    conformes = d.gran_formato ? 1033 : d.continuo ? 1062 : 1035;
  }
  PonerTexto("LabelConformes", St(conformes).trimmed() + ':');
  PonerTexto("LabelNoConformes", St(conformes + 1).trimmed() + ':');
  if (opcion && !impresion && Fase() == 0)
    Control<QComboBox>("ComboBoxTipo")->setCurrentIndex(tparte_produccion::PRODUCCION);
  ComboBoxTipoChange();
}

void TFormRecogidaDatos::ComboBoxTipoChange()
{
  const int fase = Fase();
  const bool incidencia = fase == tparte_produccion::INCIDENCIA, produccion = fase == tparte_produccion::PRODUCCION,
             impresion = Opcion() && Opcion()->impresion;
  const auto sirve = [this](const char* caja, bool si) {
    Habilitar(caja, si && Modificable());
    if (!si) PonerTexto(caja, {});
  };
  Habilitar("ComboBoxTipoIncidencia", incidencia && Modificable());
  Habilitar("CheckBoxPreparacion", incidencia && Modificable());
  if (!incidencia) {
    PonerTexto("ComboBoxTipoIncidencia", St(900));
    Marcar("CheckBoxPreparacion", false);
  }
  sirve("EditConformes", produccion);
  sirve("EditNoConformes", produccion);
  sirve("ComboBoxPlanchas", impresion && (produccion || incidencia || fase == tparte_produccion::PREPARACION));
  sirve("ComboBoxTinta", impresion && produccion);
  MostrarAnteriores();
  Calcular();
}

// ---- Figures ----

QDateTime TFormRecogidaDatos::Momento(const char* hora, const char* fecha) const
{
  const QTime leida = leer_hora_escrita(Texto(hora));
  if (!leida.isValid()) return {};  // it would be midnight
  return QDateTime(QDate::fromString(Texto(fecha), "d/M/yyyy"), leida);
}

// While it is being closed, the moment itself: what the boxes show comes twice when the clocks go back.
QDateTime TFormRecogidaDatos::Final() const
{
  return AcabaAhora() ? m_ahora : Momento("EditFinal", "DateTimePickerFechaFinal");
}

// What has been done on this operation before.
void TFormRecogidaDatos::MostrarAnteriores()
{
  const TOpcion* opcion = Opcion();
  TPartesProduccion otros = m_anteriores;
  std::erase_if(otros, [this](const tparte_produccion& p) { return p.id == m_parte.id; });
  TDatosAcumulados suma;
  if (opcion)
    suma =
        LeerDatosAcumuladosOperacion(otros, opcion->operacion, coger_funcion(Texto("ComboBoxOperacion"), u'[', u']'));
  const double horas[] = {suma.preparacion + suma.produccion + suma.limpieza + suma.mantenimiento + suma.incidencias,
                          suma.preparacion,
                          suma.produccion,
                          suma.limpieza,
                          suma.mantenimiento,
                          suma.incidencias};
  const auto anterior = [this](const char* etiqueta, const QString& texto) {
    PonerTexto(etiqueta, texto.isEmpty() ? QString() : "Previous: " + texto);
  };
  const auto cifra = [](double x) { return x != 0 ? realat_limpio(x) : QString(); };
  const double tiempo = horas[Fase()], unidades = suma.conformes + suma.no_conformes;
  const bool produccion = Fase() == tparte_produccion::PRODUCCION;
  anterior("LabelTiempoOperacion", tiempo > 0 ? texto_horas_decimal_a_hhmm(tiempo) : QString());
  anterior("LabelAcumuladoConformes", cifra(suma.conformes));
  anterior("LabelAcumuladoNoConformes", cifra(suma.no_conformes));
  anterior("LabelAcumuladoPlanchas", cifra(suma.planchas));
  anterior("LabelAcumuladoTinta", cifra(suma.tinta));
  anterior("LabelPromedioProductividad", produccion ? Productividad(suma.conformes, tiempo) : QString());
  anterior("LabelPromedioMerma",
           produccion && unidades != 0 ? realat(0, 2, suma.no_conformes * 100 / unidades) + " %" : QString());
}

// In the units in which the press is costed, for the report itself and for those before it.
QString TFormRecogidaDatos::Productividad(double buenas, double horas) const
{
  const TOpcion* opcion = Opcion();
  if (!opcion || buenas <= 0 || horas <= 0) return {};
  const TComponente& c = m_trabajo.componente[size_t(opcion->componente - 1)];
  const tdatos_impresion& d = c.datos;
  const double impresas = textoan(r_lvp_por_nombre(c.principal, rot, "Cant. Impr."));
  double por_hora = buenas / horas;
  if (d.gran_formato)
    por_hora *= d.acabado_alto * d.acabado_ancho / 10000;
  else if (d.continuo)
    por_hora /= 60;
  else if (opcion->impresion && impresas > 0)
    por_hora *= d.cantidad_impresion / impresas;
  return realat_significativos(4, 2, por_hora);
}

void TFormRecogidaDatos::Calcular()
{
  if (!ConFinal()) return;
  if (AcabaAhora()) {
    const qint64 minuto = 60;
    m_ahora = QDateTime::fromSecsSinceEpoch(QDateTime::currentSecsSinceEpoch() / minuto * minuto);
    PonerTexto("EditFinal", m_ahora.toString("HH:mm"));
    PonerTexto("DateTimePickerFechaFinal", m_ahora.toString("d/M/yyyy"));
  }
  const QDateTime inicio = Momento("EditInicio", "DateTimePickerFechaInicio"), final = Final();
  const double horas = double(inicio.secsTo(final)) / 3600;
  PonerTexto("LabelTiempo",
             horas >= 0 && inicio.isValid() && final.isValid() ? texto_horas_decimal_a_hhmm(horas) : QString("--"));
  QString productividad, merma;
  const double buenas = Numero("EditConformes"), malas = Numero("EditNoConformes");
  if (Opcion() && Fase() == tparte_produccion::PRODUCCION) {
    productividad = Productividad(buenas, horas);
    if (buenas + malas != 0) merma = realat(0, 2, malas * 100 / (buenas + malas));
  }
  PonerTexto("LabelProductividad", productividad);
  PonerTexto("LabelMerma", merma.isEmpty() ? merma : merma + " %");
}

// ---- Saving ----

QString TFormRecogidaDatos::Falta(QString& control) const
{
  const auto sin_elegir = [&](const char* caja) {
    control = caja;
    return texto_quizas_vacio(Texto(caja)).isEmpty();
  };
  if (m_modo == ABRIR && sin_elegir("ComboBoxOT")) return "Work order (WO): ";
  if (!texto_quizas_vacio(Texto("ComboBoxOT")).isEmpty() && sin_elegir("ComboBoxOperacion")) return "Operation: ";
  if (sin_elegir("ComboBoxTipo")) return "Phase: ";
  if (ConFinal() && Fase() == tparte_produccion::INCIDENCIA && sin_elegir("ComboBoxTipoIncidencia"))
    return "Type of incident: ";
  return {};
}

tparte_produccion TFormRecogidaDatos::Leido() const
{
  tparte_produccion p = m_parte;
  const QString ot = texto_quizas_vacio(Texto("ComboBoxOT"));
  if (ot != p.ot || m_modo == ABRIR || !m_titulo_trabajo.isEmpty()) {
    p.trabajo = m_titulo_trabajo;
    p.producto = m_producto;
  }
  p.ot = ot;
  const QString operacion = texto_quizas_vacio(Texto("ComboBoxOperacion"));
  p.operacion = operacion.section('[', 0, 0).trimmed();
  p.componente = coger_funcion(operacion, u'[', u']');
  p.operario = Texto("ComboBoxOperario");
  p.fase = Fase();
  p.tipo_incidencia = texto_quizas_vacio(Texto("ComboBoxTipoIncidencia"));
  p.a_preparacion = Marcado("CheckBoxPreparacion");
  p.observaciones = Texto("EditObservaciones");
  p.inicio = m_modo == CERRAR ? m_parte.inicio : Momento("EditInicio", "DateTimePickerFechaInicio");
  if (ConFinal()) p.fin = Final();
  p.conformes = Numero("EditConformes");
  p.no_conformes = Numero("EditNoConformes");
  p.planchas = Numero("ComboBoxPlanchas");
  p.tinta = Numero("ComboBoxTinta");
  p.productividad = Texto("LabelProductividad");
  p.merma = Texto("LabelMerma").remove(" %");
  const auto cifras = [](const tparte_produccion& x) {
    return std::tuple(x.ot, x.operacion, x.componente, x.fase, x.inicio, x.fin, x.conformes, x.no_conformes);
  };
  if (m_modo == CORREGIR && cifras(p) == cifras(m_parte)) {  // the job may have changed since
    p.productividad = m_parte.productividad;
    p.merma = m_parte.merma;
  }
  return p;
}

void TFormRecogidaDatos::PreguntarFinal()
{
  m_olvidado = true;
  for (const char* caja : {"EditFinal", "DateTimePickerFechaFinal"}) Habilitar(caja, true);
  PonerTexto("DateTimePickerFechaFinal", Texto("DateTimePickerFechaInicio"));
  PonerTexto("EditFinal", {});
  Calcular();
  Foco("EditFinal");
}

void TFormRecogidaDatos::ButtonAceptarClick()
{
  if (!ComprobarEscrito()) return;
  QString control;
  if (const QString falta = Falta(control); !falta.isEmpty()) {
    h_mensaje_key(falta + St(759));
    return Foco(control);
  }
  tparte_produccion parte = Leido();
  if (!parte.inicio.isValid() || (ConFinal() && !parte.fin.isValid())) {
    Rechazar(parte.inicio.isValid() ? "EditFinal" : "EditInicio",
             "Please write the time as hours and minutes, such as 8:15.");
    return;
  }
  // Unless it was closed so, as when the clocks went back.
  if (ConFinal() && !AcabaAhora() && parte.fin < parte.inicio &&
      std::pair(parte.inicio, parte.fin) != std::pair(m_parte.inicio, m_parte.fin)) {
    Rechazar("EditFinal", "The report ends before it begins.");
    return;
  }
  if (m_olvidado && parte.fin > QDateTime::currentDateTime()) {
    Rechazar("EditFinal", "The report ends later than now.");
    return;
  }
  bool cancelado = false;
  if (AcabaAhora() && parte.FaseDeCoste() != tparte_produccion::INCIDENCIA &&
      parte.inicio.secsTo(parte.fin) > MUCHAS_HORAS * 3600 &&
      h_pregunta_o_cancelar(St(898), St(898),
                            "This job report has been open since " + Texto("DateTimePickerFechaInicio") + ", " +
                                Texto("EditInicio") + ". Was it forgotten?\n\nYes: you write when the work ended.\n" +
                                "No: the work took all of these " + Texto("LabelTiempo") + " hours.",
                            cancelado))
    return PreguntarFinal();
  if (cancelado) return;
  const TResultadoParte resultado = m_modo == ABRIR    ? AbrirParte(parte)
                                    : m_modo == CERRAR ? CerrarParte(m_parte, parte)
                                                       : CorregirParte(m_parte, parte);
  if (resultado != TResultadoParte::HECHO) {
    h_mensaje_key(MotivoParte(resultado));
    if (resultado == TResultadoParte::CAMBIADO) return;
    // What was typed belongs to a report that nobody can change here any more.
    return resultado == TResultadoParte::OT_NO_LISTADA ? Foco("ComboBoxOT") : reject();
  }
  if (ConFinal()) ultimo = {parte.ot, Texto("ComboBoxOperacion"), Opcion() && Opcion()->impresion, parte.fase};
  accept();
}

// ---- The door ----

QStringList OTsEnProduccion()
{
  QStringList numeros;
  QSet<QString> conjuntos;
  for (const TRegistro& orden : TRegistro::todos(rot, "Estado", "R")) {
    const QString conjunto = orden.texto("Conjunto nº");
    if (mayusculas(orden.texto("Caracteristicas")).mid(1, 1) == "C" || conjuntos.contains(conjunto)) continue;
    if (!conjunto.isEmpty()) conjuntos << conjunto;
    numeros << orden.texto("Nº OT");
  }
  return numeros;
}

bool EditarParte(const QString& id, bool modificable)
{
  TRegistro registro(rpt, "ID", id);
  const bool en_curso = bool(registro);
  if (!en_curso) registro = TRegistro(rpth, "ID", id);
  if (!registro) {
    h_mensaje_key(MotivoParte(TResultadoParte::NO_ESTA));
    return false;
  }
  const tparte_produccion parte = LeerParte(registro);
  const bool corregir = modificable && en_curso && !parte.abierto;
  return TFormRecogidaDatos(corregir ? TFormRecogidaDatos::CORREGIR : TFormRecogidaDatos::VER, parte).MostrarModal() &&
         corregir;
}
