/*
 * Holds a list's rows and serves them to Qt's views, translating each shown row into the fixed
 * place of its data. Changes are announced one by one, or gathered between Empezar and Terminar
 * into a single model reset. To sort, cell texts become numbers, the numbers become ranks, and the
 * rows are dealt out by rank. These results are cached and dropped when the rows change, so
 * whatever alters cells, places or order must also clear the caches that depend on them.
 */
#include "ui/modelo_lista.h"

#include "common/Txt.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

bool TModeloLista::ALaDerecha(int columna) const
{
  const auto tipo = columnas.at(columna).tipo;
  return tipo == TColumna::NUMERO || tipo == TColumna::ENTERO;
}

void TModeloLista::PonerCriterios(int columna, const QList<TCriterio>& por)
{
  m_criterios.insert(columna, por);
  // Only the ranks depend on the criteria; the values in m_claves come from the cells alone and
  // stay good. The rows themselves are not sorted again here.
  m_rangos.remove(columna);
}

void TModeloLista::PonerColumnas(const QList<TColumna>& nuevas)
{
  // The cells must go before the columns change, because Posicion multiplies by the number of
  // columns.
  Empezar(true);
  columnas = nuevas;
  // A column without an id takes its title as one, since Niveles uses the id as the column's first
  // criterion.
  for (TColumna& c : columnas)
    if (c.id.isEmpty()) c.id = c.titulo;
  // Cleared before Terminar, which would otherwise sort the new columns by the old choice.
  columna_orden = -1;
  m_criterios.clear();
  Terminar();
}

// An invalid QVariant leaves the matter to the view's own default, as for a row without a colour.
QVariant TModeloLista::data(const QModelIndex& indice, int papel) const
{
  const int fila = indice.row(), columna = indice.column();
  if (fila >= Filas() || columna >= columnas.size()) return {};
  switch (papel) {
    case Qt::DisplayRole:
      return Texto(fila, columna);
    case Qt::ToolTipRole:
      return {};
    case Qt::TextAlignmentRole:
      return int(Qt::AlignVCenter | (ALaDerecha(columna) ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::CheckStateRole:
      return con_marcas && columna == 0 ? QVariant(Marcada(fila) ? Qt::Checked : Qt::Unchecked) : QVariant();
    case Qt::ForegroundRole:
      return Aspecto(fila).texto.isValid() ? QVariant(Aspecto(fila).texto) : QVariant();
    case Qt::BackgroundRole:
      return Aspecto(fila).fondo.isValid() ? QVariant(Aspecto(fila).fondo) : QVariant();
    case Qt::FontRole:
      return Aspecto(fila).negrita ? QVariant(estilo::fuente(estilo::letra::destacada)) : QVariant();
    case Qt::DecorationRole:
      return columna == 0 && !Aspecto(fila).icono.isEmpty() ? QVariant(estilo::icono(Aspecto(fila).icono)) : QVariant();
    default:
      return {};
  }
}

QVariant TModeloLista::headerData(int seccion, Qt::Orientation orientacion, int papel) const
{
  if (orientacion != Qt::Horizontal || seccion >= columnas.size()) return {};
  if (papel == Qt::DisplayRole || papel == Qt::ToolTipRole) return columnas.at(seccion).titulo;
  if (papel == Qt::TextAlignmentRole)
    return int(Qt::AlignVCenter | (ALaDerecha(seccion) ? Qt::AlignRight : Qt::AlignLeft));
  return {};
}

Qt::ItemFlags TModeloLista::flags(const QModelIndex& indice) const
{
  Qt::ItemFlags f = Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemNeverHasChildren;
  if (con_marcas && indice.column() == 0) f |= Qt::ItemIsUserCheckable;
  return f;
}

bool TModeloLista::setData(const QModelIndex& indice, const QVariant& valor, int papel)
{
  if (papel != Qt::CheckStateRole || indice.row() >= Filas()) return false;
  Marcar(indice.row(), valor.toInt() == Qt::Checked);
  // Only a change made through the view is reported to the list; Marcar called from code just
  // refreshes the row.
  Q_EMIT m_lista->MarcaCambiada(indice.row());
  return true;
}

// --- Rows

const TModeloLista::TDatos& TModeloLista::Datos(int fila) const
{
  // Static because a reference is returned: a local one would be gone before the caller could read
  // it.
  static const TDatos ninguna;
  return fila >= 0 && fila < Filas() ? m_datos.at(Lugar(fila)) : ninguna;
}

const QString& TModeloLista::Texto(int fila, int columna) const
{
  static const QString ninguno;
  const bool hay = fila >= 0 && fila < Filas() && columna >= 0 && columna < columnas.size();
  return hay ? Celda(Lugar(fila), columna) : ninguno;
}

QStringList TModeloLista::Textos(int fila) const
{
  // A row's cells lie side by side: with three columns, place 2 takes cells 6 to 8.
  return m_celdas.mid(Posicion(Lugar(fila), 0), columnas.size());
}

void TModeloLista::Olvidar()
{
  OlvidarOrden();
  m_por_id.clear();
}

// Leaves m_por_id alone, because new texts, states or marks do not move a row; Olvidar is for
// changes that do.
void TModeloLista::OlvidarOrden()
{
  m_claves.clear();
  m_rangos.clear();
  OlvidarAspecto();
}

void TModeloLista::Empezar(bool vaciar)
{
  // Calls may nest: only the first one begins the reset and notes the exceptions already under
  // way.
  if (!m_rellenando) {
    beginResetModel();
    m_excepciones = std::uncaught_exceptions();
  }
  m_rellenando = true;
  if (vaciar) {
    // Only the first emptying saves the rows. A second one within the same filling would otherwise
    // replace them with a half-filled list.
    if (!m_antes) m_antes = {std::move(m_orden), std::move(m_datos), std::move(m_celdas)};
    // Needed after the move too, as a moved-from container has no guaranteed contents.
    m_orden.clear();
    m_datos.clear();
    m_celdas.clear();
  }
  Olvidar();
}

void TModeloLista::Terminar()
{
  if (!m_rellenando) return;
  // More exceptions than at the start means that this call comes from a destructor while the
  // filling is being unwound. Comparing counts keeps a filling begun during an earlier exception
  // from being taken for a failed one. Without an emptying there is nothing saved, and the rows
  // stay as they are.
  if (m_antes && std::uncaught_exceptions() > m_excepciones) {
    m_orden = std::move(m_antes->orden);
    m_datos = std::move(m_antes->datos);
    m_celdas = std::move(m_antes->celdas);
  }
  m_antes.reset();
  Olvidar();
  // Sorted before endResetModel(), so that the views first read the rows in their final order.
  if (columna_orden >= 0) Ordenar();
  m_rellenando = false;
  endResetModel();
}

int TModeloLista::Insertar(int fila, const QString& id, const QStringList& textos, int estado)
{
  if (!m_rellenando) beginInsertRows({}, fila, fila);
  // The data goes to the end and only m_orden learns the position: inserting at row 0 with places
  // {0, 1, 2} gives {3, 0, 1, 2}.
  m_orden.insert(m_orden.begin() + fila, quint32(m_datos.size()));
  m_datos.push_back({id, estado, false});
  m_celdas += textos;
  // Fills up a short row with empty cells and cuts a long one, so the next row starts where
  // Posicion expects it. With three columns, a second row of two texts makes 5 cells, which become
  // 6.
  m_celdas.resize(Posicion(m_datos.size(), 0));
  OlvidarOrden();
  // A row put in between shifts those after it, so the index is dropped. A row at the end can be
  // added to it, but not to an empty index: FilaDe would take that single entry for the complete
  // one.
  if (fila + 1 < Filas())
    m_por_id.clear();
  else if (!m_por_id.isEmpty() && !m_por_id.contains(id))  // whoever fills a list may ask it at every row
    m_por_id.insert(id, fila);
  if (!m_rellenando) endInsertRows();
  return fila;
}

void TModeloLista::Cambiada(int fila)
{
  OlvidarOrden();
  // Announces the whole row, since its appearance is worked out per row and one changed cell may
  // alter the others.
  if (!m_rellenando) Q_EMIT dataChanged(index(fila, 0), index(fila, int(columnas.size()) - 1));
}

void TModeloLista::Poner(int fila, const QStringList& textos)
{
  // value() gives an empty text where textos is too short, so cells left out are emptied.
  for (int i = 0; i < columnas.size(); i++) m_celdas[Posicion(Lugar(fila), i)] = textos.value(i);
  Cambiada(fila);
}

void TModeloLista::Poner(int fila, int columna, const QString& texto)
{
  m_celdas[Posicion(Lugar(fila), columna)] = texto;
  Cambiada(fila);
}

void TModeloLista::PonerEstado(int fila, int estado)
{
  m_datos[Lugar(fila)].estado = estado;
  Cambiada(fila);
}

void TModeloLista::Marcar(int fila, bool si)
{
  m_datos[Lugar(fila)].marcada = si;
  Cambiada(fila);
}

// The rows must be ascending and without repeats, as a single pass compares each row only with the
// next one to delete.
void TModeloLista::Borrar(const QList<int>& en_orden)
{
  if (en_orden.isEmpty()) return;
  // One row is announced as a removal, which lets a view keep the rest of its selection; several
  // go as a reset.
  const bool suelta = en_orden.size() == 1 && !m_rellenando;
  if (suelta)
    beginRemoveRows({}, en_orden.first(), en_orden.first());
  else if (!m_rellenando)
    beginResetModel();
  auto siguiente = en_orden.begin();
  size_t destino = size_t(*siguiente);
  // Closes the gaps in place: with m_orden {4, 7, 2, 9} and rows 1 and 3 to delete, 2 moves to
  // position 1 and the result is {4, 2}. The data of places 7 and 9 remains, so the other place
  // numbers stay valid.
  for (size_t i = destino; i < m_orden.size(); i++) {
    if (siguiente != en_orden.end() && size_t(*siguiente) == i)
      ++siguiente;
    else
      m_orden[destino++] = m_orden[i];
  }
  m_orden.resize(destino);
  Olvidar();
  if (suelta)
    endRemoveRows();
  else if (!m_rellenando)
    endResetModel();
}

int TModeloLista::FilaDe(const QString& id) const
{
  // Built at the first question after a change. Later inserts overwrite earlier ones, so counting
  // down leaves the lowest row: for ids A, B, A the entry of A ends as 0. An unknown id gives -1.
  if (m_por_id.isEmpty())
    for (int i = Filas() - 1; i >= 0; i--) m_por_id.insert(Id(i), i);  // the first of equal ones
  return m_por_id.value(id, -1);
}

// --- Order

namespace
{
// Texts are numbered as they come, and then worth their place among all different ones.
class TPalabras
{
public:
  int Numero(const QByteArray& clave)
  {
    const int siguiente = int(m_numeros.size());
    const auto conocida = m_numeros.constFind(clave);
    return conocida != m_numeros.cend() ? *conocida : *m_numeros.insert(clave, siguiente);
  }
  // Turns numbers of arrival into alphabetical places of the keys. "pera", "uva", "manzana",
  // "pera" arrive as 0, 1, 2, 0; sorted, manzana is 0, pera 1 and uva 2, so the values become 1,
  // 2, 0, 1.
  void PonerLugares(std::vector<double>& numeros) const
  {
    std::vector<std::pair<QByteArray, int>> en_orden;
    en_orden.reserve(size_t(m_numeros.size()));
    for (auto i = m_numeros.cbegin(); i != m_numeros.cend(); ++i) en_orden.emplace_back(i.key(), i.value());
    std::sort(en_orden.begin(), en_orden.end());
    std::vector<double> lugares(en_orden.size());
    for (size_t i = 0; i < en_orden.size(); i++) lugares[size_t(en_orden[i].second)] = double(i);
    for (double& numero : numeros) numero = lugares[size_t(numero)];
  }

private:
  QHash<QByteArray, int> m_numeros;
};
}

const std::vector<double>& TModeloLista::Claves(int columna) const
{
  if (const auto hechas = m_claves.constFind(columna); hechas != m_claves.cend()) return *hechas;
  const auto tipo = columnas.at(columna).tipo;
  TPalabras palabras;
  const auto valor = [&](const QString& texto) -> double {
    switch (tipo) {
      case TColumna::TEXTO:
        return palabras.Numero(clave_comparacion(texto));
      case TColumna::NUMERO:
        return texto.isEmpty() ? 0 : textoan_o_porcentaje(texto);
      case TColumna::ENTERO:
        return textoae(texto);
      case TColumna::FECHA:
        return texto.isEmpty() ? 0 : texto_fecha_hora_a_date_time_interfaz(texto);
    }
    return 0;
  };
  std::vector<double> claves;
  // One value for each place, deleted rows included, because the result is indexed by place and
  // not by shown row.
  claves.reserve(m_datos.size());
  const QString* anterior = nullptr;
  for (size_t i = 0; i < m_datos.size(); i++) {
    const QString& texto = Celda(i, columna);
    // Rows that follow each other often share one text.
    const bool el_mismo = anterior && texto.constData() == anterior->constData() && texto.size() == anterior->size();
    // Compares the shared buffer and not the letters: equal texts in separate buffers are merely
    // converted again, with the same result.
    claves.push_back(el_mismo ? claves.back() : valor(texto));
    anterior = &texto;
  }
  // Only possible at the end, when all different texts are known.
  if (tipo == TColumna::TEXTO) palabras.PonerLugares(claves);
  return *m_claves.insert(columna, std::move(claves));
}

TModeloLista::TNivel TModeloLista::Nivel(const TCriterio& criterio) const
{
  TNivel nivel{.sentido = criterio.sentido};
  if (!criterio.valor) {
    const int columna = m_lista->Columna(criterio.columna);
    // Points into the cached vector's buffer, which stays put when a later Claves call makes the
    // hash move its vectors. It is good only until the caches are cleared.
    nivel.valores = Claves(columna).data();
    // Codes that are no numbers count as 0; among themselves they go by their letters.
    if (columnas.at(columna).tipo == TColumna::ENTERO) nivel.letras = columna;
    return nivel;
  }
  nivel.propios.resize(m_datos.size());
  // The function is given the shown row, but its answer is stored by place. Places of deleted rows
  // keep 0 and are not compared.
  for (int i = 0; i < Filas(); i++) nivel.propios[Lugar(i)] = criterio.valor(i);
  // Points into the object's own vector: moving a TNivel keeps this valid, copying it would leave
  // the pointer on the original's buffer.
  nivel.valores = nivel.propios.data();
  return nivel;
}

std::vector<TModeloLista::TNivel> TModeloLista::Niveles(int columna) const
{
  QList<TCriterio> por = m_criterios.value(columna);
  if (por.isEmpty()) por << columnas.at(columna).id << columnas.at(columna).desempate;
  std::vector<TNivel> niveles;
  // A criterion naming a column that the list does not have is left out. If none remains, all rows
  // compare equal and keep their order.
  for (const TCriterio& criterio : std::as_const(por))
    if (criterio.valor || m_lista->Columna(criterio.columna) >= 0) niveles.push_back(Nivel(criterio));
  return niveles;
}

// By all that decides in it, once for as long as the rows stay what they are.
const TModeloLista::TRangos& TModeloLista::Rangos(int columna) const
{
  if (const auto hechos = m_rangos.constFind(columna); hechos != m_rangos.cend()) return *hechos;
  const std::vector<TNivel> niveles = Niveles(columna);
  const auto comparar = [&](quint32 a, quint32 b) {
    for (const TNivel& nivel : niveles) {
      const double x = nivel.valores[a], y = nivel.valores[b];
      // The first level that differs decides, and its sentido of -1 turns round that level alone.
      if (x < y || x > y) return (x < y ? -1 : 1) * nivel.sentido;
      if (nivel.letras < 0) continue;
      const int orden = Celda(a, nivel.letras).compare(Celda(b, nivel.letras), Qt::CaseInsensitive);
      if (orden != 0) return orden * nivel.sentido;
    }
    return 0;
  };
  std::vector<quint32> lugares = m_orden;
  std::stable_sort(lugares.begin(), lugares.end(), [&](quint32 a, quint32 b) { return comparar(a, b) < 0; });
  TRangos rangos{.de_lugar = std::vector<quint32>(m_datos.size())};
  for (size_t i = 0; i < lugares.size(); i++) {
    // A new rank begins wherever a row differs from the one before: sorted values 5, 5, 8 give
    // ranks 0, 0, 1 and counts {2, 1}.
    if (i == 0 || comparar(lugares[i - 1], lugares[i]) != 0) rangos.filas.push_back(0);
    rangos.de_lugar[lugares[i]] = quint32(rangos.filas.size() - 1);
    ++rangos.filas.back();
  }
  return *m_rangos.insert(columna, std::move(rangos));
}

void TModeloLista::Ordenar()
{
  m_por_id.clear();
  OlvidarAspecto();
  if (columna_orden < 0 || columna_orden >= columnas.size() || m_orden.empty()) return;
  const TRangos& rangos = Rangos(columna_orden);
  // Where the rows of each rank begin.
  std::vector<quint32> siguiente(rangos.filas.size());
  // With counts {2, 1, 3} the ranks begin at 0, 2 and 3. Downwards the sum runs from the last
  // rank, so they begin at 4, 3 and 0.
  if (sentido > 0)
    std::exclusive_scan(rangos.filas.cbegin(), rangos.filas.cend(), siguiente.begin(), 0u);
  else
    std::exclusive_scan(rangos.filas.crbegin(), rangos.filas.crend(), siguiente.rbegin(), 0u);
  std::vector<quint32> ordenados(m_orden.size());
  // Walks the rows in their present order and gives each the next free slot of its rank, which
  // keeps equal rows in order in both directions. No signal is sent from here; Terminar calls this
  // within its reset.
  for (const quint32 lugar : m_orden) ordenados[siguiente[rangos.de_lugar[lugar]]++] = lugar;
  m_orden = std::move(ordenados);
}

const TFilaAspecto& TModeloLista::Aspecto(int fila) const
{
  if (fila == m_fila_aspecto) return m_aspecto;
  m_aspecto = m_lista->aspecto ? m_lista->aspecto(fila) : TFilaAspecto{};
  // Every other row gets the stripe colour, unless it brings a background of its own.
  if (!m_aspecto.fondo.isValid() && fila % 2 == 0) m_aspecto.fondo = colores_lista[6];
  // Noted after the function has answered; if that throws, the cached row and its appearance still
  // belong together.
  m_fila_aspecto = fila;
  return m_aspecto;
}
