#include "quotes/details/UnitPresupuestoOperaciones.h"

#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "quotes/details/satelites.h"
#include "tables/search/recorrido.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

using namespace ui;

namespace
{
constexpr int CALCULAR = 967, SEGUN_FICHA = 697;
constexpr int letras_operacion = 13, letras_unidades = 10, letras_medida = 4, letras_velocidad = 6,
              letras_produccion = 10, letras_preparacion = 7, letras_importe = 8, letras_detallar = 1;
constexpr int ancho_marca = 20;

QStringList horas(std::initializer_list<int> enteras)
{
  QStringList lista{"0.25 h", "0.5 h", "0.75 h", "1 h", "1.25 h", "1.5 h", "1.75 h", "2 h", "2.5 h", "3 h", "3.5 h"};
  for (const int h : enteras) lista << QString::number(h) + " h";
  return lista;
}
const QStringList& unidades()
{
  static const QStringList lista{"0",     "1",     "2",      "3",      "4",      "5",       "10",     "20",
                                 "50",    "100",   "200",    "500",    "1000",   "2000",    "5000",   "10000",
                                 "20000", "50000", "100000", "200000", "500000", "1000000", "2000000"};
  return lista;
}
const QStringList& velocidades()
{
  static const QStringList lista{"100",   "200",   "500",   "1000",  "2000",  "3000",  "4000",  "5000",
                                 "6000",  "7000",  "8000",  "9000",  "10000", "12000", "14000", "16000",
                                 "18000", "20000", "25000", "30000", "35000", "40000", "45000", "50000",
                                 "60000", "70000", "80000", "90000", "100000"};
  return lista;
}
const QStringList& horas_produccion()
{
  static const QStringList lista = horas({4, 5, 6, 7, 8, 9, 10, 12, 14, 16, 18, 20, 25, 30, 40, 50, 100, 200});
  return lista;
}
const QStringList& horas_preparacion()
{
  static const QStringList lista = horas({4, 5, 6, 7, 8, 9, 10, 12, 14, 16, 18, 20, 25, 30, 40, 50});
  return lista;
}
const QStringList& costes_unitarios()
{
  static const QStringList lista{"0.005", "0.01", "0.015", "0.02", "0.025", "0.03", "0.035", "0.04", "0.045", "0.05",
                                 "0.06",  "0.07", "0.08",  "0.09", "0.1",   "0.15", "0.2",   "0.25", "0.3",   "0.35",
                                 "0.4",   "0.45", "0.5",   "1",    "1.5",   "2",    "2.5",   "3",    "3.5",   "4",
                                 "4.5",   "5",    "6",     "7",    "8",     "9",    "10",    "20",   "50",    "100",
                                 "200",   "500",  "1000",  "2000", "5000",  "10000"};
  return lista;
}
const QStringList& costes_preparacion()
{
  static const QStringList lista{"1",   "2",   "3",   "4",    "5",    "6",    "10",    "20",    "50",
                                 "100", "200", "500", "1000", "2000", "5000", "10000", "20000", "50000"};
  return lista;
}

// What the units of an operation count, in a word.
QString palabra_unidades(const tdatos_operacion& t)
{
  if (t.es_maquina()) switch (t.costes) {
      case TBaseCoste::Metros2:
        return "m²";
      case TBaseCoste::Pies2:
        return "sq ft";
      case TBaseCoste::Copias:
        return "copies";
      case TBaseCoste::Golpes:
        return "strokes";
      default:
        return t.tipo == TTipoMaquina::DigitalGrande && t.costes == TBaseCoste::Horas ? "m²" : "passes";
    }
  return unidad_operacion(t.letras).palabra;
}
bool cuenta_el_motor(const tdatos_operacion& t)
{
  return t.es_maquina() || !sin_base(t);
}

// "1:30", "1h30", "1.5 h", "2 H", or money where that is asked. An empty text and "<...>" leave it to the engine.
bool se_lee_horas(QString texto)
{
  texto = texto_quizas_vacio(texto).trimmed();
  return texto.isEmpty() || texto == u'-' || leer_numero_escrito(HorasSinLetra(texto)).valido;
}
QString horas_leidas(const QString& texto)
{
  const TNumeroEscrito numero = leer_numero_escrito(HorasSinLetra(texto));
  return numero.valido ? numero.texto + (texto.contains(u'h', Qt::CaseInsensitive) ? "h" : "") : texto;
}

// What a card charges for a unit, which may be nothing. Empty: it does not say.
QString coste_segun_ficha(const tdatos_operacion& t)
{
  return t.coste_unitario != 0 ? St(SEGUN_FICHA) : t.escala[0].escrito ? QStringLiteral("0") : QString();
}

// Placeholders stand for what is stored as "-" or as nothing.
QString mostrado(const QString& guardado, const QString& si_falta)
{
  return guardado.trimmed().isEmpty() || guardado.trimmed() == u'-' ? si_falta : guardado;
}
}

// ---- The window ----

TFormPresupuestoOperaciones::TFormPresupuestoOperaciones(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_)
    : TVentanaLineas(trabajo_, vista_, "FormPresupuestoOperaciones", "Work Operations", "ComboOperacion")
{
  InicializarCombosOperaciones();
  int lineas = 0;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k)
    for (const TLineaOperacion& linea : LeerLineasOperacion(trabajo.Componente(k).paralelo, trabajo.Paralela(), k))
      lineas += k == 1 || linea.SeHace();

  const bool costes = vista.costes;
  ComponerLineas(Fila{Hueco(ancho_marca / 4 + 1), Cabecera("LabelOperacion", "Operation", letras_operacion),
                      Estirar(Cabecera("LabelDescripcion", "Description", 0)), CabeceraComponente(),
                      Cabecera("LabelUnidades", "Units", letras_unidades), Cabecera("LabelMedida", "", letras_medida),
                      Cabecera("LabelProductividad", "Per hour", letras_velocidad),
                      Cabecera("Label5", costes ? "Hours or cost" : "Hours", letras_produccion),
                      Cabecera("LabelPreparacion", "Make-ready", letras_preparacion),
                      CabeceraImporte("Label6", costes, letras_importe), Hueco(2),
                      Cabecera("LabelDetallar", "Offer", letras_detallar)},
                 [this](int i) { return ComponerFila(i); }, lineas + 6,
                 {Boton("ButtonRecalcular", "Recalculate  (F5)", "recalcular", [this] { Recalcular(); }),
                  EnlaceManual("LabelAyuda", "More info", "ManualPresupuestosOperaciones.htm"), Relleno(),
                  BotonPrincipal("Button1", "Close", [this] { Cerrar(); })});
  m_filas.resize(size_t(filas) + 1);
  for (int i = 1; i <= filas; ++i)
    AlCambiar(Num("ComboProductividad", i), [this, i] { PonerTexto(Num("ComboHorasProduccion", i), St(CALCULAR)); });
  Tecla(Qt::Key_F5, [this] { Recalcular(); });
  Tecla(Qt::Key_Escape, [this] { Cerrar(); });
}

Pieza TFormPresupuestoOperaciones::ComponerFila(int i)
{
  QCheckBox* hecha = Check(Num("CheckBox", i), "");
  hecha->setToolTip("This operation is done");
  Celda(hecha, 0)->setFixedWidth(ancho_marca);
  connect(hecha, &QCheckBox::clicked, this, [this, i] { GestionarClickCheck(i); });

  TComboCodigos* operacion = ComboCodigo(i, letras_operacion);
  operacion->al_desplegar = [] {
    sugerencia_frecuente = true;
    MostrarSugerencia(St(1096), false);
  };
  PonerMenu(operacion, "View tab of the operation / machine", EditarOperacionOMaquina);

  QLabel* medida = Cabecera(Num("LabelMedida", i), "", letras_medida);
  // Hours and unit cost share a place: an operation has one or the other.
  TCombo* produccion = Combo(Num("ComboHorasProduccion", i));
  TCombo* coste = Combo(Num("ComboCosteUnitario", i));
  QWidget* cual = Celda(Panel("", Fila{produccion, coste}), letras_produccion);

  QCheckBox* detallar = Check(Num("CheckBoxDetallar", i), "");
  detallar->setToolTip("The offer shows the price of this operation");
  const Fila fila{hecha,
                  operacion,
                  Estirar(Descripcion(Edit(Num("EditOperacion", i)))),
                  ComboComponente(i),
                  Celda(Combo(Num("ComboCantidad", i)), letras_unidades),
                  medida,
                  Celda(Combo(Num("ComboProductividad", i)), letras_velocidad),
                  cual,
                  Celda(Combo(Num("ComboHorasPreparacion", i)), letras_preparacion),
                  Cifra(Num("EditImporte", i), letras_importe),
                  Hueco(2),
                  Celda(detallar, letras_detallar)};
  return fila;
}

void TFormPresupuestoOperaciones::InicializarCombosOperaciones()
{
  QStringList lista;
  const int parte = indice_parte_relacion_por_nombre(rop, "Operación");
  Recorrer(rop, [&](const tvalor& v) { lista << v.texto(parte); });
  lista.removeAll(QString());
  lista.sort(Qt::CaseInsensitive);
  lista.removeDuplicates();
  codigos.setStringList(QStringList{St(11119)} + lista);
}

// ---- One row ----

bool TFormPresupuestoOperaciones::PuedeDetallar(const tdatos_operacion& t) const
{
  return !trabajo.EsOT() && t.es('9') && (t.es('F') || trabajo.Parte(1, "Info Escalado").isEmpty());
}

void TFormPresupuestoOperaciones::MostrarCajas(int i)
{
  const tdatos_operacion& t = m_filas[size_t(i)].tarjeta;
  const bool usada = !Codigo(i)->Codigo().isEmpty(), conocida = usada && t.encontrada,
             hecha = conocida && Marcado(Num("CheckBox", i)),
             conservada = usada && !t.encontrada && m_filas[size_t(i)].leida.SeHace();  // its card was deleted
  const bool por_unidades = t.por_unidades(), costes = vista.costes;
  Sirve("CheckBox", i, conocida);
  Mostrar(Num("EditOperacion", i), usada);
  Habilitar(Num("EditOperacion", i), hecha);
  if (trabajo.EsConjunto()) Sirve("ComboComponente", i, hecha);
  Sirve("ComboCantidad", i, hecha && !t.horas_a_mano);
  Mostrar(Num("LabelMedida", i), hecha && !t.horas_a_mano);
  Sirve("ComboProductividad", i, hecha && !por_unidades && !t.horas_a_mano);
  Sirve("ComboHorasProduccion", i, hecha && !por_unidades);
  Sirve("ComboCosteUnitario", i, hecha && por_unidades && costes);
  Sirve("ComboHorasPreparacion", i, hecha && (!por_unidades || costes));
  Sirve("EditImporte", i, (hecha || conservada) && costes);
  Sirve("CheckBoxDetallar", i, hecha && PuedeDetallar(t));
  bool alguna = false;
  for (int n = 1; n <= filas; ++n) alguna |= !Control(Num("CheckBoxDetallar", n))->isHidden();
  Mostrar("LabelDetallar", alguna);
}

void TFormPresupuestoOperaciones::PonerListas(int i)
{
  const tdatos_operacion& t = m_filas[size_t(i)].tarjeta;
  const auto lista = [](bool con, int primero, const QStringList& resto) {
    return con ? QStringList{St(primero)} + Decimales(resto) : Decimales(resto);
  };
  const bool calcula = cuenta_el_motor(t);
  // Areas and weights have decimals; "1.250" sheets are 1250.
  const bool se_cuenta = t.es_maquina() ? t.costes != TBaseCoste::Metros2 && t.costes != TBaseCoste::Pies2
                                        : !unidad_operacion(t.letras).con_decimales;
  for (const char* caja : {"ComboCantidad", "ComboProductividad"})
    TomaNumero(Num(caja, i), se_cuenta ? tnumero::CUENTA : tnumero::REAL);
  TomaNumero(Num("ComboCosteUnitario", i));
  PonerElementos(Num("ComboCantidad", i), lista(calcula, CALCULAR, unidades()));
  Control(Num("ComboCantidad", i))->setToolTip(St(calcula ? 970 : 971));
  PonerElementos(Num("ComboProductividad", i), lista(true, SEGUN_FICHA, velocidades()));
  PonerElementos(Num("ComboHorasProduccion", i), lista(!t.horas_a_mano, CALCULAR, horas_produccion()));
  Control(Num("ComboHorasProduccion", i))->setToolTip(St(t.horas_a_mano ? 968 : 969));
  PonerElementos(Num("ComboCosteUnitario", i), lista(t.coste_unitario != 0, SEGUN_FICHA, costes_unitarios()));
  PonerElementos(Num("ComboHorasPreparacion", i),
                 t.por_unidades() ? lista(t.coste_preparacion != 0, SEGUN_FICHA, costes_preparacion())
                                  : lista(true, SEGUN_FICHA, horas_preparacion()));
  PonerTexto(Num("LabelMedida", i), palabra_unidades(t));
}

void TFormPresupuestoOperaciones::GestionarCambioOperacion(int i)
{
  const QString codigo = Codigo(i)->Codigo();
  TFila& fila = m_filas[size_t(i)];
  fila = {};
  for (const char* caja : {"EditOperacion", "ComboCantidad", "ComboProductividad", "ComboHorasProduccion",
                           "ComboCosteUnitario", "ComboHorasPreparacion", "EditImporte"})
    PonerTexto(Num(caja, i), {});
  Marcar(Num("CheckBoxDetallar", i), false);
  Marcar(Num("CheckBox", i), !codigo.isEmpty());
  if (codigo.isEmpty())
    PonerComponente(i, 0);
  else {
    fila.tarjeta = a_leer_datos_operacion(codigo);
    const tdatos_operacion& t = fila.tarjeta;
    if (trabajo.EsConjunto() && ElCombo(Num("ComboComponente", i))->currentIndex() < 0) PonerComponente(i, 1);
    PonerListas(i);
    PonerTexto(Num("EditOperacion", i), t.descripcion);
    if (!t.horas_a_mano && cuenta_el_motor(t)) PonerTexto(Num("ComboCantidad", i), St(CALCULAR));
    if (!t.por_unidades() && !t.horas_a_mano) {
      PonerTexto(Num("ComboProductividad", i), St(SEGUN_FICHA));
      PonerTexto(Num("ComboHorasProduccion", i), St(CALCULAR));
    }
    if (t.por_unidades()) PonerTexto(Num("ComboCosteUnitario", i), coste_segun_ficha(t));
    if (!t.por_unidades() || t.coste_preparacion != 0) PonerTexto(Num("ComboHorasPreparacion", i), St(SEGUN_FICHA));
  }
  MostrarCajas(i);
}

void TFormPresupuestoOperaciones::GestionarClickCheck(int i)
{
  if (Marcado(Num("CheckBox", i))) return GestionarCambioOperacion(i);
  PonerTexto(Num("ComboCantidad", i), {});
  PonerTexto(Num("EditImporte", i), {});
  MostrarCajas(i);
}

void TFormPresupuestoOperaciones::PonerLinea(int i, const TLineaOperacion& linea)
{
  Codigo(i)->PonerCodigo(linea.operacion);
  PonerComponente(i, linea.componente);
  TFila& fila = m_filas[size_t(i)];
  fila = {a_leer_datos_operacion(linea.operacion), linea};
  const tdatos_operacion& t = fila.tarjeta;
  PonerListas(i);

  // What was typed while the card counted otherwise no longer says anything.
  const bool vale = linea.EsDeHoras() != t.por_unidades();
  const QString produccion = vale ? linea.produccion : QString(), preparacion = vale ? linea.preparacion : QString();
  const bool hecha = linea.SeHace(), por_horas = !t.por_unidades(), con_velocidad = por_horas && !t.horas_a_mano;
  // A speed for this job stands in braces in the description; other braces belong to the text.
  QString descripcion = linea.descripcion, velocidad = coger_funcion(descripcion, u'{', u'}');
  if (con_velocidad && textoan(velocidad) != 0)
    descripcion = restar_texto(descripcion, "{" + velocidad + "}");
  else
    velocidad.clear();
  const QString calcular = hecha && cuenta_el_motor(t) ? St(CALCULAR) : QString();
  Marcar(Num("CheckBox", i), hecha);
  PonerTexto(Num("EditOperacion", i), restar_texto(descripcion, "#"));
  PonerTexto(Num("ComboCantidad", i), t.horas_a_mano ? QString() : mostrado(linea.unidades, calcular));
  PonerTexto(Num("ComboProductividad", i), con_velocidad ? mostrado(velocidad, St(SEGUN_FICHA)) : QString());
  PonerTexto(Num("ComboHorasProduccion", i),
             por_horas ? mostrado(produccion, t.horas_a_mano ? QString() : St(CALCULAR)) : QString());
  PonerTexto(Num("ComboCosteUnitario", i), por_horas ? QString() : mostrado(produccion, coste_segun_ficha(t)));
  PonerTexto(Num("ComboHorasPreparacion", i),
             mostrado(preparacion, por_horas || t.coste_preparacion != 0 ? St(SEGUN_FICHA) : QString()));
  PonerTexto(Num("EditImporte", i), texto_quizas_cero(linea.importe));
  Control(Num("EditImporte", i))->setToolTip(St(975) + " " + linea.importe);
  Marcar(Num("CheckBoxDetallar", i), linea.detallar && PuedeDetallar(t));
  MostrarCajas(i);
}

TLineaOperacion TFormPresupuestoOperaciones::LeerFila(int i) const
{
  const auto texto = [&](const char* caja) { return Texto(Num(caja, i)).trimmed(); };
  const TFila& fila = m_filas[size_t(i)];
  const bool hecha = Marcado(Num("CheckBox", i));
  TLineaOperacion linea;
  if (!fila.tarjeta.encontrada) {  // without its card nobody knows what the figures mean
    linea = fila.leida;
    linea.componente = Componente(i);
    return linea;
  }
  linea.componente = Componente(i);
  linea.operacion = Codigo(i)->Codigo();
  linea.descripcion = Texto(Num("EditOperacion", i));
  if (const QString velocidad = texto("ComboProductividad"); textoan(velocidad) != 0)
    linea.descripcion = "{" + velocidad + "}" + linea.descripcion;
  linea.cantidad_defecto = fila.leida.cantidad_defecto;
  const auto con_letra = [](const QString& horas) {
    const bool por_calcular = horas.isEmpty() || horas == u'-';
    return por_calcular || horas.contains(u'h', Qt::CaseInsensitive) ? horas : horas + u'h';
  };
  linea.preparacion = horas_leidas(texto_quizas_vacio(texto("ComboHorasPreparacion")));
  linea.preparacion = fila.tarjeta.por_unidades() ? linea.preparacion.remove(QChar(u'h'), Qt::CaseInsensitive)
                                                  : con_letra(linea.preparacion);
  if (fila.tarjeta.por_unidades()) {
    const QString coste = texto("ComboCosteUnitario");
    linea.produccion = hecha && coste == St(SEGUN_FICHA) ? QString("-") : texto_quizas_vacio(coste);
  }
  if (!hecha) return linea;
  const QString cantidad = texto("ComboCantidad");
  linea.unidades = cantidad == St(CALCULAR) ? QString("-") : texto_quizas_vacio(cantidad);
  if (!fila.tarjeta.por_unidades())
    linea.produccion = con_letra(horas_leidas(texto_quizas_vacio(texto("ComboHorasProduccion"))));
  linea.importe = texto("EditImporte");
  linea.detallar = Marcado(Num("CheckBoxDetallar", i)) && PuedeDetallar(fila.tarjeta);
  return linea;
}

// ---- All rows ----

void TFormPresupuestoOperaciones::LeerOperaciones()
{
  m_ocultas.clear();
  int i = 0;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k)
    for (const TLineaOperacion& linea : LeerLineasOperacion(trabajo.Componente(k).paralelo, trabajo.Paralela(), k)) {
      // What a template offers is listed once, with the first component.
      if (i < filas && (k == 1 || linea.SeHace()))
        PonerLinea(++i, linea);
      else
        m_ocultas.push_back(linea);
    }
  while (++i <= filas) {
    Codigo(i)->PonerCodigo({});
    GestionarCambioOperacion(i);
  }
  MostrarFilas();
  m_leido = Textos();
}

int TFormPresupuestoOperaciones::Lugar(int componente) const
{
  return maximo_operaciones - int(std::count_if(m_ocultas.begin(), m_ocultas.end(), [&](const TLineaOperacion& l) {
           return l.componente == componente && l.SeHace();
         }));
}

void TFormPresupuestoOperaciones::EscribirOperaciones()
{
  const QStringList textos = Textos();
  if (textos == m_leido) return;  // looking changes nothing
  m_leido = textos;
  std::array<std::vector<TLineaOperacion>, 9> lineas;
  bool sobran = false;
  for (int i = 1; i <= filas; ++i) {
    if (Codigo(i)->Codigo().isEmpty()) continue;
    const TLineaOperacion linea = LeerFila(i);
    auto& suyas = lineas[size_t(linea.componente)];
    if (int(suyas.size()) < Lugar(linea.componente))
      suyas.push_back(linea);
    else
      sobran = true;
  }
  // Unshown lines follow, those that are done first. One that is only offered gives way to the same operation in use.
  for (const bool hechas : {true, false})
    for (const TLineaOperacion& oculta : m_ocultas) {
      auto& suyas = lineas[size_t(oculta.componente)];
      const auto igual = [&](const TLineaOperacion& l) { return misma_clave(l.operacion, oculta.operacion); };
      if (oculta.SeHace() != hechas || int(suyas.size()) == maximo_operaciones) continue;
      if (hechas || std::none_of(suyas.begin(), suyas.end(), igual)) suyas.push_back(oculta);
    }
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k)
    EscribirLineasOperacion(trabajo.Componente(k).paralelo, trabajo.Paralela(), lineas[size_t(k)]);
  if (sobran) h_mensaje_key(St(trabajo.EsConjunto() ? 11167 : 11168));
}

// ---- Completeness ----

QString TFormPresupuestoOperaciones::Falta(int i, QString& control) const
{
  const tdatos_operacion& t = m_filas[size_t(i)].tarjeta;
  const auto vacia = [&](const char* caja) {
    control = caja;
    const QString texto = Texto(Num(caja, i)).trimmed();
    return texto.isEmpty() || (texto == u'-' && t.horas_a_mano);  // nothing calculates those
  };
  if (t.horas_a_mano) return vacia("ComboHorasProduccion") ? St(11148) : QString();
  if (vacia("ComboCantidad")) return St(11146);
  if (t.por_unidades() && vacia("ComboCosteUnitario")) return St(11147);
  return {};
}

bool TFormPresupuestoOperaciones::SeLeenLineas()
{
  for (int i = 1; i <= filas; ++i)
    for (const char* caja : {"ComboHorasProduccion", "ComboHorasPreparacion"})
      if (const QString nombre = Num(caja, i); Control(nombre)->isEnabled() && !se_lee_horas(Texto(nombre))) {
        PonerFoco(i, caja);
        const QString lecturas = DosLecturas(HorasSinLetra(Texto(nombre)));
        return Rechazar(nombre, Texto(nombre) + ": " + (lecturas.isEmpty() ? St(1012) : lecturas));
      }
  return TVentanaLineas::SeLeenLineas();
}

bool TFormPresupuestoOperaciones::CamposCompletos()
{
  if (!SeLeenLineas()) return false;
  for (int i = 1; i <= filas; ++i) {
    const QString codigo = Codigo(i)->Codigo();
    if (codigo.isEmpty() || !Marcado(Num("CheckBox", i)) || !m_filas[size_t(i)].tarjeta.encontrada) continue;
    QString control;
    const QString motivo = Falta(i, control);
    if (motivo.isEmpty()) continue;
    if (Control(Num(control, i))->isEnabled())
      PonerFoco(i, control);
    else {  // a cost that this user may not see
      Marcar(Num("CheckBox", i), false);
      GestionarClickCheck(i);
    }
    h_mensaje_key(motivo + codigo + ".");
    GestionarOperacionIncompleta(i, motivo);
    return false;
  }
  return CabenOperaciones();
}

bool TFormPresupuestoOperaciones::CabenOperaciones()
{
  std::array<int, 9> cuantas{};
  for (int i = 1; i <= filas; ++i) {
    if (Codigo(i)->Codigo().isEmpty() || ++cuantas[size_t(Componente(i))] <= Lugar(Componente(i))) continue;
    PonerFoco(i, "ComboOperacion");
    h_mensaje_key(St(trabajo.EsConjunto() ? 11167 : 11168));
    return false;
  }
  return true;
}

// The second time that the same is missing in the same row, the user may prefer to leave the operation out.
void TFormPresupuestoOperaciones::GestionarOperacionIncompleta(int i, const QString& motivo)
{
  if (i != m_fila_incompleta || motivo != m_motivo_incompleto) {
    m_fila_incompleta = i;
    m_motivo_incompleto = motivo;
    return;
  }
  QString titulo = Texto(Num("EditOperacion", i)).trimmed();
  if (titulo.isEmpty() || titulo.size() > 30) titulo = Codigo(i)->Codigo();
  if (h_pregunta(titulo, titulo, St(1011))) {
    Marcar(Num("CheckBox", i), false);
    GestionarClickCheck(i);
  }
  m_fila_incompleta = 0;
  m_motivo_incompleto.clear();
}

// ---- What the user does ----

void TFormPresupuestoOperaciones::FormShow()
{
  m_recalculo_pendiente = false;
  m_fila_incompleta = 0;
  LeerOperaciones();
  AlVerse(this, [] {
    sugerencia_frecuente = true;
    MostrarSugerencia(St(1095), false);
  });
  if (MostrarConsejoAlCerrar) Recalcular();
}

void TFormPresupuestoOperaciones::Recalcular()
{
  m_recalculo_pendiente = !CamposCompletos();
  if (m_recalculo_pendiente) return;
  CursorEsperar();
  EscribirOperaciones();
  trabajo.PedirPrecio();
  trabajo.Calcular();
  LeerOperaciones();
  CursorNormal();
}

void TFormPresupuestoOperaciones::Cerrar()
{
  if (!CamposCompletos()) {
    m_recalculo_pendiente = true;
    return;
  }
  if (m_recalculo_pendiente) Recalcular();
  if (MostrarConsejoAlCerrar) {
    sugerencia_frecuente = true;
    MostrarSugerencia(St(1016), false);
  }
  accept();
}

void EditarOperaciones(TTrabajoAbierto& trabajo, const TVistaTrabajo& vista, bool por_si_sola)
{
  CursorEsperar();
  TFormPresupuestoOperaciones ventana(trabajo, vista);
  CursorNormal();
  ventana.MostrarConsejoAlCerrar = por_si_sola;
  ventana.MostrarModal();
}
