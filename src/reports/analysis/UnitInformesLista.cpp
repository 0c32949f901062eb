#include "reports/analysis/UnitInformesLista.h"

#include "admin/listas.h"
#include "common/Txt.h"
#include "reports/reports.h"
#include "tables/dialogos.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/servicios.h"
#include "ui/ventana_sesion.h"

using namespace ui;

namespace
{
constexpr int TRAMOS = 5;
constexpr int MUCHOS_INFORMES = 15;  // from here on their number stands above them

// The figures below the chart, which may become few rows where there is little room.
class TCifras : public TLista
{
public:
  QSize sizeHint() const override { return {TLista::sizeHint().width(), estilo::paso(36)}; }
};
}

// ---- The chart ----

TVistaGrafico::TVistaGrafico()
{
  setObjectName("ImageGrafico");
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
  setMinimumHeight(estilo::paso(40));
}

void TVistaGrafico::Poner(const TResultadoInforme& resultado)
{
  m_resultado = resultado;
  update();
}

TAspectoGrafico TVistaGrafico::Aspecto() const
{
  const QFont letra = font();
  return {.colores = colores,
          .fondo = palette().color(QPalette::Base),
          .texto = palette().color(QPalette::Text),
          .letra = {.nombre = QFontInfo(letra).family(),
                    .puntos = letra.pointSizeF(),
                    .color = palette().color(QPalette::Text)},
          .punto = 25.4 / logicalDpiX() / devicePixelRatioF()};
}

void TVistaGrafico::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  pintor.fillRect(rect(), palette().color(QPalette::Base));
  const double por_mm = logicalDpiX() / 25.4;
  TLienzo lienzo(pintor, por_mm);
  PintarGrafico(lienzo, QRectF(0, 0, width() / por_mm, height() / por_mm).adjusted(2, 2, -2, -1), m_resultado,
                Aspecto(), opciones);
}

// ---- The window ----

TFormInformesLista::TFormInformesLista(bool de_informe)
    : TVentana("FormInformesLista", St(313)),
      ListView(new TCifras),
      m_de_informe(de_informe),
      m_arbol(new QTreeWidget),
      m_grafico(new TVistaGrafico)
{
  maximizada = !de_informe;
  if (de_informe) resize(1120, 640);
  PrepararArbol();
  Fila ambito{Estirar(Parrafo("LabelExplicacionRadio", {})),
              Hueco(3),
              Radio("RadioButtonTodos", St(317)),
              Hueco(2),
              Radio("RadioButtonSeleccionados", St(318)),
              Enlace("ImageInfo", {}, "informacion", [] { h_mensaje_key(St(1090)); })};
  Columna izquierda{Etiqueta("Label7", "Reports Available:"), Estirar(m_arbol)};
  Columna derecha{Fila{Estirar(Titulo("LabelTituloInforme", {})), Hueco(3), Opciones()}, Estirar(m_grafico, 5),
                  Parrafo("LabelExplicacionInforme", {}), Estirar(ListView, 4), Etiqueta("LabelTotales")};
  Componer(Columna{ambito, Estirar(Fila{izquierda, Hueco(2), Estirar(derecha)}),
                   Parrafo("LabelColumnasAdicionales", St(998))},
           {Boton("ButtonImprimir", "Print ...", "imprimir", [this] { ButtonImprimirClick(); }),
            Boton("ButtonExportar", "Export data...", "exportar",
                  [this] {
                    bool ok;
                    servicios_ventanas.exportar(*ListView, m_analisis.nombre, opcion_listado::INFORME, ok);
                  }),
            Boton("ButtonDistribucion", "View distribution of variables", [this] { ButtonDistribucionClick(); }),
            Relleno(), Boton("ButtonCerrar", "Close", [this] { reject(); })});
  // A long title gives way to the choices beside it.
  Control("LabelTituloInforme")->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  Control("ImageInfo")->setToolTip(St(1090));
  Control("Label7")->setToolTip(St(314));
  Control("RadioButtonTodos")->setToolTip("Lets you include all items shown");
  Control("RadioButtonSeleccionados")->setToolTip("Lets you include only selected items on the list");
  Control("ButtonExportar")->setToolTip("Export report data for use with other applications");
  Control("ButtonDistribucion")->setToolTip("See results from distribution of values");
  estilo::PonerLetra(Control("LabelTotales"), estilo::letra::destacada);
  Control<QLabel>("LabelTotales")->setWordWrap(true);

  MostrarSi("LabelColumnasAdicionales", [this] { return m_faltan_columnas; });
  ConectarOpciones();
}

// What is worked out anew, and what is only painted.
void TFormInformesLista::ConectarOpciones()
{
  Marcar("RadioButtonVerdes");
  for (const char* control :
       {"RadioButtonTodos", "RadioButtonSeleccionados", "CheckBoxIncrementos", "CheckBoxIncrementosAnuales"})
    AlCambiar(control, [this] { Generar(); });
  AlCambiar("ComboBoxPeriodo", [this] {
    ElCombo("ComboBoxMediasMoviles")->setCurrentIndex(-1);  // other periods, another average
    Generar();
  });
  for (int i = 1; i <= TRAMOS; ++i)
    AlCambiar(Num("RadioButtonTramos", i), [this, i] { Generar(m_tramos.value(i - 1)); });
  for (const char* control :
       {"RadioButtonAzules", "RadioButtonVerdes", "RadioButtonVariado", "CheckBoxBaseCero", "ComboBoxMediasMoviles"})
    AlCambiar(control, [this] { Repintar(); });
  AlCambiar("CheckBoxMediasMoviles", [this] {
    PonerMediasMoviles();
    Repintar();
  });
}

void TFormInformesLista::PrepararArbol()
{
  m_arbol->setObjectName("TreeView");
  m_arbol->setHeaderHidden(true);
  m_arbol->setRootIsDecorated(false);
  m_arbol->setIndentation(estilo::paso(3));
  m_arbol->setUniformRowHeights(true);
  m_arbol->setToolTip("Select the report to show");
  m_arbol->setFixedWidth(estilo::ancho_letras(38));
  connect(m_arbol, &QTreeWidget::currentItemChanged, this, [this](QTreeWidgetItem* nodo, QTreeWidgetItem* antes) {
    if (m_preparando || !nodo) return;
    if (nodo->parent()) return Generar();
    // Headings are no reports: the keys pass over them, the mouse leaves the report as it is.
    const bool bajando = antes && m_arbol->visualItemRect(antes).top() < m_arbol->visualItemRect(nodo).top();
    QTreeWidgetItem* otro = QApplication::mouseButtons() ? antes
                            : bajando                    ? m_arbol->itemBelow(nodo)
                                                         : m_arbol->itemAbove(nodo);
    m_arbol->setCurrentItem(otro ? otro : antes, 0, QItemSelectionModel::ClearAndSelect);
  });
  connect(m_arbol, &QTreeWidget::itemSelectionChanged, this, [this] {
    QTreeWidgetItem* nodo = m_arbol->currentItem();
    if (nodo && nodo->parent() && m_arbol->selectedItems().isEmpty()) nodo->setSelected(true);
  });
}

QWidget* TFormInformesLista::Opciones()
{
  Fila tramos{Etiqueta("", "Sections of")};
  for (int i = 1; i <= TRAMOS; ++i) tramos.Anadir(Radio(Num("RadioButtonTramos", i), {}));
  return Panel(
      "PanelOpciones",
      Fila{Panel("GroupBoxColores", Fila{Radio("RadioButtonAzules", "Blue"), Radio("RadioButtonVerdes", "Green"),
                                         Radio("RadioButtonVariado", "Varied")}),
           Panel("GroupBoxTramos", tramos),
           Panel("GroupBoxPeriodo",
                 Fila{Etiqueta("", "Period:"),
                      ComboLista("ComboBoxPeriodo", {St(386), St(385), St(384), St(383), St(382), St(381)}, 11),
                      Hueco(), Check("CheckBoxBaseCero", "Zero Base"), Check("CheckBoxMediasMoviles", St(454)),
                      ComboLista("ComboBoxMediasMoviles", {}, 4), Check("CheckBoxIncrementos", "Increments"),
                      Check("CheckBoxIncrementosAnuales", "Annual")})});
}

// ---- Opening ----

void TFormInformesLista::Abrir(const TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura)
{
  const QList<int> elegidas = lista.Seleccionadas();
  m_filas = TFilasAnalisis(lista.Columnas(), lista.Textos(), elegidas);
  m_analisis = analisis.Visible(lista.Columnas());
  m_alcance = apertura.alcance;
  m_faltan_columnas = !analisis.adicionales.isEmpty() && m_analisis.adicionales.isEmpty();
  const QString abierto =
      QStringList{analisis.nombre, apertura.alcance, QString::number(lista.Filas()), QString::number(elegidas.size())}
          .join(u'\n');
  if (m_abierto.section(u'\n', 0, 0) != analisis.nombre) m_ultimo = {};
  if (std::exchange(m_abierto, abierto) != abierto) ElCombo("ComboBoxPeriodo")->setCurrentIndex(-1);

  m_preparando = true;
  PonerAmbito(int(elegidas.size()));
  RellenarArbol();
  ElegirPrimero(apertura);
  m_preparando = false;
  setWindowTitle(St(313) + " - " + m_analisis.nombre);
  Generar();
  MostrarModal();
  m_filas = {};
}

void TFormInformesLista::PonerAmbito(int elegidas)
{
  const bool algunas = elegidas >= 1 && elegidas != m_filas.Numero();
  Marcar(algunas && elegidas > 1 ? "RadioButtonSeleccionados" : "RadioButtonTodos");
  Habilitar("RadioButtonSeleccionados", algunas);
  const auto rotular = [this](const char* radio, int texto, int cuantos) {
    Control<QAbstractButton>(radio)->setText(St(texto) + QStringLiteral(" (%1)").arg(cuantos));
  };
  rotular("RadioButtonTodos", m_analisis.femenino ? 316 : 317, m_filas.Numero());
  rotular("RadioButtonSeleccionados", m_analisis.femenino ? 318 : 319, elegidas);
  Mostrar("ImageInfo", elegidas <= 1 && m_filas.Numero() > 5);
}

void TFormInformesLista::RellenarArbol()
{
  m_arbol->clear();
  m_informes.clear();
  QList<QTreeWidgetItem*> grupos;
  for (const TGrupoInformes& grupo : InformesDisponibles(m_analisis, m_filas.Columnas())) {
    auto* titulo = new QTreeWidgetItem({grupo.titulo});
    titulo->setFlags(Qt::ItemIsEnabled);
    titulo->setFont(0, estilo::fuente(estilo::letra::destacada));
    for (const TInforme& informe : grupo.informes) {
      const QString rotulo = m_analisis.Titulo(informe, m_filas.Columnas());
      auto* nodo = new QTreeWidgetItem(titulo, {rotulo});
      nodo->setToolTip(0, rotulo);
      nodo->setData(0, Qt::UserRole, int(m_informes.size()));
      m_informes << informe;
    }
    grupos << titulo;
  }
  m_arbol->addTopLevelItems(grupos);
  m_arbol->expandAll();
  PonerTexto("Label7", m_informes.size() > MUCHOS_INFORMES
                           ? QStringLiteral("Reports Available:  (%1)").arg(m_informes.size())
                           : QStringLiteral("Reports Available:"));
}

bool TFormInformesLista::Elegir(const TInforme& informe)
{
  const qsizetype numero = m_informes.indexOf(informe);
  for (QTreeWidgetItemIterator nodo(m_arbol, QTreeWidgetItemIterator::NoChildren); numero >= 0 && *nodo; ++nodo)
    if ((*nodo)->data(0, Qt::UserRole).toInt() == numero) {
      m_arbol->setCurrentItem(*nodo);
      m_arbol->scrollToItem((*nodo)->parent(), QAbstractItemView::PositionAtTop);
      m_arbol->scrollToItem(*nodo);
      return true;
    }
  return false;
}

void TFormInformesLista::ElegirPrimero(const TAperturaAnalisis& apertura)
{
  if (m_informes.isEmpty()) return;
  switch (apertura.cual) {
    case TAperturaAnalisis::INFORME:
      if (Elegir(apertura.informe)) return;
      break;
    case TAperturaAnalisis::EL_DE_ANTES:
      if (Elegir(m_ultimo)) return;
      break;
    case TAperturaAnalisis::CUALQUIERA:
      Elegir(m_informes.at(QRandomGenerator::global()->bounded(m_informes.size())));
      return;
    case TAperturaAnalisis::PRIMERO:
      break;
  }
  Elegir(m_informes.first());
}

void TFormInformesLista::FormShow()
{
  if (m_filas.Elegidas().size() <= 1 && m_filas.Numero() > 5 && !sugerencia_mostrada &&
      textoae(TiempoAcumuladoSesionesEfectivo()) > 20)
    MostrarSugerencia(St(1090), true);
  m_arbol->setFocus();
}

// ---- The report ----

const TInforme* TFormInformesLista::Elegido() const
{
  const QTreeWidgetItem* nodo = m_arbol->currentItem();
  return nodo && nodo->parent() ? &m_informes.at(nodo->data(0, Qt::UserRole).toInt()) : nullptr;
}

bool TFormInformesLista::PuedenSerAnuales() const
{
  const size_t periodos = m_resultado.puntos.size();
  return m_resultado.grafico == TResultadoInforme::EVOLUCION && Marcado("CheckBoxIncrementos") &&
         ((m_resultado.periodo == TPeriodo::SEMESTRE && periodos > 2) ||
          (m_resultado.periodo == TPeriodo::TRIMESTRE && periodos > 4) ||
          (m_resultado.periodo == TPeriodo::MES && periodos > 12));
}

void TFormInformesLista::Generar(double tramo)
{
  const TInforme* informe = Elegido();
  if (!informe) {  // nothing to report on: not even what another list has left
    m_ultimo = {};
    m_resultado = {};
    m_resultado.aviso = "None of the columns shown can be reported on.";
    PonerOpciones();
    return PonerResultado();
  }
  if (!(m_ultimo == *informe)) AnadirASecuencia(m_analisis.Titulo(*informe, m_filas.Columnas()));
  m_ultimo = *informe;
  const int periodo = ElCombo("ComboBoxPeriodo")->currentIndex();
  TOpcionesInforme opciones{.solo_elegidas = Marcado("RadioButtonSeleccionados"),
                            .incrementos = Marcado("CheckBoxIncrementos"),
                            .anuales = Marcado("CheckBoxIncrementosAnuales"),
                            .tramo = tramo};
  if (periodo >= 0) opciones.periodo = TPeriodo(periodo);
  m_resultado = HacerInforme(*informe, m_filas, m_analisis, opciones);
  if (opciones.anuales && !PuedenSerAnuales()) {
    Marcar("CheckBoxIncrementosAnuales", opciones.anuales = false);
    m_resultado = HacerInforme(*informe, m_filas, m_analisis, opciones);
  }
  PonerOpciones();
  PonerResultado();
}

void TFormInformesLista::PonerResultado()
{
  const TInforme& informe = m_ultimo;
  PonerTexto("LabelTituloInforme", m_resultado.titulo);
  Control("LabelTituloInforme")->setToolTip(m_resultado.titulo);
  PonerTexto("LabelExplicacionInforme", m_resultado.explicacion);
  PonerTexto("LabelTotales", m_resultado.totales);
  const bool elegir_antes = m_analisis.elegir_antes.contains(informe.valor) &&
                            (informe.grupo.isEmpty() || informe.grupo != m_analisis.elegir_salvo);
  PonerTexto("LabelExplicacionRadio",
             St(415) + (elegir_antes
                            ? St(416) + St(m_analisis.femenino ? 408 : 409) + minusculas(m_analisis.nombre) + St(417)
                            : St(418) + minusculas(m_analisis.nombre) + St(419) + St(m_analisis.femenino ? 420 : 421)));

  ListView->PonerColumnas(m_resultado.columnas);
  ListView->Empezar();
  for (int i = 0; i < m_resultado.filas.size(); ++i) ListView->Anadir(QString::number(i), m_resultado.filas.at(i), i);
  ListView->Terminar();
  // Periods and sections go by their own order, not by their letters.
  if (informe.tipo >= TInforme::EVOLUCION_SUMA)
    ListView->PonerCriterios(m_resultado.columnas.first().id,
                             {[this](int fila) { return double(ListView->Estado(fila)); }});

  m_grafico->setVisible(m_resultado.grafico != TResultadoInforme::NINGUNO || !m_resultado.aviso.isEmpty());
  Repintar();
  Habilitar("ButtonExportar", ListView->Filas() > 0);
  Habilitar("ButtonImprimir", ListView->Filas() > 0);
  Mostrar("ButtonDistribucion", !m_de_informe && ListView->Filas() > 1 && informe.tipo != TInforme::SUMAS_PROMEDIOS &&
                                    informe.tipo != TInforme::DISTRIBUCION);
}

// ---- What can be chosen beside the chart ----

void TFormInformesLista::PonerOpciones()
{
  const bool evolucion = m_resultado.grafico == TResultadoInforme::EVOLUCION;
  const bool de_fechas = m_ultimo.tipo >= TInforme::EVOLUCION_SUMA && m_ultimo.tipo <= TInforme::EVOLUCION_NUMERO;
  Mostrar("GroupBoxColores", m_resultado.grafico == TResultadoInforme::ANILLO);
  Mostrar("GroupBoxTramos", m_resultado.grafico == TResultadoInforme::DISTRIBUCION);
  Mostrar("GroupBoxPeriodo", de_fechas);
  if (!m_resultado.tramos.isEmpty()) {
    m_tramos = m_resultado.tramos;
    for (int i = 0; i < TRAMOS; ++i)
      Control<QAbstractButton>(Num("RadioButtonTramos", i + 1))->setText(realat(0, 2, m_tramos.at(i)));
    if (const auto elegido = m_tramos.indexOf(m_resultado.tramo); elegido >= 0)
      Marcar(Num("RadioButtonTramos", int(elegido) + 1));
  }
  if (!de_fechas) return;

  ElCombo("ComboBoxPeriodo")->setCurrentIndex(int(m_resultado.periodo));
  const auto permitir = [this](const char* casilla, bool si) {
    Habilitar(casilla, si);
    if (!si) Marcar(casilla, false);
  };
  permitir("CheckBoxBaseCero", evolucion && PuedeBaseCero(m_resultado));
  permitir("CheckBoxMediasMoviles", evolucion && m_resultado.puntos.size() > 3);
  permitir("CheckBoxIncrementos", evolucion);
  Mostrar("CheckBoxIncrementosAnuales", PuedenSerAnuales());
  PonerMediasMoviles();
}

void TFormInformesLista::PonerMediasMoviles()
{
  const bool puestas = Marcado("CheckBoxMediasMoviles");
  TCombo* combo = ElCombo("ComboBoxMediasMoviles");
  Control<QAbstractButton>("CheckBoxMediasMoviles")->setText(St(puestas ? 453 : 454));
  Mostrar("ComboBoxMediasMoviles", puestas);
  const int antes = puestas ? textoae(combo->Texto()) : 0;
  const QList<int> medias = MediasMoviles(m_resultado.puntos.size());
  QStringList textos;
  for (const int n : medias) textos << QString::number(n);
  combo->clear();
  combo->addItems(textos);
  const int media = antes == 0 ? MediaMovilPropuesta(m_resultado.puntos.size())
                               : std::min(antes, medias.isEmpty() ? 0 : medias.last());
  combo->setCurrentIndex(int(medias.indexOf(media)));
}

void TFormInformesLista::Repintar()
{
  m_grafico->colores = Marcado("RadioButtonAzules")    ? TAspectoGrafico::AZULES
                       : Marcado("RadioButtonVariado") ? TAspectoGrafico::VARIADO
                                                       : TAspectoGrafico::VERDES;
  m_grafico->opciones = {Marcado("CheckBoxBaseCero"),
                         Marcado("CheckBoxMediasMoviles") ? textoae(Texto("ComboBoxMediasMoviles")) : 0};
  m_grafico->Poner(m_resultado);
}

// ---- Paper, and a report on the report ----

QString TFormInformesLista::Alcance() const
{
  const auto* elegidos = Control<QAbstractButton>("RadioButtonSeleccionados");
  QStringList partes{m_alcance, elegidos->isChecked() ? elegidos->text().remove(u'&') : QString()};
  partes.removeAll(QString());
  return partes.join(" - ");
}

void TFormInformesLista::ButtonImprimirClick()
{
  TListado listado;
  listado.nombre = m_analisis.nombre;
  listado.subtitulo = m_resultado.titulo;
  const QString alcance = Alcance();
  listado.explicacion = m_resultado.explicacion;
  if (!alcance.isEmpty()) listado.explicacion += " It covers: " + alcance + '.';  // the totals may stand pages later
  QStringList totales{m_resultado.totales, alcance};
  totales.removeAll(QString());
  listado.totales = totales.join("  |  ");
  listado.opciones = opcion_listado::INFORME | opcion_listado::EXPLICACION;
  if (m_analisis.femenino) listado.opciones |= opcion_listado::FEMENINO;
  if (m_resultado.grafico != TResultadoInforme::NINGUNO) {
    listado.opciones |= opcion_listado::GRAFICO;
    listado.grafico = [resultado = m_resultado, colores = m_grafico->colores, opciones = m_grafico->opciones](
                          TLienzo& lienzo, const QRectF& lugar) {
      PintarGrafico(lienzo, lugar, resultado, {.colores = colores, .letra = {.puntos = 8}}, opciones);
    };
  }
  bool ok;
  servicios_ventanas.listar(*ListView, listado, ok);
}

void TFormInformesLista::ButtonDistribucionClick()
{
  TAnalisis valores{
      .nombre = St(719) + Texto("LabelTituloInforme"), .agrupar = {}, .fechas = {}, .sumar = {}, .promediar = {}};
  for (const TColumna& columna : ListView->Columnas().mid(1)) valores.sumar << columna.id;
  valores.de_informe = true;
  TFormInformesLista(true).Abrir(*ListView, valores, {.alcance = Alcance()});
}

void AnalizarLista(const TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura)
{
  static TFormInformesLista* ventana = nullptr;
  sugerencia_mostrada = false;
  if (!analisis.adicionales.isEmpty() && analisis.Visible(lista.Columnas()).adicionales.isEmpty() &&
      textoae(TiempoAcumuladoSesionesEfectivo()) > 10)
    MostrarSugerencia(St(998), true);
  VentanaSesion(ventana).Abrir(lista, analisis, apertura);
}
