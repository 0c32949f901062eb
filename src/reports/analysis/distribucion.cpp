/*
 * Counts how many rows fall into each section of equal width along a numeric column, and gives the
 * table, the chart points and a line of totals. A first pass over the rows finds the range and the
 * sums, from which the width is chosen unless the options bring one. A second pass counts the rows
 * per section.
 */
#include "reports/analysis/informes.h"

using namespace informes;

namespace
{
constexpr size_t MUCHOS_TRAMOS = 100000;  // a single value far off must not fill the memory with empty sections

// Five widths to choose from, two coarser and two finer than the one that suits the values, none below 1.
void elegir_tramo(TResultadoInforme& r, double minimo, double maximo, int filas)
{
  double extension = maximo - minimo;
  // Equal values have no range, so their size stands in for it, and 1 if they are all 0. The scale
  // thus never starts from a range of 0.
  if (extension == 0) extension = std::abs(maximo);
  if (extension == 0) extension = 1;
  r.tramo = DeterminarEscala(filas < 10 ? 2 : filas < 20 ? 3 : 4, extension);
  // Numbers the series so that a step is an addition: 20 has place 1 * 3 + 1 = 4, and two steps up
  // is place 6, which is 100. The 1e-9 keeps a power of ten in its own decade when its logarithm
  // comes out a trifle low. Place 0 is the floor, so nothing goes below 1.
  const auto paso = [](double desde, int n) {  // along 1, 2, 5, 10 ...
    const double decena = std::floor(std::log10(desde) + 1e-9), cifra = std::round(desde / std::pow(10, decena));
    const int lugar = std::max(0, int(decena) * 3 + (cifra < 2 ? 0 : cifra < 5 ? 1 : 2) + n);
    static constexpr double cifras[] = {1, 2, 5};
    return cifras[lugar % 3] * std::pow(10, lugar / 3);
  };
  const bool pequeno = r.tramo < 1;
  if (pequeno) r.tramo = 1;
  // Runs from the coarsest to the finest. From 20 it gives 100, 50, 20, 10, 5; a width raised to 1
  // has nothing finer, so it starts at place 4 and gives 20, 10, 5, 2, 1.
  for (int n = pequeno ? 4 : 2; r.tramos.size() < 5; --n) r.tramos << paso(r.tramo, n);
}

QString nombre_tramo(double desde, double ancho)
{
  // The name holds the last whole number inside: 20 with a width of 10 ends at 29. A width of 1
  // needs one number only.
  const QString primero = desde == 0 ? QStringLiteral("0") : realat(0, 0, desde);
  return ancho > 1 ? primero + St(406) + realat(0, 0, desde + ancho - 1) : primero;
}

QString explicar(const QString& valor, const TAnalisis& analisis, double tramo)
{
  const bool suelto = analisis.de_informe || es_plural(valor);
  return St(407) + (suelto ? QStringLiteral(" ") : St(es_femenino(valor) ? 408 : 409)) +
         minusculas(analisis.de_informe ? valor : plural(valor)) + St(410) + texto_cifra(tramo) + St(411) +
         minusculas(analisis.nombre) + St(412) + (analisis.de_informe ? QString() : u' ' + St(722));
}
}

namespace informes
{
TResultadoInforme Distribucion(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                               const TOpcionesInforme& opciones)
{
  const QString valor = filas.Titulo(informe.valor);
  const auto& numeros = filas.Numeros(informe.valor);
  double minimo = std::numeric_limits<double>::max(), maximo = std::numeric_limits<double>::lowest();
  double n = 0, suma = 0, cuadrados = 0;
  filas.Recorrer(opciones.solo_elegidas, [&](size_t fila) {
    const double x = numeros.valores[fila];  // empty cells read 0 and belong to no section
    // Taken before the test for empty cells, so an empty one stretches the range to take in 0.
    minimo = std::min(minimo, x);
    maximo = std::max(maximo, x);
    if (numeros.vacios[fila]) return;
    ++n;
    suma += x;
    cuadrados += x * x;
  });

  TResultadoInforme r;
  r.solo_enteros = true;
  r.columnas = {{"tramo", St(404) + valor, 150}, numero(St(405) + analisis.nombre, 150), numero(St(348), 100)};
  if (opciones.tramo > 0)
    r.tramo = opciones.tramo;
  else
    elegir_tramo(r, n > 0 ? minimo : 0, n > 0 ? maximo : 0,
                 int(opciones.solo_elegidas ? filas.Elegidas().size() : filas.Numero()));
  while (n > 0 && (maximo - minimo) / r.tramo > MUCHOS_TRAMOS) r.tramo *= 10;
  r.explicacion = explicar(valor, analisis, r.tramo);
  // Must come before the sections are walked, as tramos would have no first or last one.
  if (n == 0) {
    r.aviso = SinValores(filas, valor);
    return r;
  }

  std::map<double, double> tramos;
  filas.Recorrer(opciones.solo_elegidas, [&](size_t fila) {
    // Rounding down keeps negative values in order: with a width of 10, 25 goes to section 2 and
    // -5 to section -1.
    if (!numeros.vacios[fila]) ++tramos[std::floor(numeros.valores[fila] / r.tramo)];
  });
  // Walks every number between the first and the last, so sections without rows appear with 0 and
  // the axis has no jumps.
  for (double i = tramos.begin()->first, ultimo = tramos.rbegin()->first; i <= ultimo; ++i) {
    const auto tramo = tramos.find(i);
    const double cuantos = tramo == tramos.end() ? 0 : tramo->second, parte = cuantos / n * 100;
    r.puntos.push_back({nombre_tramo(i * r.tramo, r.tramo), cuantos, parte});
    r.filas << QStringList{r.puntos.back().nombre, realat(0, 0, cuantos), texto_cifra(parte) + " %"};
  }
  const double media = suma / n;
  // The last figure is the standard deviation, the root of the mean square less the squared mean:
  // for 2 and 4 it is 10 - 9 = 1. std::abs is there for a difference that rounding leaves just
  // below 0.
  r.totales = St(721) + valor + ": " + enteroat(qint64(n)) + "  |  " + St(323) + valor + ": " + texto_cifra(suma) +
              "  |  " + St(373) + texto_cifra(media) + "  |  " + St(720) +
              texto_cifra(std::sqrt(std::abs(cuadrados / n - media * media)));
  r.grafico = TResultadoInforme::DISTRIBUCION;
  return r;
}
}
