/*
 * Turns the rows of a list into a report: the rows that count are chosen first, the maker for the
 * kind of report fills the result, and title and remarks are added last. Beside it stand the texts
 * shared by the makers and the choice of round steps, which the value axis of the chart uses too.
 */
#include "reports/analysis/resultado.h"

#include "reports/analysis/informes.h"

// Tries the steps from the largest down and takes the first that fits: for 700 and n = 3, 500 fits
// 1.4 times and 200 fits 3.5 times, so it is 200. Values too small for any step, and negative
// ones, end at 0.01.
double DeterminarEscala(int n, double valor)
{
  if (valor == 0) return 1;
  constexpr int pasos[] = {5, 2, 1};
  double decena = 1e11;
  if (valor / decena >= n) return decena;
  for (decena /= 10; decena > 0.005; decena /= 10)
    for (const int paso : pasos)
      if (valor / (decena * paso) >= n) return decena * paso;
  return 0.01;
}

namespace informes
{
QString SinValores(const TFilasAnalisis& filas, const QString& columna)
{
  return filas.Numero() == 0 ? St(413) : QStringLiteral("The column \"%1\" holds no values.").arg(columna);
}

QString ContarTotales(size_t lineas, const QString& elementos, double contados)
{
  if (lineas == 0) return {};
  return QString::number(lineas) + St(350) + St(372) + elementos + ": " + texto_cifra(contados) + "  |  " + St(373) +
         texto_cifra(contados / double(lineas));
}
}

namespace
{
// Cancelled documents are no turnover. Who asks for nothing but cancelled ones gets them.
const TFilasAnalisis& las_que_cuentan(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                                      bool solo_elegidas)
{
  // A report grouped by the state itself keeps the cancelled ones, as they are one of its groups.
  if (analisis.anulado.isEmpty() || informe.grupo == analisis.estado) return filas;
  const TFilasAnalisis& sin = filas.Sin(analisis.estado, analisis.anulado);
  return (solo_elegidas ? int(sin.Elegidas().size()) : sin.Numero()) > 0 ? sin : filas;
}
}

TResultadoInforme HacerInforme(const TInforme& informe, const TFilasAnalisis& todas, const TAnalisis& analisis,
                               const TOpcionesInforme& opciones)
{
  const TFilasAnalisis& filas = las_que_cuentan(informe, todas, analisis, opciones.solo_elegidas);
  TResultadoInforme r;
  switch (informe.tipo) {
    case TInforme::SUMA:
      r = informes::Sumar(informe, filas, opciones);
      break;
    case TInforme::NUMERO:
      r = informes::Contar(informe, filas, analisis.nombre, opciones);
      break;
    case TInforme::PROMEDIO:
      r = informes::Promediar(informe, filas, analisis.nombre, opciones);
      break;
    case TInforme::SUMAS_PROMEDIOS:
      r = informes::SumarPromediar(informe, filas, analisis.Visible(filas.Columnas()), opciones);
      break;
    case TInforme::DISTRIBUCION:
      r = informes::Distribucion(informe, filas, analisis, opciones);
      break;
    // Every other kind is a development over time.
    default:
      r = informes::Evolucion(informe, filas, analisis.nombre, opciones);
  }
  // Only after the switch, which replaces the whole result.
  r.titulo = analisis.Titulo(informe, filas.Columnas());
  if (opciones.solo_elegidas) r.titulo += St(353);
  // Fewer rows than at the start means that cancelled ones were left out, and the reader is told.
  if (filas.Numero() < todas.Numero()) r.explicacion += " Cancelled ones do not count.";
  return r;
}
