// The quote sheet shows the records of its working copy.
#include <QStandardItemModel>

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/production.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/details/vista_croquis.h"
#include "ui/estilo.h"
#include "ui/lista.h"

void TFormPresupuestos::LeerApuntado()
{
  LeerCabecera();
  LeerEnlaces();
  LeerEjemplares();
  for (int i = 1; i <= 8; ++i) {
    Mostrar(Num("TabSheetImpresion", i), i <= trabajo.NumeroComponentes());
    if (i <= trabajo.NumeroComponentes()) LeerComponente(i);
  }
  LeerOperacionesResumen();
  LeerMaterialesResumen();
  LeerTotales();
  LeerDesviaciones();
  m_cajas = CajasComponentes();
  PageControlImpresionChange();
}

void TFormPresupuestos::LeerCabecera()
{
  const QString clave = trabajo.Clave();
  QString rotulo = St(trabajo.EsOT() ? 153 : 154) + clave.section(u'/', 0, 0);
  if (const QString variante = clave.section(u'/', 1); !trabajo.EsOT() && variante != QLatin1String("1"))
    rotulo += " (Variante nº" + variante + ")";
  sello_registro_largo = true;
  CadenaDatosRegistroValor(trabajo.Principal(), trabajo.Componente(1).principal, rotulo);
  setWindowTitle(rotulo);

  m_cabecera.Leer(trabajo.Componente(1).principal, trabajo.Principal());
  if (trabajo.EsOT()) {
    PonerTexto("DateTimePickerFin", Parte(1, "Fin"));
    PonerTexto("DateTimePickerComprometida", Parte(1, "Compr."));
    Marcar("CheckBoxLiquidadoAgente", SiNo_a_boolean(Parte(1, "Liquidado")));
    for (const char* fecha : {"DateTimePickerFin", "DateTimePickerComprometida"}) {
      Control<TFecha>(fecha)->propuesta = Parte(1, Texto("DateTimePickerFin").isEmpty() ? "Fecha" : "Fin");
      Control<TFecha>(fecha)->Cercana(Parte(1, "Fecha"));
    }
    LeerPlazos();
  }
  PonerTexto("ComboBoxDescripcion", trabajo.Descripcion());
  const QString estado = Parte(1, "Estado");
  PonerElementos("ComboBoxEstado", trabajo.EsOT() ? QStringList{St(608), St(610), St(615), St(616), St(612)}
                                                  : QStringList{St(607), St(609)});
  PonerTexto("ComboBoxEstado", trabajo.EsOT() ? estado_orden_trabajo_largo(estado) : estado_presupuesto_largo(estado));
  if (!trabajo.EsOT()) Marcar("CheckBoxAceptado", textoan(Parte(1, "Acep.")) > 0 || valor_si(Parte(1, "Acep.")));
}

void TFormPresupuestos::LeerPlazos()
{
  const auto poner = [this](const char* etiqueta, const QString& antes, const char* parte, const QString& detras = {}) {
    const QString valor = Parte(1, parte);
    PonerTexto(etiqueta, valor.isEmpty() ? QString() : antes + valor + detras);
  };
  poner("LabelPlazoEntrega", St(158), "Plazo Entrega");
  poner("LabelDiasRetraso", St(157), "Dias Retraso");
  poner("LabelServiceLevel", "Service Level: ", "Service Level", "%");
  // Stored without its series, unlike the invoice.
  const QString albaran = Parte(1, "Alb.");
  const bool entero = albaran.isEmpty() || albaran.contains(u'-');
  const QString codigo = entero ? albaran : ComponerCodigoFacturaAlbaran(Parte(1, "Codigo Empresa"), albaran);
  PonerTexto("LabelAlbaran", codigo.isEmpty() ? QString() : St(163) + codigo);
  poner("LabelFactura", St(Parte(1, "Fact.").size() < 9 ? 165 : 164), "Fact.");
}

void TFormPresupuestos::LeerEnlaces()
{
  const QString producto = Parte(1, "Producto");
  PonerTexto("LabelProducto", producto.isEmpty() ? St(10897) : producto);
  QString descripcion = St(159);
  if (trabajo.TieneAmpliada()) descripcion += " *";
  PonerTexto("LinkLabelDescripcionAmpliada", trabajo.EsOT() ? descripcion : St(1058) + " / " + descripcion);
  bool documentos = false;
  for (int i = 1; trabajo.EsOT() && i <= 5; ++i) documentos = documentos || !Parte(1, Num("Documento ", i)).isEmpty();
  PonerTexto("LinkLabelDocumentos", documentos ? St(156) + " *" : St(156));
  const bool escalado = !trabajo.EsOT() && !Parte(1, "Info Escalado").isEmpty();
  PonerTexto("LinkLabelVariasCantidades", escalado ? "Scaling *" : "Scaling");

  const QString enlazado = trabajo.EsOT()                   ? Parte(1, "Pres.").section(u'/', 0, 0)
                           : textoan(Parte(1, "Acep.")) > 0 ? Parte(1, "Acep.")
                                                            : QString();
  PonerTexto("LabelOTPresupuesto", St(trabajo.EsOT() ? 160 : 166) + enlazado);
  Mostrar("LabelOTPresupuesto", !enlazado.isEmpty());
  // Unlinked, its price follows every change: that is for those who may see it.
  Mostrar("LabelDesvincularPresupuesto", trabajo.EsOT() && !enlazado.isEmpty() && !OcultarPrecios());
}

void TFormPresupuestos::LeerEjemplares()
{
  static const QString raya = St(11154);
  TCombo* combo = ElCombo("ComboBoxNumeroEjemplares");
  QStringList elementos = combo->Elementos();
  elementos = elementos.mid(elementos.indexOf(raya) + 1);
  if (const QString escalado = trabajo.EsOT() ? QString() : Parte(1, "Info Escalado"); !escalado.isEmpty())
    elementos = escalado.split(u'/', Qt::SkipEmptyParts) + QStringList{raya} + elementos;
  combo->PonerElementos(elementos);
  if (const auto* modelo = qobject_cast<QStandardItemModel*>(combo->model()))
    if (const int linea = combo->findText(raya); linea >= 0) modelo->item(linea)->setEnabled(false);  // no quantity
  combo->PonerTexto(trabajo.Copias());
}

// ---- One component ----

QString TFormPresupuestos::CajasComponentes() const
{
  return TodoLoEscrito(*this, {}, Control("PageControlImpresion"));
}

void TFormPresupuestos::PonerNombreComponente(int i)
{
  const QString nombre = trabajo.EsConjunto() ? trabajo.Componente(i).nombre : St(830);
  Control<QTabWidget>("PageControlImpresion")->setTabText(i - 1, QString(nombre).replace(u'&', QStringLiteral("&&")));
}

void TFormPresupuestos::LeerComponente(int i)
{
  const TComponente& c = trabajo.Componente(i);
  PonerNombreComponente(i);
  m_componente.Leer(c.principal, trabajo.Principal(), i);
  PonerGrado(i);
  const QString gramaje = Parte(i, "Gr");
  PonerTexto(Num("ComboBoxGramaje", i), medidas_usa ? PesoDesdeGramaje(Parte(i, "Tipo Soporte"), gramaje) : gramaje);
  LeerNumeroPaginas(i);
  LeerCantidadPapel(i);
  LeerDatosPrensa(i);
}

void TFormPresupuestos::LeerNumeroPaginas(int i)
{
  const QChar tipo = trabajo.Tipo(i);
  const bool paginado = tipo == u'P', talonario = tipo == u'N' || tipo == u'T',
             originales = tipo == u'L' || tipo == u'R';
  const QString cantidad = HojasDe(Parte(i, "Cant. Acabado"));
  const QString paginas = Num("ComboBoxNumeroPaginas", i);
  PonerTexto(paginas, (paginado || talonario) && !cantidad.isEmpty() ? enteroat(textoae(cantidad) * (paginado ? 2 : 1))
                                                                     : QString());
  Mostrar(paginas, paginado || talonario);
  Habilitar(paginas, paginado || i == 1);
  PonerTexto(Num("LabelPaginas", i), St(tipo == u'N' ? 171 : tipo == u'T' ? 170 : 168));
  Control(paginas)->setToolTip(St(paginado ? 972 : 973));
  PonerTexto(Num("LabelDimensionesAcabado", i), St(paginado ? 167 : talonario ? 169 : 172));
  PonerTexto(Num("ComboBoxOriginales", i), Parte(i, "Numero Originales"));
  Mostrar(Num("ComboBoxOriginales", i), originales);
}

void TFormPresupuestos::LeerCantidadPapel(int i)
{
  const int hojas = textoae(Parte(i, "Nº Hojas")), lote = textoae(Parte(i, "Lote")),
            aumento = textoae(Parte(i, "Aumento"));
  const double resmas = textoan(Parte(i, "Nº Resmas")), metros = textoan(Parte(i, "Nº Metros"));
  const QString kgs = Parte(i, "Nº Kgs");
  QString texto, ayuda = St(839);
  const bool lote_abierto = hojas != 0 && lote != 0 && hojas % lote != 0;
  if (lote_abierto) {
    texto = Parte(i, "Nº Hojas") + St(791) + St(792) + Parte(i, "Lote") + ")";
    // How many press sheets more would use up the last lot, when that is not out of proportion.
    const double cortes = trabajo.Componente(i).datos.cortes;
    const int faltan = int((lote - hojas % lote) * cortes) + aumento;
    if (cortes < 1 || int(hojas * cortes) / 5 < faltan)
      ayuda = St(837);
    else
      ayuda = St(aumento ? 835 : 836) + enteroat(faltan) + ")";
  } else if (hojas != 0 || metros != 0) {
    if (hojas == 0)
      texto = componer_singular_plural_indicado(St(174), St(174), metros);
    else
      texto = resmas != 0 ? componer_singular_plural(St(804), resmas) : componer_singular_plural(St(173), hojas);
    if (textoan(kgs) != 0)
      texto += " " + (medidas_usa ? componer_singular_plural(St(838), textoan(KgsAInterfaz(kgs)))
                                  : componer_singular_plural("Kg", textoan(kgs)));
  }
  auto* cantidad = Control<QLabel>(Num("LabelResmasKgs", i));
  cantidad->setText(texto);
  cantidad->setToolTip(ayuda);
  QPalette paleta = cantidad->palette();
  paleta.setColor(QPalette::WindowText, lote_abierto ? estilo::atencion() : estilo::texto_secundario());
  cantidad->setPalette(paleta);
}

void TFormPresupuestos::LeerDatosPrensa(int i)
{
  const tdatos_impresion& datos = trabajo.Componente(i).datos;
  PonerTexto(Num("LabelPliegos", i), Parte(i, "Cant. Impr.") + " " + St(803));
  PonerTexto(Num("LabelPasadas", i), enteroat(datos.pasadas) + St(175));
  PonerTexto(Num("LabelPlanchas", i), componer_singular_plural(St(176), textoan(Parte(i, "Planchas"))));
  Mostrar(Num("LabelPlanchas", i), !datos.gran_formato && !datos.reprografia && !datos.digital_pf);
  Mostrar(Num("LabelTiroRetiro", i), datos.tiro_retiro);
  const TCroquis precorte = CroquisPrecorte(datos);
  Control<TVistaCroquis>(Num("ImagePliegoImpresion", i))->Poner(CroquisPliego(datos));
  Control<TVistaCroquis>(Num("ImagePrecorte", i))->Poner(precorte);
  Mostrar(Num("LinkLabelAmpliarPrecorte", i), !precorte.hoja.isEmpty() && !precorte.sin_cortes);
}

// ---- What the price is made of ----

void TFormPresupuestos::LeerOperacionesResumen()
{
  auto* lista = Control<TLista>("ListViewOperaciones");
  lista->PonerTitulo("importe", QuizaOculto("Cost"));
  lista->Empezar();
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    const int primera = indice_parte_relacion_por_nombre(trabajo.Paralela(), "Operacion 1");
    for (int linea = 0; linea < 15; ++linea) {
      const tvalor& v = trabajo.Componente(i).paralelo;
      const QString operacion = v.texto(primera + 7 * linea), importe = v.texto(primera + 7 * linea + 6);
      if (!operacion.isEmpty() && textoan(importe) != 0) lista->Anadir(operacion, {operacion, QuizaOculto(importe)});
    }
  }
  lista->Terminar();
  PonerTexto("LabelCosteOperaciones",
             QuizaOculto(St(11155) + realat_total(trabajo.Suma("Oper. Int.") + trabajo.Suma("Oper. Ext."))));
}

void TFormPresupuestos::LeerMaterialesResumen()
{
  auto* lista = Control<TLista>("ListViewMateriales");
  lista->PonerTitulo("importe", QuizaOculto("Cost"));
  lista->Empezar();
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    const QString de = trabajo.EsConjunto() ? " " + trabajo.Componente(i).nombre : QString();
    const auto anadir = [&](const QString& nombre, const QString& importe) {
      if (textoan(importe) != 0) lista->Anadir(nombre, {nombre, QuizaOculto(importe)});
    };
    anadir(St(177) + de, Parte(i, "Soporte"));
    anadir(St(179) + de, Parte(i, "FB I"));
    anadir(St(180) + de, Parte(i, "PC I"));
    const QString tinta = Parte(i, "Articulo Tinta");
    anadir((tinta.isEmpty() || !NombreValido(tinta) ? St(708) : tinta) + de, Parte(i, "TI I"));
    const int primero = indice_parte_relacion_por_nombre(trabajo.Principal(), "Variable 1");
    for (int articulo = 0; articulo < 7; ++articulo) {
      const tvalor& v = trabajo.Componente(i).principal;
      if (const QString codigo = v.texto(primero + 5 * articulo); !codigo.isEmpty())
        anadir(codigo, v.texto(primero + 5 * articulo + 4));
    }
  }
  lista->Terminar();
  PonerTexto("LabelCosteMateriales", QuizaOculto(St(181) + realat_total(trabajo.Suma("Material"))));
}

void TFormPresupuestos::LeerTotales()
{
  const bool conjunto = trabajo.EsConjunto(), ot = trabajo.EsOT();
  const double beneficio = ot ? trabajo.Suma("Margen") : trabajo.Suma("Margen Ext.") + trabajo.Suma("Margen Int.");
  PonerTexto("EditCosteTotal", conjunto ? realat_total(trabajo.Suma("TOTAL")) : Parte(1, "TOTAL"));
  PonerTexto("EditBeneficio", realat_total(beneficio));
  PonerTexto("EditImporteComision", realat_total(trabajo.Suma("Com. Agente")));
  if (ot) PonerTexto("LabelDesviacion", realat_total(trabajo.Suma("DESV.")));
  const QString antes =
      std::exchange(m_total, conjunto ? realat_total(trabajo.Suma("TOTAL NETO")) : Parte(1, "TOTAL NETO"));
  if (const auto caja = m_antes_escalado.find("EditImporteTotal"); caja != m_antes_escalado.end() && *caja == antes)
    *caja = m_total;  // else going back to it would look typed
  const double ejemplares = textoan(trabajo.Copias());
  m_precio_unitario = !conjunto && !ot  ? Parte(1, "P-U")
                      : ejemplares != 0 ? realat_precio_unitario(textoan(m_total) / ejemplares)
                                        : QString();
  m_margen = Parte(1, "Margen Int. %");
  PonerTexto("ComboBoxPorcentajeMargen", m_margen);
  // What the user has typed stays until it has become the price.
  const QString total = trabajo.TotalEscrito(), unitario = trabajo.PrecioUnitarioEscrito();
  if (total.isEmpty()) m_antes_escalado.remove("EditImporteTotal");
  PonerTexto("EditImporteTotal", total.isEmpty() ? m_total : total);
  PonerTexto("EditCosteUnitario", unitario.isEmpty() ? m_precio_unitario : unitario);
}

// ---- Deviations of a work order ----

namespace
{
struct TPanelDesviaciones {
  double coste = 0, previsto = 0;  // actual and planned
  TDesviacion desviacion;
  TResumenDesviacion resumen{{}, {}, {0, 0}};
  bool ConReal() const { return desviacion.hay && desviacion.con_porcentaje; }
};

// By the names that their job reports bear until the job is saved.
TComponentesConjunto componentes(const TTrabajoAbierto& trabajo)
{
  TComponentesConjunto todos;
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    todos.componente.push_back(trabajo.Componente(i));
    todos.componente.back().nombre = trabajo.NombreGuardado(i);
  }
  return todos;
}

// While the job runs, from its reports as they are; once it is completed, as it was settled.
TPanelDesviaciones leer_desviaciones(const TTrabajoAbierto& trabajo, bool completada)
{
  const auto numero = [&](const char* parte) { return textoan(trabajo.Parte(1, QString::fromUtf8(parte))); };
  TPanelDesviaciones p;
  p.previsto = numero("Coste Total Previsto");
  const double coste = trabajo.Suma("TOTAL");
  if (completada) {
    p.coste = coste;
    p.desviacion = {numero("Desviacion Real"),
                    numero("% Desviacion Real"),
                    numero("% Desviacion Ejemplares"),
                    numero("% Desviacion Efectiva"),
                    !trabajo.Parte(1, "Desviacion Real").isEmpty(),
                    p.previsto > 0};
    p.resumen.merma = trabajo.Parte(1, "% Merma Global");
    p.resumen.efectiva = trabajo.Parte(1, "% Desviacion Efectiva");
    return p;
  }
  const TDesviacionesOT d = CalcularDesviaciones(componentes(trabajo), LeerPartesOT(trabajo.Parte(1, "Nº OT")));
  p.desviacion = d.desviacion;
  p.coste = coste + d.datos.desviacion;
  p.resumen = d.resumen;
  return p;
}
}

void TFormPresupuestos::LeerDesviaciones()
{
  const QString estado = mayusculas(Parte(1, "Estado"));
  const bool visible = trabajo.EsOT() && !OcultarCostes(), lanzada = estado != "A";
  Mostrar("TabSheetDesviaciones", visible);
  if (!visible) return;
  const TFrentePresupuesto frente = FrentePresupuesto(componentes(trabajo));
  const TPanelDesviaciones p = lanzada ? leer_desviaciones(trabajo, estado != "R") : TPanelDesviaciones();
  // What the shop has needed is part of what the order costs: told here, it is not told again against the quote.
  const bool con_real = p.ConReal() && p.desviacion.real != 0, con_presupuesto = lanzada && frente.hay && !con_real;
  auto* lista = Control<TLista>("ListViewDesviaciones");
  lista->Empezar();
  const auto fila = [lista](const QString& concepto, const QString& importe) {
    if (!importe.isEmpty()) lista->Anadir(QString::number(lista->Filas()), {concepto, importe});
  };
  const auto porcentaje = [](double x) { return realat(0, 2, x) + " %"; };
  if (con_presupuesto) {
    fila("Cost of the quote", realat_total(frente.presupuesto));
    fila("WO above the quote", realat_total(frente.desviacion));
    fila("", porcentaje(frente.Porcentaje()));
  }
  if (con_real) {
    fila("Planned cost", realat_total(p.previsto));
    fila("Actual cost", realat_total(p.coste));
    fila("Actual above planned", realat_total(p.desviacion.real));
    fila("", porcentaje(p.desviacion.porcentaje));
  }
  if (lanzada) {
    fila("Effective deviation", p.resumen.efectiva.isEmpty() ? QString() : p.resumen.efectiva + " %");
    fila("Loss", p.resumen.merma.isEmpty() ? QString() : p.resumen.merma + " %");
    fila("Planned copies", Parte(1, "Ejemplares Previstos"));
    if (p.desviacion.ejemplares != 0) fila("Copies above plan", porcentaje(p.desviacion.ejemplares));
  }
  lista->Terminar();
  Habilitar("LabelInformePresupuestoOT", con_presupuesto);
  Habilitar("LabelInformePrevistoReal", lanzada);
  Habilitar("LabelPartesDesviaciones", lanzada);
}

// What the list of work orders shows of a running job. Its completion settles it.
void TFormPresupuestos::EscribirDesviaciones()
{
  if (!trabajo.EsOT() || Parte(1, "Estado") != "R") return;
  // One that was listed by hand has not been launched: this is its plan.
  for (const auto& [parte, previsto] : {std::pair("Coste Total Previsto", realat_limpio(trabajo.Suma("TOTAL"))),
                                        std::pair("Ejemplares Previstos", trabajo.Copias())})
    for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
      if (Parte(i, parte).isEmpty()) trabajo.PonerParte(i, parte, previsto);
  const TResumenDesviacion resumen = leer_desviaciones(trabajo, false).resumen;
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) resumen.Escribir(trabajo.Componente(i).principal);
}

// Reports may have been added or corrected there.
void TFormPresupuestos::LabelPartesClick()
{
  AbrirMonitorProduccion(Parte(1, "Nº OT"));
  LeerDesviaciones();
}

void TFormPresupuestos::LabelOperacionesDesviacionesClick()
{
  const TComponentesConjunto todos = componentes(trabajo);
  const QString ot = Parte(1, "Nº OT");
  MostrarDatosReales(ot, todos, CalcularDatosReales(todos, LeerPartesOT(ot)));
}

// It compares stored jobs: beside a changed one it would tell of another.
void TFormPresupuestos::LabelInformeDesviacionClick()
{
  if (SinGuardar())
    return h_mensaje_key(
        "The report compares the work order as it is stored. Please store your changes with \"OK\" first.");
  MostrarInformeDesviacion(Parte(1, "Nº OT"));
}
