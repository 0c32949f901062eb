// Lists of the values of a part, and the free numbers of a numbering.
#include "common/Txt.h"
#include "tables/records/agregaciones.h"
#include "tables/definition/tablas.h"
#include "tables/records/partes.h"
#include "tables/search/buscar.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
const QCollator& orden_usuario()
{
  // Built on first use and kept, so the order stays the same while the program runs. The C locale
  // has no alphabetical order of a language, hence English in its place.
  static const QCollator orden = [] {
    const QLocale sistema = QLocale::system();
    QCollator nuevo(sistema.language() == QLocale::C ? QLocale(QLocale::English) : sistema);
    nuevo.setCaseSensitivity(Qt::CaseInsensitive);
    return nuevo;
  }();
  return orden;
}

// The texts in order, equal ones together in the order they came.
std::vector<std::pair<QCollatorSortKey, QString>> ordenar(const QStringList& lista)
{
  // Each text gets its sort key once; comparing keys while sorting is cheaper than collating the
  // texts at every comparison.
  std::vector<std::pair<QCollatorSortKey, QString>> claves;
  claves.reserve(size_t(lista.size()));
  for (const QString& texto : lista) claves.emplace_back(orden_usuario().sortKey(texto), texto);
  std::stable_sort(claves.begin(), claves.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  return claves;
}

// Values that differ only in case are one, spelt as it came first; its count is that of all.
void unir_repetidos(QStringList& lista, QHash<QString, int>* veces)
{
  // Needs the sorting, since only neighbours are compared. Given Madrid 3 times and then MADRID
  // twice, the list keeps Madrid and its count becomes 5.
  const auto claves = ordenar(lista);
  lista.clear();
  const QCollatorSortKey* anterior = nullptr;
  for (const auto& [clave, texto] : claves) {
    if (!anterior || anterior->compare(clave) != 0)
      lista << texto;
    else if (veces && texto != lista.last())
      (*veces)[lista.last()] += veces->value(texto);
    // Points into claves, which is not changed during the loop, so the pointer stays good.
    anterior = &clave;
  }
}

// Gives the first free number after each run, not every free one, and ends with the highest plus
// one: 1, 2, 3, 7, 8 give 4 and 9. Numbers below the lowest are not offered, and an empty
// numbering starts at 1.
QStringList huecos(QList<int> numeros)
{
  std::sort(numeros.begin(), numeros.end());
  numeros.erase(std::unique(numeros.begin(), numeros.end()), numeros.end());
  if (numeros.isEmpty()) return {u"1"_s};
  QStringList libres;
  // Subtracting from the next number cannot overflow, as a smaller one stands before it. The sum
  // is made in 64 bits, because the highest may be the largest int.
  for (int i = 0; i < numeros.size(); i++)
    if (i + 1 == numeros.size() || numeros[i + 1] - 1 != numeros[i]) libres << QString::number(qint64(numeros[i]) + 1);
  return libres;
}

// Answers 0 for a missing relation as well as for a missing part, so callers need a single test.
int parte_de_numeracion(trelacion r, const QString& parte)
{
  if (!r_creada(r)) return d_track(u"Eve 93270"_s), 0;
  const int numero = indice_parte_relacion_por_nombre(r, parte);
  if (numero == 0) d_track(u"Eve 494443"_s);
  return numero;
}

// The index of a numbering holds its values in a small part of the table's size.
void recorrer_numeracion(trelacion r, int parte, const std::function<void(const QString&)>& tratar)
{
  // Falls back on reading the records when the keys cannot be gone through. A number handed over
  // twice does no harm, because huecos removes repeats.
  if (r_recorrer_claves(r, parte, [&](QByteArrayView clave, int) { tratar(BytesATexto(clave)); })) return;
  const auto registro = [&](int, const tvalor& v) {
    if (!v.vacio(parte)) tratar(v.texto(parte));
    return true;
  };
  r_recorrer(r, St(10282), registro, parte);
}
}  // namespace

void OrdenarLista(QStringList& lista)
{
  // The sorted copies are complete before the list is overwritten, so it can be filled in place.
  const auto claves = ordenar(lista);
  std::transform(claves.begin(), claves.end(), lista.begin(), [](const auto& clave) { return clave.second; });
}

void OrdenarListaSinRepetidos(QStringList& lista)
{
  unir_repetidos(lista, nullptr);
}

QStringList ListaValoresParte(trelacion r, const QString& parte, bool ordenada, double porcentaje, bool distintos,
                              bool formato_entero)
{
  if (!r_creada(r)) return d_track(u"Eve 274472"_s), QStringList();
  const int numero = indice_parte_relacion_por_nombre(r, parte);
  if (numero == 0) return d_track(u"Eve 423185"_s), QStringList();
  const tdescriptor_parte& d = r_descriptor(r)->parte(numero);
  const bool rellenar = formato_entero && d.tipo == ttipo_parte::ENTERO;
  const int longitud = d.longitud;

  QStringList lista;
  QHash<QString, int> veces;
  int registros = 0;
  const bool leido = r_recorrer(r, St(10282), [&](int, const tvalor& v) {
    QString texto = v.texto(numero);
    // Zeros in front make the order of texts that of the numbers: with length 4, 7 becomes 0007
    // and comes before 0012.
    if (rellenar) texto = enteroat_ceros(textoae(texto), longitud);
    registros++;
    // Occurrences are counted even when repeats stay in the list, since the highlighting below
    // needs the counts.
    if (veces[texto]++ == 0 || !distintos) lista << texto;
    return true;
  });
  if (!leido) d_track(u"Eve 8048732"_s);
  // Distinct values come out sorted whether or not ordenada was asked, because joining them
  // requires it.
  if (distintos)
    unir_repetidos(lista, &veces);
  else if (ordenada)
    OrdenarLista(lista);
  // The threshold is a share of the records read, with a floor of 5: 2 percent of 1000 is 20,
  // while 2 percent of 100 is raised from 2 to 5.
  if (porcentaje > 0) DestacarFrecuentes(lista, veces, std::max(5, int(std::nearbyint(porcentaje / 100 * registros))));
  return lista;
}

// Puts the frequent values in a block above the list, where they also remain in their usual place.
// Short lists, and those with too many frequent values, stay unchanged.
void DestacarFrecuentes(QStringList& lista, const QHash<QString, int>& veces, int umbral)
{
  constexpr int minimo_lista = 20, maximo_bloque = 25;
  constexpr double maxima_proporcion = 0.24;
  if (umbral <= 0 || lista.size() < minimo_lista) return;
  QStringList bloque;
  for (const QString& texto : std::as_const(lista))
    if (veces.value(texto) >= umbral && !bloque.contains(texto)) {
      bloque << texto;
      if (bloque.size() > maximo_bloque) return;
    }
  // The 1 stands for the dividing line. In a list of 20, a block of 6 gives 6/27 or 0.22 and is
  // shown; one of 7 gives 7/28 or 0.25 and is not.
  if (bloque.isEmpty() || double(bloque.size()) / double(lista.size() + bloque.size() + 1) > maxima_proporcion) return;
  lista = bloque + QStringList{u"-------------"_s} + lista;
}

QStringList ListaHuecosParteEntero(trelacion r, const QString& parte)
{
  const int numero = parte_de_numeracion(r, parte);
  if (numero == 0) return {};
  QList<int> numeros;
  recorrer_numeracion(r, numero, [&](const QString& texto) {
    // Numbers from primera_copia_de_trabajo upwards are left out, or the free number after them
    // would be offered as well.
    if (const int n = textoae(texto); n < primera_copia_de_trabajo) numeros << n;
  });
  return huecos(numeros);
}

QStringList ListaHuecosParteFacturaAlbaran(trelacion r, const QString& parte, const QString& serie)
{
  const int numero = parte_de_numeracion(r, parte);
  if (numero == 0) return {};
  // The dash belongs to the prefix, so series A takes A-12 as 12 but passes over AB-7.
  const QString principio = mayusculas(serie.left(maximo_longitud_parte)) + u'-';
  QList<int> numeros;
  recorrer_numeracion(r, numero, [&](const QString& codigo) {
    if (mayusculas(codigo).startsWith(principio)) numeros << textoae(codigo.mid(principio.size()));
  });
  return huecos(numeros);
}
