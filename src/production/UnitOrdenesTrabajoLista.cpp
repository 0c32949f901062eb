#include "production/UnitOrdenesTrabajoLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/printing.h"
#include "production/UnitLineasExtraidas.h"
#include "production/extraccion.h"
#include "production/fases.h"
#include "production/panel_operaciones.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "ui/ventana_sesion.h"

TFormOrdenesTrabajoLista* FormOrdenesTrabajoLista = nullptr;

namespace
{
constexpr int MUCHAS = 100, MUCHAS_LOCAL = 400;  // jobs whose lines are extracted only when the user insists
}

TFormOrdenesTrabajoLista::TFormOrdenesTrabajoLista(const QString& cliente)
    : TVentanaTrabajos("FormOrdenesTrabajoLista", St(10926), rot, tarea::OT, "Nº OT",
                       {.ultimos = 10401,
                        .ultimos_resultado = 10906,
                        .existentes = 10905,
                        .cuantos = 801,
                        .actualizar = 10924,
                        .buscar = 10925,
                        .columnas = 10912,
                        .columnas_titulo = 10929,
                        .columnas_propias = 10930,
                        .columnas_cliente = 10931},
                       cliente)
{
  using namespace ui;
  estadisticas = 1;
  textos.nuevo = "Prepare a no-quote WO";
  textos.copiar = St(10922);
  textos.copiar_elegida = St(10921);
  textos.borrar_titulo = St(10357);
  textos.borrar_pregunta = St(10358);
  textos.borrar_varios_titulo = St(10352);
  textos.borrar_varios[0] = St(10353);
  textos.borrar_varios[1] = St(10354);
  textos.borrar_seguro[0] = St(10355);
  textos.borrar_seguro[1] = St(10356);
  PonerAnalisis(
      {.nombre = St(456),
       .agrupar = QStringList{"Cliente", "Producto", "Estado", "Codigo Agente", "Com. Agente %"} + TDatosCliente::Ids(),
       .fechas = {"Fecha"},
       .sumar = {"TOTAL NETO", "MARGEN", "DESV.", "Com. Agente"},
       .promediar = {"% PRF.", "TOTAL NETO", "MARGEN", "DESV.", "% Desviacion Efectiva", "% Merma Global",
                     "Com. Agente %", "Com. Agente", "Service Level", "Plazo Entrega"},
       .precios = {"TOTAL NETO", "MARGEN", "DESV.", "% PRF.", "% Desviacion Efectiva", "% Merma Global",
                   "Com. Agente %", "Com. Agente"},
       .informes = {TInforme::Suma("Com. Agente", "Codigo Agente"), TInforme::Suma("TOTAL NETO", "Cliente"),
                    TInforme::Promedio("% PRF.", "Producto"),
                    TInforme::Suma("MARGEN", "Producto").Como("Show the earnings per product"),
                    TInforme::Promedio("% Merma Global", "Producto").Como("Show the losses by product"),
                    TInforme::Suma("DESV.", "Producto").Como("Show their deviations")},
       .ejemplares = "Cant. Acabado",
       .adicionales = {"Codigo Agente", "Sector"},
       .femenino = true});
  ComponerRegistros({},
                    {Boton("ButtonImprimir", "Print ...", [this] { ButtonImprimirClick(); }),
                     Boton("ButtonCompletar", "Complete", [this] { ButtonCompletarClick(); }),
                     Boton("ButtonDesviacion", "Analyze deviation", [this] { ButtonDesviacionClick(); }),
                     Boton("ButtonLiquidar", St(10903), [this] { ButtonLiquidarClick(); })},
                    {}, Produccion());
  Control("ButtonCompletar")->setToolTip("Register the work order as completed (work)");
  PonerTexto("ButtonEditar", "View WO");
  consejos << 1094;
  ListView->aspecto = [this](int fila) { return AspectoEstadoOT(Cifras(fila).estado); };
}

// What the shop does, and where its reports and the jobs' single lines are looked at.
ui::Pieza TFormOrdenesTrabajoLista::Produccion()
{
  using namespace ui;
  m_en_curso = new TPanelOperaciones("ListViewOperaciones");
  TEnlace* actualizar = Enlace("LabelActualizar", "Update", [this] { m_en_curso->Rellenar(); });
  actualizar->setToolTip("Update ongoing operations (automatic every 5 minutes)");
  const auto operaciones = [this] { Extraer(false); };
  return Fila{
      Columna{Fila{Etiqueta("LabelOperaciones", "Ongoing operations"), actualizar, Relleno()}, m_en_curso, Relleno()},
      Hueco(2),
      Columna{Enlace("LabelPartesCurso", "Production monitor", "produccion", [this] { LabelPartesCursoClick(); }),
              Enlace("LabelPartesCompletadas", "Show job reports of WOs already completed", "estado",
                     [this] { LabelPartesCompletadasClick(); }),
              Relleno()},
      Hueco(2),
      Columna{Enlace("LabelExtraerOperaciones", St(1065), "operacion", operaciones),
              Enlace("LabelExtraerMateriales", St(1068), "articulo", [this] { Extraer(true); }), Relleno()},
      Hueco(2),
      Columna{Enlace("LabelAnalisisOperaciones", "Operations research", "analizar", operaciones),
              EnlaceManual("LabelAyuda", "Tutorial on calculating needs, orders and warehouse management",
                           "ManualPedidosAlmacen.htm"),
              Relleno()},
      Relleno()};
}

void TFormOrdenesTrabajoLista::FormShow()
{
  TVentanaTrabajos::FormShow();
  m_en_curso->Rellenar();
}

void TFormOrdenesTrabajoLista::MostrarConsejo()
{
  if (!AconsejarPantalla()) TVentanaTrabajos::MostrarConsejo();
}

// ---- Rows ----

QList<std::pair<QString, QString>> TFormOrdenesTrabajoLista::Estados() const
{
  return {{St(600), {}},
          {St(608), "A"},
          {St(610), "R"},
          {St(694), "AR"},
          {St(615), "C"},
          {St(616), "L"},
          {"Completed or delivery note", "CL"},
          {St(612), "F"},
          {St(696), "ARCL"}};
}

QList<TColumna> TFormOrdenesTrabajoLista::Columnas() const
{
  using enum TColumna::TTipo;
  QList<TColumna> columnas{{"Nº OT", St(375), 60, ENTERO},
                           {"Fecha", St(10137), 70, FECHA},
                           {"Compr.", St(10896), 70, FECHA},
                           {"Cliente", St(10615), 134},
                           {"Producto", St(10897), 82},
                           {"Trabajo", St(10138), 148},
                           {"Cant. Acabado", St(10898), 60, NUMERO},
                           {"TOTAL NETO", St(10089), 72, NUMERO},
                           {"DESV.", St(10899), 66, NUMERO},
                           {"Estado", St(10617), 88},
                           {"MARGEN", St(10393), 66, NUMERO},
                           {"% PRF.", St(10394), 54, NUMERO},
                           {"% Desviacion Efectiva", St(10904), 54, NUMERO},
                           {"% Merma Global", St(1046), 54, NUMERO}};
  if (columnas_propias)
    columnas += {{"Codigo Agente", St(10900), 70},       {"Com. Agente %", St(10901), 60, NUMERO},
                 {"Com. Agente", St(10902), 76, NUMERO}, {"Liquidado", St(10903), 50},
                 {"Service Level", "SL", 40, NUMERO},    {"Plazo Entrega", St(98), 40, NUMERO}};
  if (columnas_cliente)
    columnas +=
        TDatosCliente::Columnas() + QList<TColumna>{{"Direcc. Envío", St(1073), 150}, {"Pobl. Envío", St(1074), 150}};
  return columnas;
}

void TFormOrdenesTrabajoLista::OrdenarColumnas()
{
  TVentanaTrabajos::OrdenarColumnas();
  for (const QString columna : {"Cliente", "Producto", "Trabajo"}) OrdenarPorFecha(columna);
  OrdenarPorEstado("ARCLF");  // a work order's life
}

namespace
{
class TLectorOrdenes
{
public:
  TLectorOrdenes(bool propias, bool cliente)
      : m_propias(propias), m_cliente(cliente), m_precios(TienePermiso(tarea::OT, derecho::PRECIOS))
  {
    const char* nombres[] = {"Nº OT",
                             "Conjunto nº",
                             "Fecha",
                             "Compr.",
                             "Cliente",
                             "Producto",
                             "Trabajo",
                             "Cant. Acabado",
                             "TOTAL NETO",
                             "DESV.",
                             "Estado",
                             "MARGEN",
                             "% Desviacion Efectiva",
                             "Importe Desviacion Efectiva",
                             "% Merma Global",
                             "Codigo Agente",
                             "Com. Agente %",
                             "Com. Agente",
                             "Liquidado",
                             "Service Level",
                             "Plazo Entrega",
                             "Codigo Cliente"};
    for (size_t i = 0; i < m_partes.size(); ++i)
      m_partes[i] = indice_parte_relacion_por_nombre(rot, QString(nombres[i]));
  }

  TLineaRegistro Leer(const tvalor& v)
  {
    const auto texto = [&](TParte parte) { return v.texto(m_partes[parte]); };
    const auto dinero = [this](const QString& x) { return m_precios ? x : QStringLiteral("-"); };
    const auto sin_cero = [](double x) { return x != 0 ? realat_total(x) : QString(); };
    TLineaRegistro linea;
    const QString conjunto = texto(CONJUNTO), trabajo = texto(TRABAJO);
    linea.clave = texto(OT);
    linea.numero = textoae(linea.clave);
    linea.conjunto = textoae(conjunto);
    const QString copias = CopiasDe(texto(COPIAS));
    linea.ejemplares = std::nearbyint(textoan(copias));
    const QString estado = texto(ESTADO).toUpper();
    if (!estado.isEmpty()) linea.estado = estado.front();
    linea.importe = textoan(texto(NETO));
    linea.otro = DesviacionOT(texto(DESVIACION), texto(EFECTIVA), texto(IMPORTE_EFECTIVA));
    const double margen = textoan(texto(MARGEN)), coste = linea.importe - margen;
    QString porcentaje;
    if (margen != 0 && coste != 0) {
      linea.porcentaje = margen / coste * 100;
      porcentaje = porcentaje_limpio(linea.porcentaje, coste);
    }
    linea.celdas = {linea.clave,
                    texto_fecha_a_ddmmaa_interfaz(texto(FECHA)),
                    texto_fecha_a_ddmmaa_interfaz(texto(COMPROMISO)),
                    texto(CLIENTE),
                    texto(PRODUCTO),
                    conjunto.isEmpty() ? trabajo : trabajo.section(u'[', 0, 0).trimmed(),
                    copias,
                    dinero(conjunto.isEmpty() ? texto(NETO) : realat_total(linea.importe)),
                    m_precios ? sin_cero(linea.otro) : QString(),
                    estado_orden_trabajo_largo(estado),
                    dinero(realat_total(margen)),
                    dinero(porcentaje),
                    dinero(texto(EFECTIVA)),
                    dinero(texto(MERMA))};
    if (m_propias)
      linea.celdas << texto(AGENTE) << dinero(texto(COMISION)) << dinero(sin_cero(textoan(texto(IMPORTE_COMISION))))
                   << dinero(booleanaSiNo(valor_si(texto(LIQUIDADO)))) << texto(NIVEL) << texto(PLAZO);
    if (m_cliente) linea.celdas += m_clientes.Leer(texto(CODIGO_CLIENTE)) + Envio(texto(CODIGO_CLIENTE));
    return linea;
  }

private:
  enum TParte {
    OT,
    CONJUNTO,
    FECHA,
    COMPROMISO,
    CLIENTE,
    PRODUCTO,
    TRABAJO,
    COPIAS,
    NETO,
    DESVIACION,
    ESTADO,
    MARGEN,
    EFECTIVA,
    IMPORTE_EFECTIVA,
    MERMA,
    AGENTE,
    COMISION,
    IMPORTE_COMISION,
    LIQUIDADO,
    NIVEL,
    PLAZO,
    CODIGO_CLIENTE,
    PARTES
  };

  const QStringList& Envio(const QString& codigo)
  {
    if (const auto conocido = m_envios.constFind(codigo); conocido != m_envios.cend()) return *conocido;
    const TRegistro cliente(rcl, "Código", codigo);
    const bool propia = !cliente.texto("Direcc. Envío").isEmpty();
    return *m_envios.insert(codigo, {cliente.texto(propia ? "Direcc. Envío" : "Dirección"),
                                     cliente.texto(propia ? "Pobl. Envío" : "Población")});
  }

  bool m_propias, m_cliente, m_precios;
  std::array<int, PARTES> m_partes{};
  TDatosCliente m_clientes;
  QHash<QString, QStringList> m_envios;
};
}

TVentanaTrabajos::TLector TFormOrdenesTrabajoLista::Lector() const
{
  const auto lector = std::make_shared<TLectorOrdenes>(columnas_propias, columnas_cliente);
  return [lector](const tvalor& trabajo) { return lector->Leer(trabajo); };
}

// ---- Totals and buttons ----

QString TFormOrdenesTrabajoLista::Totales(const TCifrasRegistro& suma, int n, int elegidas) const
{
  const bool seleccion = elegidas > 0;
  const auto total = [&](double x) { return seleccion ? realat(0, 2, x) : realat_total(x); };
  return (seleccion ? St(10362) + QString::number(elegidas) + St(10363) : St(10349)) + total(suma.importe) + St(10907) +
         Media(suma.importe, n) + St(seleccion ? 10365 : 10368) + total(suma.otro) + St(seleccion ? 10927 : 10908) +
         Media(suma.otro, n) + St(seleccion ? 10928 : 10909) + Media(suma.ejemplares, n, 0) + St(10910) +
         Media(suma.porcentaje, n) + " %";
}

void TFormOrdenesTrabajoLista::ListViewChange()
{
  TVentanaTrabajos::ListViewChange();
  const bool una = ListView->NumeroSeleccionadas() == 1;
  const int fila = una ? ListView->Seleccionadas().first() : -1;
  const auto celda = [&](const QString& columna) {
    return una && ListView->Columna(columna) >= 0 ? ListView->Texto(fila, columna) : QString();
  };
  const QString liquidado = celda("Liquidado");
  Habilitar("ButtonImprimir", una);
  Habilitar("ButtonCompletar", una && OTEnProduccion(Cifras(fila).estado));
  Habilitar("ButtonDesviacion", !celda("DESV.").isEmpty());
  const bool quitar = !liquidado.isEmpty() && liquidado != booleanaSiNo(false);
  Mostrar("ButtonLiquidar", columnas_propias);
  Habilitar("ButtonLiquidar", !liquidado.isEmpty());
  PonerTexto("ButtonLiquidar", St(quitar ? 10919 : 10903));
  Control("ButtonLiquidar")->setToolTip(St(quitar ? 10920 : 10918));
}

// ---- Commands ----

bool TFormOrdenesTrabajoLista::Apuntar(const QString& clave_) const
{
  return ApuntarTrabajo(rot, clave_);
}

void TFormOrdenesTrabajoLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok) EditarOTApuntada();
}

void TFormOrdenesTrabajoLista::LabelNuevoClick()
{
  CrearOTSinPresupuesto();
}

void TFormOrdenesTrabajoLista::LabelCopiarClick()
{
  if (!PermisoVentana(area, derecho::CREAR) || !h_pregunta(St(10881), St(10881), St(10882))) return;
  bool ok;
  ApuntarSeleccionado(ok);
  if (!ok) return;
  QString numero;
  {
    const TEspera cursor;
    const bool conjunto = !TRegistro::apuntado(rot).texto("Conjunto nº").isEmpty();
    if (!(conjunto ? a_crear_copia_ot_apuntada_conjunto : a_crear_copia_ot_apuntada)(rot, rot2, numero)) return;
    AnadirLineaConValorApuntado();
    SeleccionarApuntado();
  }
  const TRegistro copia = TRegistro::apuntado(rot);
  UltimosElementosAnadir(
      TextoReciente(191, numero, {LeerDescripcionTrabajo(copia.valor, rot, " ").left(250), copia.texto("Cliente")}),
      numero);
  FormPrincipal->ActualizarListaUltimos();
  h_mensaje_box(St(10883), St(10884) + numero + ".", ok);
}

// What has been completed or delivered is billed from the work order.
QString TFormOrdenesTrabajoLista::PerdidoAlBorrar()
{
  bool alguno = false;
  double importe = 0;
  for (const int fila : ListView->Seleccionadas()) {
    const TRegistro ot(rot, "Nº OT", ListView->Id(fila));
    const QString estado = ot.texto("Estado");
    if ((estado != "C" && estado != "L") || !FacturaDeOT(ot).isEmpty()) continue;
    alguno |= ImporteTrabajo(ot) != 0;
    importe += ImporteTrabajo(ot);
  }
  if (!alguno) return {};
  return "Completed work" + (VePrecios() ? " for " + realat_total(importe) : QString()) + " has not been billed.";
}

void TFormOrdenesTrabajoLista::Eliminar(const QStringList& claves, QStringList& borradas)
{
  EliminarOTs(claves, borradas);
}

void TFormOrdenesTrabajoLista::ButtonImprimirClick()
{
  const QString ot = ListView->IdSeleccionada();
  if (ot.isEmpty() || !SonLosElegidos()) return;
  ImprimirOrdenTrabajo(ot);
  if (Apuntar(ot)) RegistroCambiado(rot);
}

void TFormOrdenesTrabajoLista::ButtonCompletarClick()
{
  const QString ot = ListView->IdSeleccionada();
  if (ot.isEmpty()) return;
  if (!TienePermiso(area, derecho::MODIFICAR)) return h_mensaje_key(St(10217));
  if (!h_pregunta(St(10360), St(10360), St(10923)) || !SonLosElegidos()) return;
  TResultadoOT resultado;
  {
    const TEspera cursor;
    resultado = CompletarOT(ot);
  }
  if (Apuntar(ot)) RegistroCambiado(rot);
  if (resultado != TResultadoOT::HECHO) h_mensaje_key(MotivoOT(resultado));
}

void TFormOrdenesTrabajoLista::ButtonDesviacionClick()
{
  if (!TienePermiso(area, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  MostrarInformeDesviacion(ListView->IdSeleccionada());
}

void TFormOrdenesTrabajoLista::ButtonLiquidarClick()
{
  const QString ot = ListView->IdSeleccionada();
  if (ot.isEmpty()) return;
  if (!TienePermiso(area, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  const bool liquidar = ListView->Texto(ListView->Seleccionada(), "Liquidado") == booleanaSiNo(false);
  const QString titulo = St(liquidar ? 10932 : 10934);
  if (!h_pregunta(titulo, titulo, St(liquidar ? 10933 : 10935)) || !SonLosElegidos()) return;
  if (Apuntar(ot) && ValorApuntadoEnUso(rot)) return h_mensaje_key(St(10678));
  if (!MarcarOTComoLiquidada(ot, liquidar)) h_mensaje_key(MotivoOT(TResultadoOT::NO_ESTA));
  if (Apuntar(ot)) RegistroCambiado(rot);
}

// ---- Production ----

// The monitor opens on the job that the list has been narrowed to.
void TFormOrdenesTrabajoLista::LabelPartesCursoClick()
{
  const bool una = ListView->Filas() == 1 && Cifras(0).estado == u'R';
  AbrirMonitorProduccion(una ? ListView->Id(0) : QString());
}

void TFormOrdenesTrabajoLista::LabelPartesCompletadasClick()
{
  const auto completada = [this](int fila) { return !OTEnProduccion(Cifras(fila).estado); };
  if (ListView->Filas() == 1 && completada(0)) return AbrirPartesCompletadas(ListView->Id(0));
  const bool elegida = ListView->NumeroSeleccionadas() == 1 && completada(ListView->Seleccionada());
  AbrirPartesCompletadas(elegida ? ListView->IdSeleccionada() : QString());
}

// False: the user gave up.
bool TFormOrdenesTrabajoLista::ElegirParaExtraer(bool materiales, QStringList& ots) const
{
  const int elegidas = ListView->NumeroSeleccionadas(), todas = ListView->Filas();
  const QString titulo = St(materiales ? 1068 : 1065);
  if (elegidas >= 2 && elegidas != todas) {
    bool cancelado;
    const bool solo_elegidas = h_pregunta_o_cancelar(titulo, titulo,
                                                     QString("%1 (%2). %3 %4.")
                                                         .arg(St(materiales ? 1069 : 1066))
                                                         .arg(elegidas)
                                                         .arg(St(materiales ? 1070 : 1067))
                                                         .arg(todas),
                                                     cancelado);
    if (cancelado) return false;
    if (solo_elegidas) ots = ListView->IdsSeleccionadas();
  } else if (elegidas <= 1 && todas > (modo_local ? MUCHAS_LOCAL : MUCHAS) && !h_pregunta(titulo, titulo, St(1076)))
    return false;
  if (ots.isEmpty())
    for (int i = 0; i < todas; ++i) ots << ListView->Id(i);
  return true;
}

void TFormOrdenesTrabajoLista::Extraer(bool materiales)
{
  if (!TienePermiso(area, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  QStringList ots;
  if (!ElegirParaExtraer(materiales, ots)) return;
  std::vector<tvalor> lineas;
  {
    const TEspera cursor;
    lineas = (materiales ? ExtraerMateriales : ExtraerOperaciones)(ots);
  }
  using TLineas = TFormLineasExtraidas;
  const bool todas = ots.size() == ListView->Filas();
  TLineas(materiales ? TLineas::MATERIALES : TLineas::OPERACIONES, std::move(lineas),
          todas ? Alcance() : QString::number(ots.size()) + " selected WOs")
      .MostrarModal();
}

// ---- The door ----

void IniciarOrdenesTrabajoLista()
{
  if (FormOrdenesTrabajoLista) return;
  VentanaSesion(FormOrdenesTrabajoLista);
  lista_ots.creado = [] { TVentanaTrabajos::RegistroCreado(rot, FormOrdenesTrabajoLista); };
  lista_ots.cambiado = [](const QString&) { TVentanaTrabajos::RegistroCambiado(rot); };
  lista_ots.buscado = [] { return FormOrdenesTrabajoLista ? FormOrdenesTrabajoLista->Busqueda() : QString(); };
}

void AbrirOrdenesTrabajoLista()
{
  IniciarOrdenesTrabajoLista();
  FormOrdenesTrabajoLista->MostrarModal();
}

void AbrirOrdenesTrabajoCliente(const QString& nombre)
{
  TFormOrdenesTrabajoLista lista(nombre);
  lista.MostrarModal();
}

void AbrirOrdenesTrabajoEstado(const QString& estado)
{
  TFormOrdenesTrabajoLista lista;
  lista.PonerTexto("ComboBoxEstado", estado);
  lista.MostrarModal();
}
