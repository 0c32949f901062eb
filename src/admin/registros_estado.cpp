/*
 * Selects record numbers by the letter of their state through the table's indexes. If an index
 * cannot be walked, all numbers are returned, so the result may hold records in other states.
 */
#include "admin/registros_estado.h"

#include <numeric>

static const QString CONJUNTO = QStringLiteral("Conjunto nº");

std::vector<int> RegistrosDesde(trelacion r, int primero)
{
  // A start beyond the last record gives an empty list, not a negative size.
  std::vector<int> numeros(size_t(std::max(0, r_cardinal(r) - primero)));
  std::iota(numeros.begin(), numeros.end(), primero);
  return numeros;
}

std::vector<int> RegistrosEnEstado(trelacion r, const QByteArray& letras)
{
  std::vector<int> numeros = RegistrosDesde(r, 0);
  if (letras.isEmpty()) return numeros;
  std::vector<bool> elegidos(numeros.size());
  const auto elegir = [&](int i) {
    // The index may name records beyond the count taken at the start; they are passed over.
    if (size_t(i) < elegidos.size()) elegidos[size_t(i)] = true;
  };
  const auto recorrer = [r](const QString& parte, const auto& tratar) {
    return r_recorrer_claves(r, indice_parte_relacion_por_nombre(r, parte), tratar);
  };
  const bool por_indice = recorrer("Estado", [&](QByteArrayView letra, int i) {
    if (letras.contains(letra)) elegir(i);
  });
  if (!por_indice) return numeros;
  // Records sharing a set with a chosen one are chosen too, whatever their state. This takes two
  // walks, as the sets must be complete before their members are picked.
  if (indice_parte_relacion_por_nombre(r, CONJUNTO)) {
    QSet<QByteArray> conjuntos;
    const bool leidos = recorrer(CONJUNTO, [&](QByteArrayView conjunto, int i) {
      if (size_t(i) < elegidos.size() && elegidos[size_t(i)]) conjuntos.insert(conjunto.toByteArray());
    });
    const auto elegir_conjunto = [&](QByteArrayView conjunto, int i) {
      if (conjuntos.contains(conjunto.toByteArray())) elegir(i);
    };
    if (!leidos || !recorrer(CONJUNTO, elegir_conjunto)) return numeros;
  }
  std::erase_if(numeros, [&](int i) { return !elegidos[size_t(i)]; });
  return numeros;
}
