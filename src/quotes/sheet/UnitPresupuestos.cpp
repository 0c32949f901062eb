#include "quotes/sheet/UnitPresupuestos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "quotes/sheet/componente_hoja.h"
#include "quotes/details/informacion_componente.h"
#include "quotes/sheet/listas_trabajo.h"
#include "quotes/quotes.h"
#include "quotes/details/satelites.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/lista.h"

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
       Enlace("LabelAyuda", "More info", "ayuda", [] { MostrarPaginaManual("ManualPresupuestosDefinicion.htm"); }),
       Relleno(), Boton("ButtonRecalcular", "Recalculate", [this] { Recalcular(); }),
       Boton("ButtonCancelar", "Cancel", [this] { done(Rejected); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control("ButtonRecalcular")->setToolTip(St(151));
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
  const Formulario izquierda{
      {"Customer:", Fila{Combo("ComboBoxCodigoCliente", {}, 9), Estirar(Combo("ComboBoxCliente"))},
       Enlace("LinkLabelFichaCliente", "View tab", [this] { LinkLabelFichaClienteClick(); })},
      {"Job:", descripcion,
       Columna{Enlace("LabelOrtografia", "Spelling", [this] { LabelOrtografiaClick(); }),
               Enlace("LabelTraducir", "Translate", [this] { MostrarPaginaTranslate(Texto("ComboBoxDescripcion")); })}},
      {"Agent:", Fila{Combo("ComboBoxCodigoAgente", {}, 9),
                      Enlace("LinkLabelFichaAgente", "View tab", [this] { LinkLabelFichaAgenteClick(); }),
                      Combo("ComboBoxPorcentajeAgente", numeros(0, 20), 5), "%", Etiqueta("EditImporteComision"),
                      Check("CheckBoxLiquidadoAgente", "Settled"), Relleno(),
                      Enlace("LinkLabelDescripcionAmpliada", St(159),
                             [this] {
                               EditarDescripcionAmpliada(ArchivoDescripcion(), ModoOrdenTrabajo, SoloLectura);
                               LeerEnlaces();
                             }),
                      Enlace("LabelProducto", "Product", "producto", [this] { LabelProductoClick(); })}},
  };
  const Formulario derecha{
      {"Date:", Fecha("DateTimePickerFecha")},
      {"Delivery:", FechaOpcional("DateTimePickerFin")},
      {"Committed:", FechaOpcional("DateTimePickerComprometida")},
      {"State:", ComboLista("ComboBoxEstado", {}, 11)},
      {Check("CheckBoxAceptado", "Accepted")},
      {Fila{Etiqueta("LabelAlbaran"), Etiqueta("LabelFactura")}},
      {Fila{Enlace("LabelOTPresupuesto", "", "enlace", [this] { LabelOTPresupuestoClick(); }),
            Enlace("LabelDesvincularPresupuesto", "Unlink", [this] { LabelDesvincularPresupuestoClick(); })}},
  };
  // How long the shop takes, and how well it keeps its dates.
  QWidget* plazos = Panel(
      "PanelPlazos",
      Fila{Etiqueta("LabelPlazoEntrega"), Enlace("LabelConfigurarCalendario", "Calendar", [] { EditarCalendario(); }),
           Etiqueta("LabelDiasRetraso"), Etiqueta("LabelServiceLevel"),
           Enlace("LabelConfigurarServiceLevel", "Levels", [] { EditarNivelServicio(); }), Relleno()});
  return Grupo("GroupBoxTrabajo", "Job", Fila{Estirar(Columna{izquierda, plazos}), Hueco(3), derecha});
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
  QLabel* libre = Titulo("LabelConceptoLibre", "Free concept");
  libre->setAlignment(Qt::AlignCenter);
  return Columna{Estirar(pestanas), Estirar(libre)};
}

Pieza TFormPresupuestos::Precio()
{
  QLineEdit* total = Edit("EditImporteTotal", 10);
  estilo::PonerLetra(total, estilo::letra::titulo);
  total->setFixedWidth(total->width() + estilo::paso(18));
  for (QLineEdit* cifra : {total}) cifra->setAlignment(Qt::AlignRight);
  const auto fijo = [](const char* nombre) {
    QLineEdit* edit = EditFijo(nombre, 10);
    edit->setAlignment(Qt::AlignRight);
    return edit;
  };
  QLineEdit* unitario = Edit("EditCosteUnitario", 10);
  unitario->setAlignment(Qt::AlignRight);
  return Grupo(
      "GroupBoxImporte", "Price",
      Formulario{
          {"Copies:", Fila{Combo("ComboBoxNumeroEjemplares", ListaEjemplares(), 10),
                           Enlace("LinkLabelVariasCantidades", "Scaling",
                                  [this] {
                                    EditarEscalado(*this);
                                    AplicarReglas();
                                  }),
                           Relleno()}},
          {"Total cost:", fijo("EditCosteTotal")},
          {"Margin:",
           Combo("ComboBoxPorcentajeMargen", {"0", "10", "15", "20", "25", "30", "35", "40", "50", "60", "75", "100"},
                 9),
           "%"},
          {"Profit:",
           Fila{fijo("EditBeneficio"),
                Enlace("LabelAmpliarBeneficio", "Details", [this] { MostrarInformacionBeneficio(*this); }), Relleno()}},
          {"Unit price:", unitario},
          {Etiqueta("LabelImporteTotal", St(185)), total},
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
    EditarOperaciones(*this, !std::exchange(OperacionesMostradas, true) && RecienCreado);
    AplicarReglas();
  };
  const auto editar_materiales = [this] {
    EditarMateriales(*this);
    AplicarReglas();
  };
  connect(operaciones, &TLista::Abierta, this, editar_operaciones);
  connect(materiales, &TLista::Abierta, this, editar_materiales);
  return Pestanas("PageControlOperacionesMateriales",
                  {{"TabSheetOperaciones", "Operations",
                    Columna{Estirar(operaciones),
                            Fila{Etiqueta("LabelCosteOperaciones"), Relleno(),
                                 Enlace("LinkLabelEditarOperaciones", "Expand / modify", editar_operaciones)}}},
                   {"TabSheetMateriales", "Materials",
                    Columna{Estirar(materiales),
                            Fila{Etiqueta("LabelCosteMateriales"), Relleno(),
                                 Enlace("LinkLabelEditarMateriales", "Expand / modify", editar_materiales)}}}});
}

// ---- Fields ----

void TFormPresupuestos::PonerCampos()
{
  m_cabecera.Poner({
      {"ComboBoxCliente", "Cliente"},
      {"ComboBoxCodigoCliente", "Codigo Cliente"},
      {"ComboBoxCodigoAgente", "Codigo Agente"},
      {"ComboBoxPorcentajeAgente", "Com. Agente %", como::numero},
      {"DateTimePickerFecha", "Fecha", como::fecha},
  });
  m_componente.Poner(
      {
          {"ComboBoxDimensionesAcabado", "Dim. Acabado", como::medida},
          {"ComboBoxTintas", "Tintas"},
          {"ComboBoxDimensionesPliego", "Dim. Impresión", medida_propuesta()},
          {"ComboBoxMaquina", "Impr.", propuesto},
          {"ComboBoxTipoSoporte", "Tipo Soporte"},
          {"ComboBoxDimensionesSoporte", "Dim. Soporte", medida_propuesta()},
          {"ComboBoxFabricante", "Proveedor", propuesto},
          {"ComboBoxAumento", "Aumento"},
          {"ComboBoxCodigoArticulo", "Art.", propuesto},
      },
      8);
}

void TFormPresupuestos::PonerReglas()
{
  AlCambiar("ComboBoxCodigoCliente", [this] { ComboBoxCodigoClienteChange(); });
  AlCambiar("ComboBoxCliente", [this] { ComboBoxClienteChange(); });
  AlSalir("ComboBoxCliente", [this] { ComboBoxClienteExit(); });
  AlCambiar("ComboBoxCodigoAgente", [this] { ComboBoxCodigoAgenteChange(); });
  AlCambiar("ComboBoxEstado", [this] { ComboBoxEstadoChange(); });
  AlCambiar("ComboBoxNumeroEjemplares", [this] { ComboBoxNumeroEjemplaresChange(); });
  AlSalir("ComboBoxNumeroEjemplares", [this] { ComboBoxNumeroEjemplaresExit(); });
  AlCambiar("ComboBoxNumeroPaginas1", [this] { ComboBoxNumeroPaginas1Change(); });
  AlCambiar("CheckBoxSinCostes", [this] { CheckBoxSinCostesClick(); });
  for (int i = 1; i <= 8; ++i) {
    AlCambiar(Num("ComboBoxTipoSoporte", i), [this, i] { ComboBoxTipoSoporteChange(i); });
    AlCambiar(Num("ComboBoxGramaje", i), [this, i] { ComboBoxGramajeChange(i); });
    AlCambiar(Num("ComboBoxFabricante", i), [this, i] { ComboBoxFabricanteChange(i); });
    AlCambiar(Num("ComboBoxDimensionesSoporte", i), [this, i] { ComboBoxDimensionesSoporteChange(i); });
    AlCambiar(Num("ComboBoxCodigoArticulo", i), [this, i] { ComboBoxCodigoArticuloChange(i); });
    AlCambiar(Num("ComboBoxDimensionesPliego", i), [this, i] { ComboBoxDimensionesPliegoChange(i); });
    AlPulsar(Num("LabelFichaArticulo", i), [this, i] { LabelFichaArticuloClick(i); });
    AlPulsar(Num("LabelFichaMaquina", i), [this, i] { LabelFichaMaquinaClick(i); });
    AlPulsar(Num("LinkLabelAmpliarImpresion", i), [this] { MostrarCroquisImpresion(*this); });
    AlPulsar(Num("LinkLabelAmpliarPrecorte", i), [this] { MostrarCroquisPrecorte(*this); });
    AlPulsar(Num("LinkLabelInfoSoporte", i), [this] { MostrarInformacionSoporte(*this); });
    for (const auto& [enlace, pagina] : {std::pair{"LinkLabelMasOpciones", pagina_opciones::GENERAL},
                                         {"LabelMargenes", pagina_opciones::MARGENES},
                                         {"LabelTinta", pagina_opciones::TINTA},
                                         {"LinkLabelPlanas", pagina_opciones::PLANAS}})
      AlPulsar(Num(enlace, i), [this, pagina = pagina] {
        EditarOpciones(*this, pagina);
        AplicarReglas();
      });
    HabilitarSi(Num("LabelFichaArticulo", i),
                [this, i] { return !texto_quizas_vacio(Texto(Num("ComboBoxCodigoArticulo", i))).isEmpty(); });
    HabilitarSi(Num("LabelFichaMaquina", i),
                [this, i] { return !texto_quizas_vacio(Texto(Num("ComboBoxMaquina", i))).isEmpty(); });
    MostrarSi(Num("LinkLabelPlanas", i), [this, i] { return ComponentePaginado[size_t(i)]; });
  }
  Tecla(Qt::Key_F5, [this] { Control<QPushButton>("ButtonRecalcular")->click(); });

  for (const char* de_ot : {"DateTimePickerFin", "DateTimePickerComprometida", "CheckBoxLiquidadoAgente"})
    MostrarSi(de_ot, [this] { return ModoOrdenTrabajo; });
  for (const char* de_ot : {"PanelPlazos", "LabelAlbaran", "LabelFactura"})
    MostrarSi(de_ot, [this, de_ot] { return ModoOrdenTrabajo && (de_ot[0] == 'P' || !Texto(de_ot).isEmpty()); });
  MostrarSi("CheckBoxAceptado", [this] { return !ModoOrdenTrabajo; });
  for (const char* precio : {"EditCosteTotal", "ComboBoxPorcentajeMargen", "EditBeneficio"})
    MostrarSi(precio, [this] { return !OcultarCostes(); });
  for (const char* precio : {"EditCosteUnitario", "EditImporteTotal", "CheckBoxSinCostes", "ComboBoxPorcentajeAgente",
                             "EditImporteComision"})
    MostrarSi(precio, [this] { return !OcultarPrecios(); });
  MostrarSi("LinkLabelVariasCantidades",
            [this] { return !ModoOrdenTrabajo && !OcultarEscalado && !OcultarPrecios() && !ConceptoLibre; });
  MostrarSi("LabelAmpliarBeneficio", [this] { return !OcultarCostes() && !ConceptoLibre; });
  MostrarSi("PageControlImpresion", [this] { return !ConceptoLibre; });
  MostrarSi("PageControlOperacionesMateriales", [this] { return !ConceptoLibre; });
  MostrarSi("LabelConceptoLibre", [this] { return ConceptoLibre; });

  HabilitarSi("LinkLabelFichaCliente", [this] { return !Texto("ComboBoxCodigoCliente").isEmpty(); });
  for (const char* enlace : {"LabelOrtografia", "LabelTraducir"})
    HabilitarSi(enlace, [this] { return !Texto("ComboBoxDescripcion").trimmed().isEmpty(); });
  HabilitarSi("LinkLabelFichaAgente", [this] { return !Texto("ComboBoxCodigoAgente").isEmpty(); });
  HabilitarSi("LabelOTPresupuesto", [this] { return !m_secundaria; });
  HabilitarSi("LabelBorrarComponente",
              [this] { return AlgunComponentePaginado && NumeroComponentes > 1 && !SoloLectura && m_legible; });
  HabilitarSi("LabelRenombrarComponente", [this] {
    const QString& nombre = NombresComponentes[size_t(ComponenteActual)];
    return EsConjunto && (AlgunComponentePaginado || (nombre != St(830) && nombre != St(10497)));
  });
  HabilitarSi("ButtonRecalcular", [this] { return m_legible; });
  HabilitarSi("ButtonAceptar", [this] {
    const bool ya_es_ot = !ModoOrdenTrabajo && textoan(Parte(1, "Acep.")) > 0;
    return m_legible && !SoloLectura && (ModoOrdenTrabajo ? m_estado_permite : !ya_es_ot);
  });
}

// After a change that is not priced yet, Enter prices and the old price is pale; otherwise Enter closes the sheet.
void TFormPresupuestos::AplicarReglas()
{
  TVentana::AplicarReglas();
  bool pendiente = ForzarRecalculo || Texto("ComboBoxPorcentajeMargen") != m_margen ||
                   Texto("EditCosteUnitario") != m_precio_unitario || Texto("EditImporteTotal") != m_total ||
                   Texto("ComboBoxNumeroEjemplares") !=
                       Parte(1, "Cant. Acabado").section('x', 0, 0, QString::SectionCaseInsensitiveSeps);
  for (int i = 1; i <= NumeroComponentes; ++i) pendiente = pendiente || m_componente.AlgunoModificado(i);
  for (const auto& [nombre, principal] : {std::pair{"ButtonRecalcular", pendiente}, {"ButtonAceptar", !pendiente}}) {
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

// ---- The job's parts ----

QString TFormPresupuestos::Parte(int i, const QString& parte) const
{
  return r_lvp_por_nombre(ValoresPrincipales[size_t(i)], RelacionHoja, parte);
}

QString TFormPresupuestos::ParteParalela(int i, const QString& parte) const
{
  return r_lvp_por_nombre(ValoresParalelos[size_t(i)], RelacionParalelaHoja, parte);
}

void TFormPresupuestos::PonerParte(int i, const QString& parte, const QString& texto)
{
  r_evp_por_nombre(ValoresPrincipales[size_t(i)], RelacionHoja, parte, texto);
}

void TFormPresupuestos::PonerParteParalela(int i, const QString& parte, const QString& texto)
{
  r_evp_por_nombre(ValoresParalelos[size_t(i)], RelacionParalelaHoja, parte, texto);
}

QChar TFormPresupuestos::TipoComponente(int i) const
{
  const QString letras = mayusculas(Parte(i, "Caracteristicas"));
  return letras.size() < 2 ? QChar(u'G') : letras[1];
}

// ---- Hidden costs ----

bool TFormPresupuestos::OcultarPrecios() const
{
  return !TienePermiso(ModoOrdenTrabajo ? tarea::OT : tarea::PRE, derecho::PRECIOS);
}

bool TFormPresupuestos::OcultarCostes() const
{
  return Marcado("CheckBoxSinCostes") || OcultarPrecios();
}

QString TFormPresupuestos::QuizaOculto(const QString& importe) const
{
  return OcultarCostes() ? QStringLiteral("-") : importe;
}

// ---- The button ----

bool TFormPresupuestos::Recalcular()
{
  if (!m_legible) return false;
  CursorEsperar();
  const QString total = Texto("EditImporteTotal");
  const bool escalado = CantidadEscaladaElegida;
  const bool escrito = EscribirRecalcular(true);
  const int error = componente_error_calculo;
  if (!escrito) h_mensaje_key("The job could not be calculated: its data could not be written.");
  const bool leido = escrito && LeerApuntado();
  // The scaled amounts were those of another price.
  if (leido && !ModoOrdenTrabajo && !escalado && Texto("EditImporteTotal") != total)
    for (const char* parte : {"Info Escalado 2", "Info Escalado 3", "Info Escalado 4"}) {
      PonerParte(1, parte, {});
      r_marcar_valor_parte_como_no_modificado(RelacionHoja, parte);  // no reason to price the job again
    }
  CursorNormal();
  if (leido && error > 0) {
    if (falta_maquina) Foco(Num("ComboBoxMaquina", error));
    if (falta_formato_impresion) Foco(Num("ComboBoxDimensionesPliego", error));
    if (falta_formato_acabado) Foco(Num("ComboBoxDimensionesAcabado", error));
  }
  return leido;
}
