/*
 * Shows a flat list on top of a tree view, with rows, texts and sort order kept in the model and
 * selection, column widths and typed search handled here. Columns come first, since they set up
 * the widths that rows are measured against; rows then go in between Empezar and Terminar, which
 * measures them in one go. Changes in titles, texts or window width end in AjustarAnchos, which
 * shares out the space. Two flags guard against the list's own doings: m_ajustando marks resizes
 * that are not the user's, and m_callada holds back selection signals while rows are moved or
 * removed.
 */
#include "ui/lista.h"

#include "common/Txt.h"
#include "ui/celda_lista.h"
#include "ui/estilo.h"
#include "ui/modelo_lista.h"

static constexpr double menor_parte = 0.7;  // of its width, that a column may be pressed to

TLista::TLista(const QString& nombre, QWidget* padre) : QTreeView(padre), m_modelo(new TModeloLista(this))
{
  setObjectName(nombre);
  setModel(m_modelo);
  setItemDelegate(new TCeldaLista(*m_modelo, this));
  setRootIsDecorated(false);
  setItemsExpandable(false);
  setExpandsOnDoubleClick(false);
  // With one height for all rows the view need not ask for the height of each.
  setUniformRowHeights(true);
  setAllColumnsShowFocus(true);
  setEditTriggers(NoEditTriggers);
  setVerticalScrollMode(ScrollPerPixel);
  setHorizontalScrollMode(ScrollPerPixel);
  setTextElideMode(Qt::ElideRight);
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
  PonerSeleccion(VARIAS);
  QHeaderView* cabecera = header();
  cabecera->setStretchLastSection(false);
  cabecera->setSectionsClickable(true);
  cabecera->setSectionsMovable(false);
  cabecera->setMinimumSectionSize(24);
  cabecera->setHighlightSections(false);
  // Titles show nothing of what is selected; with the list's own selection each would look through all of it.
  cabecera->setSelectionModel(new QItemSelectionModel(m_modelo, cabecera));
  connect(cabecera, &QHeaderView::sectionClicked, this, &TLista::ClicCabecera);
  connect(cabecera, &QHeaderView::sectionResized, this, [this](int columna, int, int ancho) {
    // Width 0 means that the column was hidden, which is no choice of width either.
    if (m_ajustando || columna >= m_anchos.size() || ancho == 0) return;
    for (int i = 0; i < m_anchos.size(); i++)  // from now on the user's widths are the measure
      if (!isColumnHidden(i)) m_anchos[i] = {double(header()->sectionSize(i)), 0, INT_MAX};
  });
  connect(this, &QAbstractItemView::doubleClicked, this, [this] { Q_EMIT Abierta(); });
}

void TLista::PonerColumnas(const QList<TColumna>& columnas)
{
  // The remembered numbers belong to the old columns and could point at the wrong one, or past the
  // end.
  m_halladas = {};
  m_modelo->PonerColumnas(columnas);
  header()->setSortIndicatorShown(false);
  // Widths are given for letters six pixels wide.
  const double escala = estilo::ancho_letras(10) / 60.0;
  m_anchos.clear();
  // Only the share is set; what the column needs starts at 0 and grows as titles and texts are
  // measured.
  for (const TColumna& c : columnas) m_anchos << TAncho{c.ancho * escala};
  MedirTitulos();
  m_ajustando = true;  // coming back, a column is no width that the user has chosen
  // A width of 0 hides a column just as oculta does.
  for (int i = 0; i < columnas.size(); i++) setColumnHidden(i, columnas.at(i).oculta || columnas.at(i).ancho == 0);
  m_ajustando = false;
  AjustarAnchos();
}

const QList<TColumna>& TLista::Columnas() const
{
  return m_modelo->columnas;
}

int LugarColumna(const QList<TColumna>& columnas, const QString& id)
{
  const auto columna = std::ranges::find(columnas, id, &TColumna::id);
  return columna == columnas.end() ? -1 : int(columna - columnas.begin());
}

int TLista::Columna(const QString& id) const
{
  // Comparisons ask for the same few texts again and again.
  for (const auto& [texto, columna] : m_halladas)
    if (!id.isEmpty() && texto.constData() == id.constData() && texto.size() == id.size()) return columna;
  // The quick look above compares addresses, not letters, so an equal text in another buffer ends
  // up here, as does an empty id.
  const int lugar = LugarColumna(m_modelo->columnas, id);
  if (lugar >= 0) {
    // The older of the two entries drops out. The copy of id shares its buffer and keeps it alive,
    // so its address cannot come to stand for another text while it is remembered.
    std::swap(m_halladas[0], m_halladas[1]);
    m_halladas[0] = {id, lugar};
  }
  return lugar;
}

void TLista::Ocultar(const QString& columna, bool si)
{
  const int c = Columna(columna);
  if (c < 0) return;
  m_modelo->columnas[c].oculta = si;
  m_ajustando = true;
  setColumnHidden(c, si);
  m_ajustando = false;
  AjustarAnchos();
}

void TLista::PonerTitulo(const QString& columna, const QString& titulo)
{
  const int c = Columna(columna);
  if (c < 0) return;
  m_modelo->columnas[c].titulo = titulo;
  MedirTitulos();
  AjustarAnchos();
  Q_EMIT m_modelo->headerDataChanged(Qt::Horizontal, c, c);
}

void TLista::PonerSeleccion(TSeleccion modo)
{
  setSelectionMode(modo == NINGUNA ? NoSelection : modo == UNA ? SingleSelection : ExtendedSelection);
  setSelectionBehavior(SelectRows);
}

void TLista::PonerMarcas(bool si)
{
  m_modelo->con_marcas = si;
  // The flag is set directly in the model, so the repaint has to be asked for here.
  viewport()->update();
}

// --- Filling

void TLista::Empezar(bool vaciar)
{
  // When the list is emptied, the widths needed by the old texts are forgotten and the titles
  // measured afresh. When it is not, the old rows remain and so does what they need. Widths set by
  // the user, marked by INT_MAX, are kept in both cases.
  m_modelo->Empezar(vaciar);
  if (!vaciar) return;
  for (TAncho& a : m_anchos)
    if (a.letras != INT_MAX) a.minimo = a.letras = 0;
  MedirTitulos();
}
void TLista::Terminar()
{
  m_modelo->Terminar();
  // Rows added since Empezar have not been measured one by one; a single pass over all of them
  // does it now.
  MedirTextos(0, Filas());
  AjustarAnchos();
}

void TLista::Vaciar()
{
  Empezar();
  Terminar();
}

int TLista::Anadir(const QString& id, const QStringList& textos, int estado)
{
  return Insertar(Filas(), id, textos, estado);
}

int TLista::Insertar(int fila, const QString& id, const QStringList& textos, int estado)
{
  // A place out of range becomes the nearest end: -5 inserts at the top, and 99 in a list of 10
  // rows at the bottom.
  const int nueva = m_modelo->Insertar(std::clamp(fila, 0, Filas()), id, textos, estado);
  // During filling this is left to Terminar. Otherwise only the new row is measured, and the
  // columns are shared out again only if one of them needs more.
  if (!m_modelo->Rellenando() && MedirTextos(nueva, nueva + 1)) AjustarAnchos();
  return nueva;
}

void TLista::Cambiar(int fila, const QStringList& textos)
{
  if (fila < 0 || fila >= Filas()) return;
  m_modelo->Poner(fila, textos);
  if (!m_modelo->Rellenando() && MedirTextos(fila, fila + 1)) AjustarAnchos();
}

void TLista::PonerTexto(int fila, const QString& columna, const QString& texto)
{
  const int c = Columna(columna);
  if (c >= 0 && fila >= 0 && fila < Filas()) m_modelo->Poner(fila, c, texto);
}

void TLista::PonerEstado(int fila, int estado)
{
  if (fila >= 0 && fila < Filas()) m_modelo->PonerEstado(fila, estado);
}

void TLista::Borrar(int fila)
{
  if (fila >= 0 && fila < Filas()) m_modelo->Borrar({fila});
}

void TLista::Borrar(const QStringList& ids)
{
  // A set keeps this to one pass over the rows, however many ids are given.
  const QSet<QString> fuera(ids.begin(), ids.end());
  QList<int> filas;
  for (int i = 0; i < Filas(); i++)
    if (fuera.contains(m_modelo->Id(i))) filas << i;
  if (filas.isEmpty()) return;
  // The rows that stay keep their selection and their place on screen.
  const QStringList seleccionadas = IdsSeleccionadas();
  const int altura = verticalScrollBar()->value();
  // Removing, clearing and selecting again would each report a change; the listeners get one
  // signal at the end instead.
  m_callada = true;
  m_modelo->Borrar(filas);
  clearSelection();
  for (const QString& id : seleccionadas)
    if (!fuera.contains(id)) {
      const int fila = Fila(id);
      if (fila >= 0)
        selectionModel()->select(m_modelo->index(fila, 0), QItemSelectionModel::Select | QItemSelectionModel::Rows);
    }
  m_callada = false;
  // The row that moved up into the first gap becomes the current one, or the last row if there is
  // none. With rows 3 and 5 of 6 removed it is row 3; with only row 5 removed it is row 4.
  // NoUpdate leaves the restored selection alone.
  if (Filas())
    selectionModel()->setCurrentIndex(m_modelo->index(std::min(filas.first(), Filas() - 1), 0),
                                      QItemSelectionModel::NoUpdate);
  // This comes last because a new current row can make the view scroll to it.
  verticalScrollBar()->setValue(altura);
  Q_EMIT SeleccionCambiada();
}

void TLista::BorrarSeleccionadas()
{
  Borrar(IdsSeleccionadas());
}

int TLista::Filas() const
{
  return m_modelo->Filas();
}
QList<QStringList> TLista::Textos() const
{
  QList<QStringList> textos;
  textos.reserve(Filas());
  for (int i = 0; i < Filas(); i++) textos << m_modelo->Textos(i);
  return textos;
}
QString TLista::Id(int fila) const
{
  return m_modelo->Id(fila);
}
int TLista::Estado(int fila) const
{
  return m_modelo->Estado(fila);
}
QString TLista::Texto(int fila, const QString& columna) const
{
  return Texto(fila, Columna(columna));
}
QString TLista::Texto(int fila, int columna) const
{
  return m_modelo->Texto(fila, columna);
}
int TLista::Fila(const QString& id) const
{
  return m_modelo->FilaDe(id);
}

// --- Selection

QList<int> TLista::Seleccionadas() const
{
  // Ranges stand in the order in which they were selected and may repeat a row, so they are first
  // written out as row numbers and put in order only where needed.
  QList<int> filas;
  for (const QItemSelectionRange& tramo : selectionModel()->selection()) {
    const qsizetype desde = filas.size();
    filas.resize(desde + tramo.height());
    std::iota(filas.begin() + desde, filas.end(), tramo.top());
  }
  // Finds the first number that is not smaller than the next. Ranges 5 to 7 and 2 to 3 give 5, 6,
  // 7, 2, 3: it stops at 7, and the list is sorted and freed of repeats.
  const auto desordenada = std::adjacent_find(filas.cbegin(), filas.cend(), std::greater_equal<>());
  if (desordenada == filas.cend()) return filas;  // as nearly always: one range, or the user went downwards
  std::sort(filas.begin(), filas.end());
  filas.erase(std::unique(filas.begin(), filas.end()), filas.end());
  return filas;
}

int TLista::Seleccionada() const
{
  // The first range need not be the topmost, so the smallest top is sought, without writing out
  // the rows.
  int primera = -1;
  for (const QItemSelectionRange& tramo : selectionModel()->selection())
    if (primera < 0 || tramo.top() < primera) primera = tramo.top();
  return primera;
}

QString TLista::IdSeleccionada() const
{
  return Id(Seleccionada());
}

QStringList TLista::IdsSeleccionadas() const
{
  QStringList ids;
  for (const int fila : Seleccionadas()) ids << Id(fila);
  return ids;
}

int TLista::NumeroSeleccionadas() const
{
  const QItemSelection tramos = selectionModel()->selection();
  // The height of a single range is the answer. Several may overlap, so they are counted through
  // Seleccionadas, which drops repeats.
  return tramos.size() == 1 ? tramos.first().height() : int(Seleccionadas().size());
}

void TLista::Seleccionar(int fila, bool anadir)
{
  // A row that does not exist clears the selection, unless it was to be added to it.
  if (fila < 0 || fila >= Filas()) {
    if (!anadir) clearSelection();
    return;
  }
  const QModelIndex indice = m_modelo->index(fila, 0);
  // The current row is set without touching the selection, which the next call then changes for
  // the whole row.
  selectionModel()->setCurrentIndex(indice, QItemSelectionModel::NoUpdate);
  selectionModel()->select(
      indice, (anadir ? QItemSelectionModel::Select : QItemSelectionModel::ClearAndSelect) | QItemSelectionModel::Rows);
  scrollTo(indice);
}

bool TLista::SeleccionarId(const QString& id)
{
  const int fila = Fila(id);
  if (fila >= 0) Seleccionar(fila);
  return fila >= 0;
}

void TLista::SeleccionarTodas()
{
  selectAll();
}

// All rows are one range: the view would look at each of them.
void TLista::selectAll()
{
  if (selectionMode() != ExtendedSelection || Filas() == 0) return QTreeView::selectAll();
  const QModelIndex ultima = m_modelo->index(Filas() - 1, int(m_modelo->columnas.size()) - 1);
  selectionModel()->select(QItemSelection(m_modelo->index(0, 0), ultima), QItemSelectionModel::ClearAndSelect);
}

bool TLista::Marcada(int fila) const
{
  return m_modelo->Marcada(fila);
}

void TLista::Marcar(int fila, bool si)
{
  if (fila >= 0 && fila < Filas()) m_modelo->Marcar(fila, si);
}

int TLista::NumeroMarcadas() const
{
  int marcadas = 0;
  for (int i = 0; i < Filas(); i++) marcadas += Marcada(i);
  return marcadas;
}

void TLista::selectionChanged(const QItemSelection& si, const QItemSelection& no)
{
  QTreeView::selectionChanged(si, no);
  if (!m_callada) Q_EMIT SeleccionCambiada();
}

// --- Sorting

void TLista::ClicCabecera(int columna)
{
  // Passing no direction leaves the choice between turning round and starting anew to Ordenar.
  if (m_ordenable && columna < m_modelo->columnas.size()) Ordenar(m_modelo->columnas.at(columna).id);
}

void TLista::Ordenar(const QString& columna, int sentido)
{
  const int c = Columna(columna);
  if (sentido == 0 && c >= 0) {
    const bool de_mayor =
        m_modelo->columnas.at(c).tipo == TColumna::FECHA || m_modelo->columnas.at(c).tipo == TColumna::NUMERO;
    // The same column turns round. Another one keeps the direction if conserva_sentido is set;
    // otherwise dates and amounts begin with the greatest and the rest with the least. So a first
    // click on a date column gives -1 and the second 1.
    sentido = c == m_modelo->columna_orden ? -m_modelo->sentido
              : conserva_sentido           ? m_modelo->sentido
              : de_mayor                   ? -1
                                           : 1;
  }
  // An unknown column stores -1: the arrow disappears, and the method returns with the rows left
  // where they stand.
  m_modelo->columna_orden = c;
  m_modelo->sentido = sentido < 0 ? -1 : 1;
  header()->setSortIndicatorShown(c >= 0);
  if (c < 0) return;
  header()->setSortIndicator(c, sentido < 0 ? Qt::DescendingOrder : Qt::AscendingOrder);

  // The view keeps its layout, as rows are all alike; what is selected moves with its rows.
  std::vector<char> elegidos(m_modelo->Lugares());
  const QList<int> seleccionadas = Seleccionadas();
  // Row numbers change with the sort, so selected and current rows are noted by Lugar, which still
  // finds them afterwards.
  for (const int fila : seleccionadas) elegidos[m_modelo->Lugar(fila)] = 1;
  const QModelIndex actual = currentIndex();
  const std::optional<size_t> lugar = actual.isValid() ? std::optional(m_modelo->Lugar(actual.row())) : std::nullopt;
  m_callada = true;
  // Selected ranges hold row numbers of the old order and would cover other records after the
  // sort.
  selectionModel()->clear();
  m_modelo->Ordenar();
  if (!seleccionadas.isEmpty()) SeleccionarSi([&](int fila) { return elegidos[m_modelo->Lugar(fila)] != 0; });
  // Looks for the row where the former current record now stands. Without a current row the loop
  // does not run at all.
  for (int fila = 0; lugar && fila < Filas(); fila++) {
    if (m_modelo->Lugar(fila) != *lugar) continue;
    selectionModel()->setCurrentIndex(m_modelo->index(fila, 0), QItemSelectionModel::NoUpdate);
    scrollTo(m_modelo->index(fila, 0));
    break;
  }
  viewport()->update();
  // SeleccionCambiada is not sent, as the same records are selected as before; Ordenada tells that
  // their rows have moved.
  m_callada = false;
  Q_EMIT Ordenada();
}

void TLista::SeleccionarSi(const std::function<bool(int fila)>& elegida)
{
  // Neighbouring rows are joined, so rows 2, 3, 4 and 7 become two ranges, 2 to 4 and 7. They are
  // added to what is selected already, which is why Ordenar clears the selection first.
  QItemSelection seleccion;
  const int ultima = int(m_modelo->columnas.size()) - 1;
  for (int fila = 0; fila < Filas(); fila++) {
    if (!elegida(fila)) continue;
    const int desde = fila;
    while (fila + 1 < Filas() && elegida(fila + 1)) fila++;
    seleccion.append(QItemSelectionRange(m_modelo->index(desde, 0), m_modelo->index(fila, ultima)));
  }
  selectionModel()->select(seleccion, QItemSelectionModel::Select);
}

QString TLista::ColumnaOrden() const
{
  // A number beyond the present columns gives an empty id too, since value() then returns a
  // default column.
  return m_modelo->columna_orden < 0 ? QString() : m_modelo->columnas.value(m_modelo->columna_orden).id;
}

int TLista::SentidoOrden() const
{
  return m_modelo->sentido;
}

void TLista::PonerCriterios(const QString& columna, const QList<TCriterio>& criterios)
{
  if (const int c = Columna(columna); c >= 0) m_modelo->PonerCriterios(c, criterios);
}

void TLista::PonerOrdenable(bool si)
{
  m_ordenable = si;
  header()->setSectionsClickable(si);
}

// --- Keyboard and drawing

// Letters typed in the list lead to the next row that begins with them, in the column it is sorted by.
void TLista::keyboardSearch(const QString& texto)
{
  // After a pause of more than 1.2 seconds the next letter begins a new search.
  if (!m_ultima_letra.isValid() || m_ultima_letra.elapsed() > 1200) m_buscado.clear();
  m_ultima_letra.start();
  m_buscado += texto;
  const QString clave = mayusculas(m_buscado);
  // Without a sort column the first one is searched.
  const int columna = std::max(0, m_modelo->columna_orden);
  // A first letter looks from the row below the current one, so typing it again after a pause
  // leads onwards. Further letters begin at the current row, which may still fit: after "m" has
  // found "Martes", "ma" stays there.
  const int desde = std::max(0, currentIndex().row()) + (m_buscado.size() == 1 ? 1 : 0);
  for (int i = 0; i < Filas(); i++) {
    // Past the last row the search goes on at the top and ends once every row has been tried. An
    // empty list never reaches the division.
    const int fila = (desde + i) % Filas();
    if (mayusculas(Texto(fila, columna).left(clave.size())) == clave) return Seleccionar(fila);
  }
}

void TLista::keyPressEvent(QKeyEvent* evento)
{
  const bool intro = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
  // Where rows open nothing, Enter is for the window's button.
  if (!intro || Seleccionada() < 0 || !isSignalConnected(QMetaMethod::fromSignal(&TLista::Abierta)))
    return intro ? evento->ignore() : QTreeView::keyPressEvent(evento);
  // Once accepted, the key does not go on to the window as well.
  evento->accept();
  Q_EMIT Abierta();
}

// Raises what a column needs to the width of its title and never lowers it, so a shorter title
// alone frees no space. Columns of width 0 and those set by the user are left out.
void TLista::MedirTitulos()
{
  constexpr int margen = 20;
  const QFontMetrics letra(header()->font());
  for (int i = 0; i < m_anchos.size(); i++)
    if (TAncho& a = m_anchos[i]; a.propio > 0 && a.letras != INT_MAX)
      a.minimo = std::max(a.minimo, double(letra.horizontalAdvance(m_modelo->columnas.at(i).titulo) + margen));
}

// What the longest codes and figures of these rows need, and short words such as states; longer texts are names. Only
// the longest of each column is measured: figures are all alike wide. True: a column needs more than before.
bool TLista::MedirTextos(int desde, int hasta)
{
  constexpr int margen = 18, maximo_letras = 30, maximo_palabra = 12;
  const QFontMetrics medida(estilo::fuente(estilo::letra::destacada));
  // The longest length measured so far is the starting point, so only a longer text counts. Of
  // that text just the address is kept: Texto must give a reference that lasts until the measuring
  // below.
  struct TMedida {
    bool entera;
    qsizetype letras;
    const QString* largo = nullptr;
  };
  std::vector<TMedida> columnas;
  for (int c = 0; c < m_anchos.size(); c++) {
    const TColumna& columna = m_modelo->columnas.at(c);
    // The first column is read whole whatever its type.
    columnas.push_back({c == 0 || columna.tipo != TColumna::TEXTO || columna.entera, m_anchos.at(c).letras});
  }
  for (int fila = desde; fila < hasta; fila++)
    for (size_t c = 0; c < columnas.size(); c++)
      if (const QString& texto = m_modelo->Texto(fila, int(c)); texto.size() > columnas[c].letras)
        columnas[c].letras = (columnas[c].largo = &texto)->size();
  bool crece = false;
  for (size_t c = 0; c < columnas.size(); c++) {
    const auto& [entera, letras, largo] = columnas[c];
    // A plain text column counts only while its longest new text has 12 letters or fewer: one of 9
    // letters gets its full width, but one of 25 is taken for a name and leaves the need as it
    // was.
    if (!largo || (!entera && letras > maximo_palabra)) continue;
    TAncho& ancho = m_anchos[qsizetype(c)];
    ancho.letras = int(letras);
    // Beyond 30 letters a text asks for no more room, so one very long code cannot push the others
    // aside.
    const double cabe = medida.horizontalAdvance(largo->left(maximo_letras)) + margen;
    // Compared before the next line raises the minimum, or no growth would be seen.
    crece = crece || cabe > ancho.minimo;
    ancho.minimo = std::max(ancho.minimo, cabe);
  }
  return crece;
}

// Columns share the width in their proportions, but none gets less than it needs. Where that is more than there is, the
// list scrolls sideways.
void TLista::AjustarAnchos()
{
  const int ancho = viewport()->width();
  double total = 0;
  QList<int> columnas;
  for (int i = 0; i < m_anchos.size(); i++)
    if (!isColumnHidden(i)) {
      columnas << i;
      total += m_anchos.at(i).propio;
    }
  // There is nothing to share without visible columns, and a view this narrow gives no useful
  // measure.
  if (total <= 0 || ancho < 50) return;
  // Those that need more than their share take it from the others, until all that are left are content.
  double factor = ancho / total, queda = ancho;
  QList<int> reparten = columnas;
  const auto pide = [&](int i) { return m_anchos.at(i).minimo > m_anchos.at(i).propio * factor; };
  // Three columns with shares of 100 in a width of 300 start at factor 1. If the first needs 150,
  // it leaves with that, and 150 for shares of 200 gives the others 0.75, so 75 each. A smaller
  // factor can make more columns ask, hence the repeats; each round takes out at least one, so the
  // loop ends.
  while (std::any_of(reparten.cbegin(), reparten.cend(), pide)) {
    for (const int i : reparten)
      if (pide(i)) {
        queda -= m_anchos.at(i).minimo;
        total -= m_anchos.at(i).propio;
      }
    reparten.removeIf(pide);
    // The factor changes only after the round, because pide depends on it: the columns removed
    // must be the same ones whose needs were just subtracted. If those needs exceed the width, the
    // rest is taken as 0.
    factor = reparten.isEmpty() ? 0 : std::max(0.0, queda / total);
  }
  // Below this limit the columns together grow wider than the view: with a factor of 0.5 a column
  // of 100 still gets 70.
  factor = std::max(factor, menor_parte);
  m_ajustando = true;
  double hasta = 0;
  int puesto = 0;
  for (const int i : columnas) {
    hasta += std::max(m_anchos.at(i).minimo, m_anchos.at(i).propio * factor);
    // The running total is rounded, not each width: three columns of 33.33 become 33, 33 and 34
    // and fill 100 without a gap. The 0.001 keeps a total of 99.9999 from losing a dot.
    const int este = int(std::floor(hasta + 0.001)) - puesto;
    header()->resizeSection(i, este);
    puesto += este;
  }
  m_ajustando = false;
}

void TLista::resizeEvent(QResizeEvent* evento)
{
  QTreeView::resizeEvent(evento);
  // A change in height alone leaves the columns as they are.
  if (evento->size().width() != evento->oldSize().width()) AjustarAnchos();
}

void TLista::drawRow(QPainter* pintor, const QStyleOptionViewItem& opcion, const QModelIndex& indice) const
{
  m_modelo->OlvidarAspecto();
  QTreeView::drawRow(pintor, opcion, indice);
  if (!hasFocus() || indice.row() != currentIndex().row()) return;
  pintor->setPen(estilo::acento());
  // The frame marks the current row while the list has the focus. An outline one dot wide reaches
  // one dot past its rectangle, so the 1 taken off keeps its right and lower edges in sight.
  pintor->drawRect(QRect(0, opcion.rect.top(), viewport()->width() - 1, opcion.rect.height() - 1));
}

QSize TLista::sizeHint() const
{
  double ancho = 0;
  for (int i = 0; i < m_anchos.size(); i++)
    if (!isColumnHidden(i)) ancho += std::max(m_anchos.at(i).propio, m_anchos.at(i).minimo);
  // The width asked for stays within bounds: columns of 2000 in all ask for 1116, and a list
  // without columns for 316.
  return QSize(int(std::clamp(ancho, 300.0, 1100.0)) + 16, 340);
}

namespace ui
{
TLista* Lista(const QString& nombre, const QList<TColumna>& columnas)
{
  // It has no parent yet; the layout or window that it is put into becomes its owner.
  auto* lista = new TLista(nombre);
  if (!columnas.isEmpty()) lista->PonerColumnas(columnas);
  return lista;
}
}
