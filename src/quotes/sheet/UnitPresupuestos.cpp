#include "quotes/sheet/UnitPresupuestos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/production.h"
#include "quotes/sheet/componente_hoja.h"
#include "quotes/details/informacion_componente.h"
#include "quotes/sheet/listas_trabajo.h"
#include "quotes/quotes.h"
#include "quotes/details/satelites.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/lista.h"
#include "ui/operacion.h"

using namespace ui;

TFormPresupuestos* FormPresupuestos = nullptr;
TListaTrabajos lista_presupuestos, lista_ots;

namespace
{
QStringList numeros(int desde, int hasta)
{
  QStringList lista;
  for (int i = desde; i <= hasta; ++i) lista << enteroat(i);
  return lista;
}

// A choice such as "<Propose>" is stored empty: the engine proposes.
const TConversion propuesto{{}, texto_quizas_vacio};

TConversion medida_propuesta()
{
  return {como::medida.a_pantalla, [](const QString& t) { return texto_quizas_vacio(como::medida.a_disco(t)); }, false,
          true};
}
}

TFormPresupuestos::TFormPresupuestos(bool secundaria) : TVentana("FormPresupuestos"), m_secundaria(secundaria)
{
  Componer(
      Fila{Estirar(Columna{Trabajo(), Estirar(Componentes())}, 5), Estirar(Columna{Precio(), Estirar(Desglose())}, 2)},
      {Check("CheckBoxSinCostes", "Hide costs"),
       EnlaceManual("LabelAyuda", "More info", "ManualPresupuestosDefinicion.htm"), Relleno(),
       Boton("ButtonRecalcular", "Recalculate", [this] { Recalcular(); }),
       Boton("ButtonCancelar", "Cancel", [this] { done(Rejected); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control("ButtonRecalcular")->setToolTip(St(151));
  Control("DateTimePickerFin")->setToolTip("Date of delivery of work");
  Control("DateTimePickerComprometida")->setToolTip("Committed delivery date (optional)");
  m_rotulo_sin_costes = Control<QCheckBox>("CheckBoxSinCostes")->text();
  // After the customer one types what is printed: the link to his card, there once he is known, would take it.
  setTabOrder(Control("ComboBoxCliente"), Control("ComboBoxDescripcion"));
  PonerCampos();
  PonerReglas();
}

TFormPresupuestos::~TFormPresupuestos() = default;

// ---- Layout ----

Pieza TFormPresupuestos::Trabajo()
{
  QPlainTextEdit* descripcion = Memo("ComboBoxDescripcion", 2);
  descripcion->setFixedHeight(descripcion->minimumHeight());
  descripcion->setPlaceholderText("What is printed");
  // As high as the description beside them.
  const Columna del_texto{
      Enlace("LabelOrtografia", "Spelling", [this] { LabelOrtografiaClick(); }),
      Enlace("LabelTraducir", "Translate", [this] { MostrarPaginaTranslate(Texto("ComboBoxDescripcion")); })};
  del_texto.capa()->setSpacing(0);
  const Formulario izquierda{
      {"Customer:", Fila{Combo("ComboBoxCodigoCliente", {}, 7), Estirar(Combo("ComboBoxCliente"))},
       Enlace("LinkLabelFichaCliente", "View tab", [this] { LinkLabelFichaClienteClick(); })},
      {"Job:", descripcion, del_texto},
      {"Agent:",
       Fila{Combo("ComboBoxCodigoAgente", {}, 7), Combo("ComboBoxPorcentajeAgente", numeros(0, 20), 4),
            Etiqueta("LabelPorcentajeAgente", "%"), Etiqueta("EditImporteComision"), Relleno(),
            Enlace("LinkLabelDescripcionAmpliada", St(159), [this] { LinkLabelDescripcionAmpliadaClick(); }),
            Enlace("LabelProducto", "Product", "producto", [this] { LabelProductoClick(); })},
       Enlace("LinkLabelFichaAgente", "View tab", [this] { LinkLabelFichaAgenteClick(); })},
      // How long the shop takes, and how well it keeps its dates.
      {{},
       Panel("PanelPlazos",
             Fila{Etiqueta("LabelPlazoEntrega"),
                  Enlace("LabelConfigurarCalendario", "Calendar", [] { EditarCalendario(); }),
                  Etiqueta("LabelDiasRetraso"), Etiqueta("LabelServiceLevel"),
                  Enlace("LabelConfigurarServiceLevel", "Levels", [] { EditarNivelServicio(); }), Relleno()}),
       Enlace("LinkLabelDocumentos", St(156), [this] { LinkLabelDocumentosClick(); })},
      {{},
       Panel("PanelLiquidado", Fila{Check("CheckBoxLiquidadoAgente", "Commission settled"), Relleno()}),
       Enlace("LabelPartes", St(1039), [this] { LabelPartesClick(); })},
  };
  const Formulario derecha{
      {"Date:", FechaDocumento("DateTimePickerFecha")},
      {"Delivery:", FechaOpcional("DateTimePickerFin")},
      {"Committed:", FechaOpcional("DateTimePickerComprometida")},
      {"State:", ComboLista("ComboBoxEstado", {}, 11)},
      {Check("CheckBoxAceptado", "Accepted")},
      {Fila{Etiqueta("LabelAlbaran"), Etiqueta("LabelFactura")}},
      {Enlace("LabelDesvincularPresupuesto", "Unlink", [this] { LabelDesvincularPresupuestoClick(); }),
       Enlace("LabelOTPresupuesto", "", "enlace", [this] { LabelOTPresupuestoClick(); })},
  };
  return Grupo("GroupBoxTrabajo", "Job", Fila{Estirar(izquierda), Hueco(3), derecha});
}

Pieza TFormPresupuestos::Componentes()
{
  QList<Pagina> paginas;
  for (int i = 1; i <= 8; ++i) paginas << Pagina{Num("TabSheetImpresion", i), St(830), new TComponenteHoja(i)};
  QTabWidget* pestanas = Pestanas("PageControlImpresion", paginas);
  pestanas->setCornerWidget(Fila{
      Enlace("LabelRenombrarComponente", "Rename", [this] { LabelRenombrarComponenteClick(); }),
      Enlace("LabelBorrarComponente", "Delete", [this] {
        LabelBorrarComponenteClick();
      })}.como_control());
  connect(pestanas, &QTabWidget::currentChanged, this, [this] { PageControlImpresionChange(); });
  connect(pestanas, &QTabWidget::tabBarClicked, this, [this] {
    AlQuedarDelante(
        this, [this] { PestanaElegida(); }, true);
  });
  QLabel* libre = Titulo("LabelConceptoLibre", "Free concept");
  libre->setAlignment(Qt::AlignCenter);
  return Columna{Estirar(pestanas), Estirar(libre)};
}

Pieza TFormPresupuestos::Precio()
{
  QLineEdit* total = Edit("EditImporteTotal", 10);
  estilo::PonerLetra(total, estilo::letra::titulo);
  const int ancho = total->width() + estilo::paso(8);  // all boxes end where the total does
  const auto igual = [ancho](QWidget* caja) {
    caja->setFixedWidth(ancho);
    return caja;
  };
  const auto cifra = [igual](QLineEdit* edit) {
    edit->setAlignment(Qt::AlignRight);
    return igual(edit);
  };
  return Grupo(
      "GroupBoxImporte", "Price",
      Formulario{
          {"Copies:", Fila{igual(Combo("ComboBoxNumeroEjemplares", ListaEjemplares())),
                           Enlace("LinkLabelVariasCantidades", "Scaling",
                                  [this] { ConTrabajo([this] { EditarEscalado(trabajo); }); }),
                           Relleno()}},
          {"Total cost:", cifra(EditFijo("EditCosteTotal", 10))},
          {"Margin:",
           igual(Combo("ComboBoxPorcentajeMargen",
                       {"0", "10", "15", "20", "25", "30", "35", "40", "50", "60", "75", "100"})),
           "%"},
          {"Profit:", Fila{cifra(EditFijo("EditBeneficio", 10)),
                           Enlace("LabelAmpliarBeneficio", "Details", [this] { MostrarInformacionBeneficio(trabajo); }),
                           Relleno()}},
          {"Unit price:", cifra(Edit("EditCosteUnitario", 10))},
          {Etiqueta("LabelImporteTotal", St(185)), cifra(total)},
          {"Deviation:",
           Fila{Etiqueta("LabelDesviacion"), Hueco(2),
                Enlace("LabelInformeDesviacion", "Report", [this] { LabelInformeDesviacionClick(); }), Relleno()}},
      });
}

Pieza TFormPresupuestos::Desglose()
{
  const auto lista = [](const char* nombre) {
    TLista* l = Lista(nombre, {{"concepto", "", 160}, {"importe", "Cost", 70, TColumna::NUMERO}});
    l->PonerOrdenable(false);
    l->PonerSeleccion(TLista::UNA);
    l->setMinimumHeight(estilo::paso(20));
    return l;
  };
  TLista *operaciones = lista("ListViewOperaciones"), *materiales = lista("ListViewMateriales");
  const auto editar_operaciones = [this] {
    ConTrabajo([this] {
      EditarOperaciones(trabajo, Vista(), !std::exchange(m_operaciones_mostradas, true) && trabajo.RecienCreado());
    });
  };
  const auto editar_materiales = [this] { ConTrabajo([this] { EditarMateriales(trabajo, Vista()); }); };
  connect(operaciones, &TLista::Abierta, this, editar_operaciones);
  connect(materiales, &TLista::Abierta, this, editar_materiales);
  return Pestanas(
      "PageControlOperacionesMateriales",
      {{"TabSheetOperaciones", "Operations",
        Columna{Estirar(operaciones),
                Fila{Etiqueta("LabelCosteOperaciones"), Relleno(),
                     Enlace("LinkLabelEditarOperaciones", "Expand / modify", editar_operaciones)}}},
       {"TabSheetMateriales", "Materials",
        Columna{Estirar(materiales), Fila{Etiqueta("LabelCosteMateriales"), Relleno(),
                                          Enlace("LinkLabelEditarMateriales", "Expand / modify", editar_materiales)}}},
       {"TabSheetDesviaciones", "Deviations and loss", Desviaciones()}});
}

// Of a work order: against its quote, and what the shop has reported against what was planned.
Pieza TFormPresupuestos::Desviaciones()
{
  TLista* lista = Lista("ListViewDesviaciones", {{"concepto", "", 130}, {"importe", "", 110, TColumna::NUMERO}});
  lista->setHeaderHidden(true);
  lista->PonerOrdenable(false);
  lista->PonerSeleccion(TLista::UNA);
  return Columna{
      Estirar(lista),
      Fila{Enlace("LabelInformePresupuestoOT", "Report", [this] { LabelInformeDesviacionClick(); }), Relleno(),
           Enlace("LabelPartesDesviaciones", St(1039), [this] { LabelPartesClick(); }),
           Enlace("LabelInformePrevistoReal", "Operations", [this] { LabelOperacionesDesviacionesClick(); })}};
}

// ---- Fields ----

void TFormPresupuestos::PonerCampos()
{
  m_cabecera.Poner({
      {"ComboBoxCliente", "Cliente"},
      {"ComboBoxCodigoCliente", "Codigo Cliente"},
      {"ComboBoxCodigoAgente", "Codigo Agente"},
      {"ComboBoxPorcentajeAgente", "Com. Agente %", como::porcentaje},
      {"DateTimePickerFecha", "Fecha", como::fecha},
  });
  m_componente.Poner(
      {
          {"ComboBoxDimensionesAcabado", "Dim. Acabado", como::medida},
          {"ComboBoxTintas", "Tintas", {{}, a_tintas_normales, false, true}},
          {"ComboBoxDimensionesPliego", "Dim. Impresión", medida_propuesta()},
          {"ComboBoxMaquina", "Impr.", propuesto},
          {"ComboBoxTipoSoporte", "Tipo Soporte"},
          {"ComboBoxDimensionesSoporte", "Dim. Soporte", medida_propuesta()},
          {"ComboBoxFabricante", "Proveedor", propuesto},
          {"ComboBoxAumento", "Aumento"},
          {"ComboBoxCodigoArticulo", "Art.", propuesto},
      },
      8);
  TomaNumero("ComboBoxNumeroEjemplares", tnumero::ENTERO);
  TomaNumero("EditImporteTotal", tnumero::TOTAL);
  for (const char* caja : {"EditCosteUnitario", "ComboBoxPorcentajeMargen"}) TomaNumero(caja);
  for (int i = 1; i <= 8; ++i)
    for (const char* caja : {"ComboBoxNumeroPaginas", "ComboBoxOriginales", "ComboBoxAumento"})
      TomaNumero(Num(caja, i), tnumero::ENTERO);
}

void TFormPresupuestos::PonerReglas()
{
  AlElegir("ComboBoxCodigoCliente", [this] { ComboBoxCodigoClienteChange(); });
  AlElegir("ComboBoxCliente", [this] { ComboBoxClienteChange(); });
  AlElegir("ComboBoxCodigoAgente", [this] { ComboBoxCodigoAgenteChange(); });
  AlCambiar("ComboBoxPorcentajeMargen", [this] { m_margen_cliente.clear(); });
  AlCambiar("EditCosteUnitario", [this] { m_total_despues = false; });
  AlCambiar("EditImporteTotal", [this] { m_total_despues = true; });
  AlCambiar("ComboBoxEstado", [this] { ComboBoxEstadoChange(); });
  AlCambiar("ComboBoxNumeroEjemplares", [this] { ComboBoxNumeroEjemplaresChange(); });
  AlSalir("ComboBoxNumeroEjemplares", [this] { ComboBoxNumeroEjemplaresExit(); });
  AlCambiar("ComboBoxNumeroPaginas1", [this] { ComboBoxNumeroPaginas1Change(); });
  AlCambiar("CheckBoxSinCostes", [this] { CheckBoxSinCostesClick(); });
  for (int i = 1; i <= 8; ++i) {
    AlElegir(Num("ComboBoxDimensionesAcabado", i), [this, i] { ComboBoxDimensionesAcabadoChange(i); });
    AlElegir(Num("ComboBoxTipoSoporte", i), [this, i] { ComboBoxTipoSoporteChange(i); });
    AlElegir(Num("ComboBoxGramaje", i), [this, i] { ComboBoxGramajeChange(i); });
    AlElegir(Num("ComboBoxFabricante", i), [this, i] { ComboBoxFabricanteChange(i); });
    AlElegir(Num("ComboBoxDimensionesSoporte", i), [this, i] { ComboBoxDimensionesSoporteChange(i); });
    AlElegir(Num("ComboBoxCodigoArticulo", i), [this, i] { ComboBoxCodigoArticuloChange(i); });
    AlElegir(Num("ComboBoxDimensionesPliego", i), [this, i] { ComboBoxDimensionesPliegoChange(i); });
    AlPulsar(Num("LabelFichaArticulo", i), [this, i] { LabelFichaArticuloClick(i); });
    AlPulsar(Num("LabelFichaMaquina", i), [this, i] { LabelFichaMaquinaClick(i); });
    AlPulsar(Num("LinkLabelAmpliarImpresion", i), [this, i] { MostrarCroquisImpresion(trabajo, i); });
    AlPulsar(Num("LinkLabelAmpliarPrecorte", i), [this, i] { MostrarCroquisPrecorte(trabajo, i); });
    AlPulsar(Num("LinkLabelInfoSoporte", i), [this] { MostrarInformacionSoporte(trabajo, Vista()); });
    for (const auto& [enlace, pagina] : {std::pair{"LinkLabelMasOpciones", pagina_opciones::GENERAL},
                                         {"LabelMargenes", pagina_opciones::MARGENES},
                                         {"LabelTinta", pagina_opciones::TINTA},
                                         {"LinkLabelPlanas", pagina_opciones::PLANAS}})
      AlPulsar(Num(enlace, i),
               [this, i, pagina = pagina] { ConTrabajo([this, i, pagina] { EditarOpciones(trabajo, i, pagina); }); });
    HabilitarSi(Num("LabelFichaArticulo", i),
                [this, i] { return !texto_quizas_vacio(Texto(Num("ComboBoxCodigoArticulo", i))).isEmpty(); });
    HabilitarSi(Num("LabelFichaMaquina", i),
                [this, i] { return !texto_quizas_vacio(Texto(Num("ComboBoxMaquina", i))).isEmpty(); });
    MostrarSi(Num("LinkLabelPlanas", i), [this, i] { return trabajo.Tipo(i) == u'P'; });
  }
  connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* caja) {
    if (caja && caja->window() == this && caja->objectName().startsWith("ComboBoxAumento")) ComboBoxAumentoEnter();
  });
  Tecla(Qt::Key_F5, [this] { Control<QPushButton>("ButtonRecalcular")->click(); });

  for (const char* de_ot : {"DateTimePickerFin", "DateTimePickerComprometida"})
    MostrarSi(de_ot, [this] { return trabajo.EsOT(); });
  MostrarSi("PanelLiquidado", [this] { return trabajo.EsOT() && !OcultarCostes(); });
  for (const char* de_ot : {"PanelPlazos", "LabelAlbaran", "LabelFactura"})
    MostrarSi(de_ot, [this, de_ot] { return trabajo.EsOT() && (de_ot[0] == 'P' || !Texto(de_ot).isEmpty()); });
  MostrarSi("LabelPartes", [this] { return trabajo.EsOT() && Parte(1, "Estado") != "A"; });
  MostrarSi("CheckBoxAceptado", [this] { return !trabajo.EsOT(); });
  for (const char* coste : {"EditCosteTotal", "ComboBoxPorcentajeMargen", "EditBeneficio", "ComboBoxCodigoAgente",
                            "ComboBoxPorcentajeAgente", "LabelPorcentajeAgente", "EditImporteComision"})
    MostrarSi(coste, [this] { return !OcultarCostes(); });
  for (const char* precio : {"EditCosteUnitario", "EditImporteTotal", "CheckBoxSinCostes"})
    MostrarSi(precio, [this] { return !OcultarPrecios(); });
  for (const char* desviacion : {"LabelDesviacion", "LabelInformeDesviacion"})
    MostrarSi(desviacion, [this] { return trabajo.EsOT() && !Parte(1, "Pres.").isEmpty() && !OcultarCostes(); });
  MostrarSi("LinkLabelVariasCantidades",
            [this] { return !trabajo.EsOT() && !OcultarEscalado && !OcultarPrecios() && !trabajo.ConceptoLibre(); });
  MostrarSi("LabelAmpliarBeneficio", [this] { return !OcultarCostes() && !trabajo.ConceptoLibre(); });
  MostrarSi("PageControlImpresion", [this] { return !trabajo.ConceptoLibre(); });
  MostrarSi("PageControlOperacionesMateriales", [this] { return !trabajo.ConceptoLibre(); });
  MostrarSi("LabelConceptoLibre", [this] { return trabajo.ConceptoLibre(); });

  HabilitarSi("LinkLabelFichaCliente", [this] { return !Texto("ComboBoxCodigoCliente").isEmpty(); });
  for (const char* enlace : {"LabelOrtografia", "LabelTraducir"})
    HabilitarSi(enlace, [this] { return !Texto("ComboBoxDescripcion").trimmed().isEmpty(); });
  HabilitarSi("LinkLabelFichaAgente", [this] { return !Texto("ComboBoxCodigoAgente").isEmpty(); });
  HabilitarSi("LabelOTPresupuesto", [this] { return !m_secundaria; });
  HabilitarSi("LabelBorrarComponente", [this] { return AlgunPaginado() && trabajo.PuedeBorrarComponente(); });
  HabilitarSi("LabelRenombrarComponente", [this] {
    if (!trabajo.EsConjunto() || !trabajo.Abierto()) return false;
    const QString& nombre = trabajo.Componente(ComponenteActual).nombre;
    return AlgunPaginado() || (nombre != St(830) && nombre != St(10497));
  });
  HabilitarSi("ButtonAceptar",
              [this] { return !trabajo.SoloLectura() && (trabajo.EsOT() ? m_estado_permite : !TieneOT()); });
}

bool TFormPresupuestos::AlgunPaginado() const
{
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
    if (trabajo.Tipo(i) == u'P') return true;
  return false;
}

// After a change that is not priced yet, Enter prices and the old price is pale; otherwise Enter closes the sheet. In a
// sent quote it prices only what the user has typed for the price: after other changes OK asks whether he wants a new
// one.
void TFormPresupuestos::AplicarReglas()
{
  TVentana::AplicarReglas();
  QWidget* aceptar = Control("ButtonAceptar");
  aceptar->setToolTip(aceptar->isEnabled() || trabajo.SoloLectura() ? QString()
                      : trabajo.EsOT() ? "To change a completed work order, first set its state back to \"Listed\"."
                                       : "This quote has its work order: change that one, or copy the quote.");
  const QString margen = Texto("ComboBoxPorcentajeMargen");
  const bool otras_copias = Texto("ComboBoxNumeroEjemplares") != trabajo.Copias(),
             otro_precio = Texto("EditCosteUnitario") != m_precio_unitario || Texto("EditImporteTotal") != m_total,
             precio_suyo = !otras_copias && (otro_precio || (margen != m_margen && margen != m_margen_cliente));
  const bool pendiente =
      trabajo.FaltaPrecio() || margen != m_margen || otro_precio || otras_copias || CajasComponentes() != m_cajas;
  const bool calcula =
      pendiente && (trabajo.EsOT() || !trabajo.PrecioAcordado() || precio_suyo || !aceptar->isEnabled());
  for (const auto& [nombre, principal] : {std::pair{"ButtonRecalcular", calcula}, {"ButtonAceptar", !calcula}}) {
    auto* boton = Control<QPushButton>(nombre);
    if (boton->property("principal").toBool() == principal) continue;
    boton->setProperty("principal", principal);
    boton->setDefault(principal);
    boton->update();
  }
  for (const auto& [nombre, calculado] :
       {std::pair{"EditImporteTotal", m_total}, {"EditCosteUnitario", m_precio_unitario}}) {
    auto* precio = Control<QLineEdit>(nombre);
    const bool antiguo = pendiente && precio->text() == calculado;
    QPalette colores = precio->palette();
    colores.setColor(QPalette::Text, antiguo ? estilo::texto_desactivado() : estilo::texto());
    if (colores != precio->palette()) precio->setPalette(colores);
  }
}

// ---- Hidden costs ----

bool TFormPresupuestos::OcultarPrecios() const
{
  return !TienePermiso(trabajo.EsOT() ? tarea::OT : tarea::PRE, derecho::PRECIOS);
}

bool TFormPresupuestos::OcultarCostes() const
{
  return Marcado("CheckBoxSinCostes") || OcultarPrecios();
}

QString TFormPresupuestos::QuizaOculto(const QString& importe) const
{
  return OcultarCostes() ? QStringLiteral("-") : importe;
}
