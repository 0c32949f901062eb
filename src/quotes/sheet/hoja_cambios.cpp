// The quote sheet: what follows when the user changes customer, agent, state, quantities or components.
#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/registros.h"
#include "partners/partners.h"
#include "printing/printing.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "estimation/trabajos_guardados.h"
#include "ui/lista.h"
#include "ui/operacion.h"
#include "ui/ortografia.h"

static double MinutosDeUso()
{
  return textoan(TiempoAcumuladoSesionesEfectivo());
}

// ---- Showing ----

void TFormPresupuestos::FormShow()
{
  m_operaciones_mostradas = false;
  const std::pair forma(trabajo.EsOT(), trabajo.ConceptoLibre());
  if (std::exchange(m_medida_para, forma) != forma) AjustarAlContenido();
  const QString letra = estado_orden_trabajo_corto(Texto("ComboBoxEstado"));
  m_facturada = letra == "F";
  m_estado_permite = letra.isEmpty() || letra == "A" || letra == "R";
  if (trabajo.ConceptoLibre() && textoan(Texto("EditImporteTotal")) == 0)
    Foco("EditImporteTotal");
  else
    Foco(Texto("ComboBoxDescripcion").isEmpty() ? "ComboBoxDescripcion" : "ComboBoxNumeroEjemplares");
  m_costes_propuesta = MostrarCostesPropuesta(!OcultarCostes());
  m_al_mostrar = TodoLoEscrito(*this, {"CheckBoxSinCostes"});
  if (!m_secundaria) AlVerse(this, [this] { MostrarConsejos(); });
}

bool TFormPresupuestos::TieneOT() const
{
  return !trabajo.EsOT() && textoan(Parte(1, "Acep.")) > 0;
}

bool TFormPresupuestos::SinGuardar() const
{
  return trabajo.Cambiado() || TodoLoEscrito(*this, {"CheckBoxSinCostes"}) != m_al_mostrar;
}

void TFormPresupuestos::reject()
{
  if (trabajo.Abierto() && !trabajo.SoloLectura() && !TieneOT() && (SinGuardar() || trabajo.RecienCreado()) &&
      SeguirTrabajando(trabajo.RecienCreado()
                           ? "This new job is not saved yet. Do you want to go on with it? If not, it is deleted."
                           : QString()))
    return;
  TVentana::reject();
}

void TFormPresupuestos::FormClose()
{
  OcultarLista(false);
  MostrarCostesPropuesta(m_costes_propuesta);
  Marcar("CheckBoxSinCostes", false);
  Control<QCheckBox>("CheckBoxSinCostes")->setText(m_rotulo_sin_costes);
  AnadirASecuencia("Cerrar presupuesto/OT");
}

// At most one at a time, the most useful first.
void TFormPresupuestos::MostrarConsejos()
{
  if (!isVisible()) return;
  if (!trabajo.EsOT() && Parte(1, "Estado") == "L" && MostrarSugerencia(St(11159), false)) return;
  if (trabajo.ConceptoLibre()) return;
  bool algun_plano = false;
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) algun_plano = algun_plano || trabajo.Tipo(i) == u'G';
  if (trabajo.RecienCreado() && trabajo.EsConjunto() && algun_plano && MostrarSugerencia(St(748), true)) return;
  const double minutos = MinutosDeUso();
  const struct {
    bool vale;
    int texto;
    bool frecuente;
  } consejos[] = {
      {true, 840, true},
      {!trabajo.EsOT() && !trabajo.SoloLectura(), 1022, false},
      {!trabajo.EsOT() && trabajo.RecienCreado(), 1078, true},
      {CroquisPrecorte(trabajo.Componente(1).datos).mixto, 995, false},
      {CroquisPliego(trabajo.Componente(1).datos).mixto, 996, false},
      {minutos > 20, 999, false},
      {!trabajo.EsOT() && !OcultarPrecios() && minutos > 10, 1000, false},
      {trabajo.EsOT() && !OcultarPrecios() && minutos > 30, 1001, false},
      {!trabajo.RecienCreado() && minutos > 20, 1072, false},
      {!trabajo.RecienCreado() && minutos > 10 && ComponenteBuscado(), 1088, true},
      {!trabajo.RecienCreado() && trabajo.EsOT() && !Parte(1, "Pres.").isEmpty() && minutos > 20, 1089, false},
  };
  for (const auto& consejo : consejos) {
    if (!consejo.vale) continue;
    sugerencia_frecuente = consejo.frecuente;
    if (MostrarSugerencia(St(consejo.texto), false)) return;
  }
}

// The list was searched by the number of one component; the sheet shows them all.
bool TFormPresupuestos::ComponenteBuscado() const
{
  const TListaTrabajos& lista = trabajo.EsOT() ? lista_ots : lista_presupuestos;
  const QString buscado = lista.buscado ? lista.buscado().trimmed() : QString();
  for (int i = 1; trabajo.NumeroComponentes() > 1 && i <= trabajo.NumeroComponentes(); ++i)
    if (!buscado.isEmpty() && Parte(i, trabajo.EsOT() ? "Nº OT" : "Número") == buscado) return true;
  return false;
}

void TFormPresupuestos::ComboBoxAumentoEnter()
{
  AlHaberCalma(this, [this] {
    const QString caja = Num("ComboBoxAumento", ComponenteActual);
    if (!ElCombo(caja)->hasFocus() || !Texto(caja).isEmpty() || trabajo.SoloLectura()) return;
    sugerencia_frecuente = true;
    MostrarSugerencia(St(1106), false);
  });
}

void TFormPresupuestos::PestanaElegida()
{
  const bool ambos = Control("LabelRenombrarComponente")->isEnabled() && Control("LabelBorrarComponente")->isEnabled();
  if (ambos && MinutosDeUso() > 20) MostrarSugerencia(St(1098), false);
}

void TFormPresupuestos::PageControlImpresionChange()
{
  ComponenteActual = std::clamp(Control<QTabWidget>("PageControlImpresion")->currentIndex() + 1, 1,
                                std::max(trabajo.NumeroComponentes(), 1));
  AplicarReglas();
}

// ---- Customer and agent ----

// A stored margin is the job's own. That of a job made a moment ago may still be the customer's.
void TFormPresupuestos::EmpezarMargenCliente()
{
  const bool suyo =
      trabajo.RecienCreado() && TRegistro(rpro, "Codigo", Parte(1, "Producto")).texto("% Margen").isEmpty();
  m_margen_cliente = suyo ? TRegistro(rcl, "Código", Parte(1, "Codigo Cliente")).texto("% Margen") : QString();
  m_margen_sin_cliente = porcentaje_beneficio;
}

// What a customer brings leaves with him. The margin gives way to the one before, unless it was typed since.
void TFormPresupuestos::TomarDatosCliente()
{
  const TRegistro cliente(rcl, "Código", Texto("ComboBoxCodigoCliente"));
  const QString actual = Texto("ComboBoxPorcentajeMargen"), suyo = cliente.texto("% Margen");
  const bool de_otro = !m_margen_cliente.isEmpty() && textoan(actual) == textoan(m_margen_cliente);
  const QString antes = de_otro ? m_margen_sin_cliente : actual;
  m_margen_cliente = suyo;
  m_margen_sin_cliente = antes;
  PonerTexto("ComboBoxPorcentajeMargen", suyo.isEmpty() ? antes : suyo);
  PonerTexto("ComboBoxCodigoAgente", cliente.texto("Codigo Agente"));
  ComboBoxCodigoAgenteChange();
}

// An agent who sees only his own customers does not quote for those of others.
void TFormPresupuestos::PonerCliente(const TRegistro& cliente)
{
  const bool suyo = VeRegistro(rcl, cliente.valor);
  PonerTexto("ComboBoxCodigoCliente", suyo ? cliente.texto("Código") : QString());
  PonerTexto("ComboBoxCliente", suyo ? cliente.texto("Nombre") : QString());
  TomarDatosCliente();
}

void TFormPresupuestos::ComboBoxCodigoClienteChange()
{
  const QString codigo = Texto("ComboBoxCodigoCliente"), nombre = Texto("ComboBoxCliente");
  const TRegistro cliente(rcl, "Código", codigo);
  if (cliente) {
    if (!VeRegistro(rcl, cliente.valor) || cliente.texto("Nombre") != nombre) PonerCliente(cliente);
  } else if (TRegistro(rcl, "Nombre", nombre)) {  // without a card it was typed freely, and may have any code
    PonerTexto("ComboBoxCliente", {});
    TomarDatosCliente();
  }
}

void TFormPresupuestos::ComboBoxClienteChange()
{
  const QString nombre = Texto("ComboBoxCliente"), codigo = Texto("ComboBoxCodigoCliente");
  if (nombre.isEmpty()) return;
  // A code of one's own: the customer has no card, and any name is right that is not another's.
  if (!trabajo.EsOT() && !codigo.isEmpty() && !TRegistro(rcl, "Código", codigo) && !TRegistro(rcl, "Nombre", nombre))
    return;
  const TRegistro cliente(rcl, "Código", CodigoPorNombre(rcl, nombre));
  if (cliente && cliente.texto("Código") != codigo) return PonerCliente(cliente);
  PonerTexto(cliente ? "ComboBoxCliente" : "ComboBoxCodigoCliente", cliente.texto("Nombre"));
  if (!cliente && !codigo.isEmpty()) TomarDatosCliente();
}

void TFormPresupuestos::ComboBoxCodigoAgenteChange()
{
  const QString codigo = Texto("ComboBoxCodigoAgente");
  if (!codigo_agente_usuario.isEmpty() && codigo != codigo_agente_usuario)
    return PonerTexto("ComboBoxCodigoAgente", codigo_agente_usuario);
  tvalor agente;
  PonerTexto("ComboBoxPorcentajeAgente",
             leer_registro(rag, "Código", codigo, agente) ? r_lvp_por_nombre(agente, rag, "% Comision") : QString());
}

void TFormPresupuestos::LinkLabelFichaClienteClick()
{
  if (FormPrincipal->ficha_abierta_bajo_lista) return h_mensaje_key(St(909));
  const TRegistro cliente(rcl, "Código", Texto("ComboBoxCodigoCliente"));
  if (!cliente) return h_mensaje_key(St(11170));
  if (!VeRegistro(rcl, cliente.valor)) return h_mensaje_key(St(10216));
  cliente.apuntar();
  EditarClienteApuntado();
}

void TFormPresupuestos::LinkLabelFichaAgenteClick()
{
  if (!ApuntarPorParte(rag, "Código", Texto("ComboBoxCodigoAgente"))) return h_mensaje_key(St(11176));
  EditarAgenteApuntado();
}

// ---- State ----

void TFormPresupuestos::ComboBoxEstadoChange()
{
  if (!trabajo.EsOT() || trabajo.SoloLectura()) return;
  const QString letra = estado_orden_trabajo_corto(Texto("ComboBoxEstado"));
  if (letra != "A" && letra != "R") return;
  const QString factura = m_facturada ? FacturaDeOT(TRegistro(rot, "Nº OT", Parte(1, "Nº OT"))) : QString(),
                aviso = factura.isEmpty() ? QString()
                                          : "\n\nThe invoice " + factura + " keeps its amount, whatever changes here.";
  m_estado_permite = !m_facturada || h_pregunta(St(11172), St(11172), St(11173) + aviso);
  if (!m_estado_permite) PonerTexto("ComboBoxEstado", estado_orden_trabajo_largo(Parte(1, "Estado")));
}

// ---- Quantities ----

void TFormPresupuestos::ComboBoxNumeroEjemplaresExit()
{
  // An emptied box gives way to the number before; what is no number of copies is refused.
  if (Texto("ComboBoxNumeroEjemplares").trimmed().isEmpty()) PonerTexto("ComboBoxNumeroEjemplares", trabajo.Copias());
}

void TFormPresupuestos::ComboBoxNumeroEjemplaresChange()
{
  // Overs that were calculated are, again, for other copies; those of the job's own come back with them.
  const bool las_suyas = Texto("ComboBoxNumeroEjemplares") == trabajo.Copias();
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    const QString caja = Num("ComboBoxAumento", i), calculado = Parte(i, "Aumento Automatico");
    if (las_suyas && Texto(caja).isEmpty() && Parte(i, "Aumento") == calculado)
      PonerTexto(caja, calculado);
    else if (!las_suyas && textoan(calculado) != 0 && textoan(Texto(caja)) == textoan(calculado))
      PonerTexto(caja, {});
  }
  if (!trabajo.EsOT()) ElegirEscalado();
}

// A quantity that the scaling has priced brings its price, presses and press sheets. Another one takes them back, as do
// the copies that the job is priced for: what the user has typed for them stays.
void TFormPresupuestos::ElegirEscalado()
{
  for (auto caja = m_antes_escalado.cbegin(); caja != m_antes_escalado.cend(); ++caja)
    PonerTexto(caja.key(), caja.value());
  m_antes_escalado.clear();
  if (Texto("ComboBoxNumeroEjemplares") == trabajo.Copias() && !trabajo.FaltaPrecio()) return;
  const qsizetype posicion = Parte(1, "Info Escalado").split(u'/').indexOf(Texto("ComboBoxNumeroEjemplares"));
  const auto entrada = [&](int componente, const char* parte) {
    return Parte(componente, QString::fromLatin1(parte)).split(u'/').value(posicion);
  };
  if (posicion < 0 || entrada(1, "Info Escalado 2").isEmpty()) return;
  const auto poner = [this](const QString& caja, const QString& texto) {
    m_antes_escalado[caja] = Texto(caja);
    PonerTexto(caja, texto);
  };
  poner("EditImporteTotal", entrada(1, "Info Escalado 2"));
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    if (const QString maquina = entrada(i, "Info Escalado 3"); !maquina.isEmpty())
      poner(Num("ComboBoxMaquina", i), maquina);
    const QString pliego = entrada(i, "Info Escalado 4");
    if (pliego.isEmpty() || FormatoADisco(pliego) == Parte(i, "Dim. Impresión")) continue;
    tvalor propuesto = trabajo.Componente(i).principal;
    OlvidarPropuestas(trabajo.Principal(), propuesto);
    if (r_lvp_por_nombre(propuesto, trabajo.Principal(), "Art.").isEmpty())  // a paper that the user has chosen stays
      for (const char* papel : {"ComboBoxCodigoArticulo", "ComboBoxFabricante", "ComboBoxDimensionesSoporte"})
        poner(Num(papel, i), {});
    poner(Num("ComboBoxDimensionesPliego", i), pliego);
  }
}

void TFormPresupuestos::ComboBoxNumeroPaginas1Change()
{
  if (trabajo.Tipo(1) != u'N' && trabajo.Tipo(1) != u'T') return;
  for (int i = 2; i <= trabajo.NumeroComponentes(); ++i)
    PonerTexto(Num("ComboBoxNumeroPaginas", i), Texto("ComboBoxNumeroPaginas1"));
}

void TFormPresupuestos::CheckBoxSinCostesClick()
{
  AnadirASecuencia(Marcado("CheckBoxSinCostes") ? "Ocultar costes" : "Quitar ocultar costes");
  OcultarLista(Marcado("CheckBoxSinCostes"));
  MostrarCostes();
}

// Nothing may tell the customer that something is hidden.
void TFormPresupuestos::MostrarCostes()
{
  auto* casilla = Control<QCheckBox>("CheckBoxSinCostes");
  MostrarCostesPropuesta(!OcultarCostes());
  casilla->setText(casilla->isChecked() ? QString() : m_rotulo_sin_costes);
  LeerOperacionesResumen();
  LeerMaterialesResumen();
  LeerDesviaciones();
}

// Whoever looks at the screen with the user sees no prices in the list behind the sheet either. The list itself has to
// stay: it waits for the sheet to close.
void TFormPresupuestos::OcultarLista(bool si)
{
  for (const auto& contenido : std::exchange(m_listas_ocultas, {}))
    if (contenido) contenido->show();
  if (!si) return;
  const QString lista = trabajo.EsOT() ? "FormOrdenesTrabajoLista" : "FormPresupuestosLista";
  for (QWidget* ventana : QApplication::topLevelWidgets())
    if (ventana->objectName() == lista && ventana->isVisible())
      for (auto* contenido : ventana->findChildren<QScrollArea*>(Qt::FindDirectChildrenOnly)) {
        contenido->hide();
        m_listas_ocultas << contenido;
      }
}

// A size or weight that cannot be read would be left to the program, and another job priced.
bool TFormPresupuestos::ComprobarMedidas(int i)
{
  const auto elegida = [&](const QString& caja, const char* parte) {
    const QString texto = Texto(caja).trimmed(), antes = Parte(i, parte);
    return !texto.isEmpty() && !texto.contains(u'<') && texto != antes && texto != FormatoAInterfaz(antes);
  };
  const std::pair<const char*, const char*> medidas[] = {{"ComboBoxDimensionesAcabado", "Dim. Acabado"},
                                                         {"ComboBoxDimensionesPliego", "Dim. Impresión"},
                                                         {"ComboBoxDimensionesSoporte", "Dim. Soporte"}};
  for (const auto& [nombre, parte] : medidas) {
    const QString caja = Num(nombre, i), medida = FormatoADisco(Texto(caja));
    const bool ancho_de_rollo = QString(parte) == "Dim. Soporte" && LeerMedida(medida).alto > 0;
    const bool valida = a_dimensiones_validas(medida) || ancho_de_rollo;
    if (elegida(caja, parte) && (!valida || EnOtraUnidad(Texto(caja))))
      return Rechazar(caja, Texto(caja) + ": " + St(10965));
  }
  const QString gramaje = Num("ComboBoxGramaje", i), peso = Texto(gramaje).trimmed();
  if (elegida(gramaje, medidas_usa ? "Peso" : "Gr") && peso != "0" && textoan(peso) <= 0)
    return Rechazar(gramaje, peso + ": This weight cannot be read.");
  return true;
}

// What would be priced as something else is refused at its box, as is a press or press sheet just chosen that does not
// do. One that stood there gives way to another. Quotes that were stored without inks or pages stay.
bool TFormPresupuestos::ComprobarImpresion(int i)
{
  const QString tintas = Num("ComboBoxTintas", i), paginas = Num("ComboBoxNumeroPaginas", i);
  if (Texto(tintas).trimmed().isEmpty() && !Parte(i, "Tintas").isEmpty())
    return Rechazar(tintas, "Please enter the inks of front and back, such as 4+0, or 0+0 for plain paper.");
  if (const QString cuantas = Texto(paginas).trimmed();
      !cuantas.isEmpty() && textoan(cuantas) <= 0 && textoae(HojasDe(Parte(i, "Cant. Acabado"))) > 0)
    return Rechazar(paginas, cuantas + ": " + St(1012));
  if (trabajo.Tipo(i) == u'P' && textoae(Texto(paginas)) % 2 != 0)
    return Rechazar(paginas, Texto(paginas) + ": " + St(10498));
  if (trabajo.Tipo(i) != u'C' && !ComprobarMedidas(i)) return false;
  const QString caja_maquina = Num("ComboBoxMaquina", i), caja_pliego = Num("ComboBoxDimensionesPliego", i);
  const TMedida pliego = LeerMedida(FormatoADisco(Texto(caja_pliego)));
  const tdatos_operacion maquina = a_leer_datos_operacion(Texto(caja_maquina));
  const auto elegido = [&](const QString& caja, bool otro) { return otro && !m_antes_escalado.contains(caja); };
  if (!maquina.es_maquina() || leer_tintas(Texto(tintas)).suma() == 0 || trabajo.Tipo(i) == u'L') return true;
  const bool otra_maquina = !misma_clave(maquina.codigo, Parte(i, "Impr."));
  if (elegido(caja_maquina, otra_maquina))
    if (const QString motivo = MotivoTintas(maquina, Texto(tintas)); !motivo.isEmpty())
      return Rechazar(caja_maquina, motivo);
  const bool se_propone = !otra_maquina && trabajo.SeProponeMaquina(i);
  if (!se_propone && elegido(caja_pliego, !misma_medida(pliego, LeerMedida(Parte(i, "Dim. Impresión")))))
    if (const QString motivo = MotivoPliego(maquina, pliego); !motivo.isEmpty()) return Rechazar(caja_pliego, motivo);
  return true;
}

// ---- Components ----

void TFormPresupuestos::LabelRenombrarComponenteClick()
{
  const QString pregunta = St(675);
  QString nombre = trabajo.Componente(ComponenteActual).nombre;
  for (;;) {
    h_input({}, pregunta.section(u':', 0, 0), pregunta, {}, nombre, 9);
    nombre = nombre.trimmed();
    if (!input_aceptado || nombre.isEmpty()) return;
    bool repetido = false;
    for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
      repetido = repetido || (i != ComponenteActual && misma_clave(trabajo.Componente(i).nombre, nombre));
    if (!repetido) break;
    h_mensaje_key(nombre + ": " + St(10499));
  }
  if (!trabajo.Renombrar(ComponenteActual, nombre))
    return h_mensaje_key("The description of the job leaves no room for a longer name. Shorten it first.");
  PonerNombreComponente(ComponenteActual);
}

void TFormPresupuestos::LabelBorrarComponenteClick()
{
  const int borrado = ComponenteActual;
  if (!h_pregunta(St(1020), St(1020) + ": " + trabajo.Componente(borrado).nombre, St(1019))) return;
  if (!Escribir()) return;  // what was typed on the other tabs stays
  CursorEsperar();
  const bool hecho = trabajo.BorrarComponente(borrado), calculado = hecho && trabajo.Calcular(true);
  m_componentes_borrados = m_componentes_borrados || hecho;
  ComponenteActual = std::min(borrado, trabajo.NumeroComponentes());  // its tab may have been the last one
  CursorNormal();
  if (!hecho) return h_mensaje_key("The component could not be deleted.");
  MostrarCalculo(calculado);
  EmpezarPapeles();  // the components behind it have another number now
}

// ---- Links ----

void TFormPresupuestos::LabelProductoClick()
{
  QString producto = Parte(1, "Producto");
  h_input_combo("producto", St(10897), St(10897) + ":", {}, ProductosPorTipoTrabajo(tipo_trabajo::GENERAL), producto,
                12);
  if (!input_aceptado) return;
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) trabajo.PonerParte(i, "Producto", producto);
  LeerEnlaces();
}

void TFormPresupuestos::LabelOrtografiaClick()
{
  QString texto = Texto("ComboBoxDescripcion");
  if (RevisarOrtografia(texto)) PonerTexto("ComboBoxDescripcion", texto);
}

void TFormPresupuestos::LinkLabelDescripcionAmpliadaClick()
{
  TDescripcionAmpliada descripcion;
  if (!trabajo.LeerAmpliada(descripcion)) return h_mensaje_key(St(901));
  if (!EditarDescripcionAmpliada(descripcion, trabajo.SoloLectura())) return;
  trabajo.PonerAmpliada(descripcion);
  LeerEnlaces();
}

void TFormPresupuestos::LinkLabelDocumentosClick()
{
  EditarDocumentos(trabajo);
  LeerEnlaces();
}

// The work order made from this quote, or the quote behind this work order, over this sheet.
void TFormPresupuestos::LabelOTPresupuestoClick()
{
  if (m_secundaria) return;
  const QString numero = trabajo.EsOT() ? Parte(1, "Pres.") : Parte(1, "Acep.");
  if (!ApuntarTrabajo(trabajo.EsOT() ? rpr1 : rot, numero))
    return h_mensaje_key(St(10040) + "[" + Texto("LabelOTPresupuesto") + "]");
  TFormPresupuestos otra(true);
  otra.OcultarEscalado = true;
  TSesion sesion;
  sesion.es_ot = !trabajo.EsOT();
  otra.EditarApuntado(sesion);
}

void TFormPresupuestos::LabelDesvincularPresupuestoClick()
{
  if (!h_pregunta(St(11174), St(11174), St(11175) + " Its price will then follow each change of the job.")) return;
  if (trabajo.PrecioPorDecidir()) trabajo.PedirPrecio();  // changed already
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
    for (const char* parte : {"Pres.", "DESV."}) trabajo.PonerParte(i, QString::fromLatin1(parte), {});
  LeerEnlaces();
}
