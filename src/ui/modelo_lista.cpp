#include "ui/modelo_lista.h"

#include "common/Txt.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

static bool a_la_derecha(const TColumna& c)
{
  return c.tipo == TColumna::NUMERO || c.tipo == TColumna::ENTERO;
}

QVariant TModeloLista::data(const QModelIndex& indice, int papel) const
{
  const int fila = indice.row(), columna = indice.column();
  if (fila >= filas.size() || columna >= columnas.size()) return {};
  switch (papel) {
    case Qt::DisplayRole:
      return filas.at(fila).textos.value(columna);
    case Qt::ToolTipRole:
      return {};
    case Qt::TextAlignmentRole:
      return int(Qt::AlignVCenter | (a_la_derecha(columnas.at(columna)) ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::CheckStateRole:
      return con_marcas && columna == 0 ? QVariant(filas.at(fila).marcada ? Qt::Checked : Qt::Unchecked) : QVariant();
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
    return int(Qt::AlignVCenter | (a_la_derecha(columnas.at(seccion)) ? Qt::AlignRight : Qt::AlignLeft));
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
  if (papel != Qt::CheckStateRole || indice.row() >= filas.size()) return false;
  filas[indice.row()].marcada = valor.toInt() == Qt::Checked;
  Q_EMIT dataChanged(indice, indice, {papel});
  Q_EMIT m_lista->MarcaCambiada(indice.row());
  return true;
}

void TModeloLista::Olvidar()
{
  m_claves.clear();
  m_por_id.clear();
  OlvidarAspecto();
}

void TModeloLista::Empezar(bool vaciar)
{
  if (!m_rellenando) beginResetModel();
  m_rellenando = true;
  if (vaciar) filas.clear();
  Olvidar();
}

void TModeloLista::Terminar()
{
  if (!m_rellenando) return;
  Olvidar();
  if (columna_orden >= 0) Ordenar();
  m_rellenando = false;
  endResetModel();
}

int TModeloLista::Insertar(int fila, TFila nueva)
{
  if (m_rellenando) {
    filas.insert(fila, std::move(nueva));
    return fila;
  }
  beginInsertRows({}, fila, fila);
  filas.insert(fila, std::move(nueva));
  Olvidar();
  endInsertRows();
  return fila;
}

void TModeloLista::Cambiada(int fila)
{
  if (m_rellenando) return;
  Olvidar();
  Q_EMIT dataChanged(index(fila, 0), index(fila, int(columnas.size()) - 1));
}

void TModeloLista::Borrar(const QList<int>& en_orden)
{
  if (en_orden.isEmpty()) return;
  const bool suelta = en_orden.size() == 1 && !m_rellenando;
  if (suelta)
    beginRemoveRows({}, en_orden.first(), en_orden.first());
  else if (!m_rellenando)
    beginResetModel();
  auto siguiente = en_orden.begin();
  int destino = *siguiente;
  for (int i = destino; i < filas.size(); i++) {
    if (siguiente != en_orden.end() && *siguiente == i)
      ++siguiente;
    else
      filas[destino++] = std::move(filas[i]);
  }
  filas.resize(destino);
  Olvidar();
  if (suelta)
    endRemoveRows();
  else if (!m_rellenando)
    endResetModel();
}

int TModeloLista::FilaDe(const QString& id) const
{
  if (m_por_id.isEmpty())
    for (int i = int(filas.size()) - 1; i >= 0; i--) m_por_id.insert(filas.at(i).id, i);  // the first of equal ones
  return m_por_id.value(id, -1);
}

namespace
{
// Texts are numbered as they come, and then worth their place among all different ones.
class TRangos
{
public:
  int Numero(const QByteArray& clave)
  {
    const int siguiente = int(m_numeros.size());
    const auto conocida = m_numeros.constFind(clave);
    return conocida != m_numeros.cend() ? *conocida : *m_numeros.insert(clave, siguiente);
  }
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

const TModeloLista::TClaves& TModeloLista::Claves(int columna) const
{
  if (const auto hecha = m_claves.constFind(columna); hecha != m_claves.cend()) return *hecha;
  const auto tipo = columnas.at(columna).tipo;
  TRangos rangos;
  const auto valor = [&](const QString& texto) -> double {
    switch (tipo) {
      case TColumna::TEXTO:
        return rangos.Numero(clave_comparacion(texto));
      case TColumna::NUMERO:
        return texto.isEmpty() ? 0 : textoan_o_porcentaje(texto);
      case TColumna::ENTERO:
        return textoae(texto);
      case TColumna::FECHA:
        return texto.isEmpty() ? 0 : texto_fecha_hora_a_date_time_interfaz(texto);
    }
    return 0;
  };
  TClaves claves;
  claves.reserve(size_t(filas.size()));
  QString anterior;
  for (const TFila& fila : filas) {
    const QString texto = fila.textos.value(columna);
    // Rows that follow each other often share one text.
    const bool el_mismo = texto.constData() == anterior.constData() && texto.size() == anterior.size();
    claves.push_back(el_mismo && !claves.empty() ? claves.back() : valor(texto));
    anterior = texto;
  }
  if (tipo == TColumna::TEXTO) rangos.PonerLugares(claves);
  return *m_claves.insert(columna, std::move(claves));
}

int TModeloLista::Comparar(int columna, int a, int b) const
{
  if (columna < 0 || columna >= columnas.size()) return 0;
  const TClaves& claves = Claves(columna);
  const double x = claves[size_t(a)], y = claves[size_t(b)];
  int orden = x < y ? -1 : x > y ? 1 : 0;
  // Codes that are no numbers count as 0; among themselves they go by their letters.
  if (orden == 0 && columnas.at(columna).tipo == TColumna::ENTERO)
    orden = filas.at(a).textos.value(columna).compare(filas.at(b).textos.value(columna), Qt::CaseInsensitive);
  if (orden == 0 && !columnas.at(columna).desempate.isEmpty()) {
    const int otra = m_lista->Columna(columnas.at(columna).desempate);
    if (otra >= 0 && otra != columna && columnas.at(otra).desempate.isEmpty()) return Comparar(otra, a, b);
  }
  return orden;
}

// Into the order of `comparar`; equal rows stay in theirs. Rows that stand in it already, or the other way round as
// after another click on the same heading, are not sorted again. False: nothing has moved.
template <class F>
static bool ordenar(std::vector<int>& filas, F&& comparar)
{
  bool subiendo = true, bajando = true;
  std::vector<char> igual(filas.size());  // to the row before
  for (size_t i = 1; i < filas.size() && (subiendo || bajando); i++) {
    const int orden = comparar(filas[i - 1], filas[i]);
    subiendo = subiendo && orden <= 0;
    bajando = bajando && orden >= 0;
    igual[i] = orden == 0;
  }
  if (subiendo) return false;
  if (!bajando) {
    std::stable_sort(filas.begin(), filas.end(), [&](int a, int b) { return comparar(a, b) < 0; });
    return true;
  }
  std::vector<int> vueltas;
  vueltas.reserve(filas.size());
  for (size_t hasta = filas.size(), desde; hasta > 0; hasta = desde) {
    for (desde = hasta - 1; igual[desde];) --desde;
    vueltas.insert(vueltas.end(), filas.begin() + qsizetype(desde), filas.begin() + qsizetype(hasta));
  }
  filas = std::move(vueltas);
  return true;
}

std::vector<int> TModeloLista::Ordenar()
{
  std::vector<int> antes(static_cast<size_t>(filas.size()));
  std::iota(antes.begin(), antes.end(), 0);
  if (columna_orden < 0 || columna_orden >= columnas.size()) return antes;
  const auto propia = comparaciones.value(columna_orden);
  const int signo = sentido;
  if (!ordenar(antes, [&](int a, int b) { return (propia ? propia(a, b) : Comparar(columna_orden, a, b)) * signo; }))
    return antes;
  QList<TFila> ordenadas;
  ordenadas.reserve(filas.size());
  for (const int i : antes) ordenadas.append(std::move(filas[i]));
  filas = std::move(ordenadas);
  // The keys go with their rows: sorting again does not read the texts anew.
  auto claves = std::exchange(m_claves, {});
  Olvidar();
  for (TClaves& c : claves) {
    TClaves movidas;
    movidas.reserve(c.size());
    for (const int i : antes) movidas.push_back(c[size_t(i)]);
    c = std::move(movidas);
  }
  m_claves = std::move(claves);
  return antes;
}

const TFilaAspecto& TModeloLista::Aspecto(int fila) const
{
  if (fila == m_fila_aspecto) return m_aspecto;
  m_aspecto = m_lista->aspecto ? m_lista->aspecto(fila) : TFilaAspecto{};
  if (!m_aspecto.fondo.isValid() && fila % 2 == 0) m_aspecto.fondo = colores_lista[6];
  m_fila_aspecto = fila;
  return m_aspecto;
}
