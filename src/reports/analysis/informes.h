#pragma once
#include "common/Txt.h"
#include "common/decimal.h"
#include "reports/analysis/resultado.h"

// The kinds of report; only for `HacerInforme`.
namespace informes
{
TResultadoInforme Sumar(const TInforme& informe, const TFilasAnalisis& filas, const TOpcionesInforme& opciones);
TResultadoInforme Contar(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                         const TOpcionesInforme& opciones);
TResultadoInforme Promediar(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                            const TOpcionesInforme& opciones);
TResultadoInforme SumarPromediar(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                                 const TOpcionesInforme& opciones);
TResultadoInforme Evolucion(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                            const TOpcionesInforme& opciones);
TResultadoInforme Distribucion(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                               const TOpcionesInforme& opciones);

// Rounded as it is shown.
inline double dos_decimales(double x)
{
  return redondear(x, 2);
}
inline QString texto_cifra(double x)
{
  return realat(0, 2, dos_decimales(x));
}
inline TColumna numero(const QString& titulo, int ancho)
{
  return {titulo, titulo, ancho, TColumna::NUMERO};
}
// Why there is no chart: the list is empty, or none of its rows has a value there.
QString SinValores(const TFilasAnalisis& filas, const QString& columna);
// "12 Items  |  Total No. Quotes: 60  |  Average: 5"
QString ContarTotales(size_t lineas, const QString& elementos, double contados);
}
