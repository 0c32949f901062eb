/*
 * Works out which reports an analysis can offer and gathers them under titled groups. It works on
 * what Visible returns for the given columns. Values to add up come first, then those that are
 * only averaged, and after them the groups that need a grouping column or an ejemplares value.
 */
#include "common/Txt.h"
#include "reports/analysis/resultado.h"

QList<TGrupoInformes> InformesDisponibles(const TAnalisis& analisis, const QList<TColumna>& columnas)
{
  const TAnalisis a = analisis.Visible(columnas);
  QList<TGrupoInformes> grupos;
  const auto abrir = [&](const QString& valor) {
    const auto columna =
        std::find_if(columnas.cbegin(), columnas.cend(), [&](const TColumna& c) { return c.id == valor; });
    const QString titulo = columna->titulo;
    // Plural is tested first, so a feminine plural title takes 320 and not 321.
    grupos.append({St(es_plural(titulo) ? 320 : es_femenino(titulo) ? 321 : 322) + titulo + u':', {}});
  };
  // Adds to the group opened last, so a group must be appended before its reports.
  const auto poner = [&](const TInforme& informe) { grupos.last().informes << informe; };
  // With por_si_misma false, a value that is also a grouping column is not averaged by itself.
  const auto promedios = [&](const QString& valor, bool por_si_misma) {
    for (const QString& grupo : a.agrupar)
      if (por_si_misma || grupo != valor) poner(TInforme::Promedio(valor, grupo));
    for (const QString& fecha : a.fechas) poner(TInforme::EvolucionPromedio(valor, fecha));
  };

  for (const QString& valor : a.sumar) {
    abrir(valor);
    for (const QString& grupo : a.agrupar) poner(TInforme::Suma(valor, grupo));
    for (const QString& fecha : a.fechas) poner(TInforme::Evolucion(valor, fecha));
    poner(TInforme::Distribucion(valor));
    if (a.promediar.contains(valor)) promedios(valor, true);
  }
  for (const QString& valor : a.promediar) {
    // The first loop has already offered the averages of a value that is also added up.
    if (a.sumar.contains(valor)) continue;
    abrir(valor);
    promedios(valor, false);
    poner(TInforme::Distribucion(valor));
  }
  // Needs a column to group by and at least one value to add up or average.
  if (!a.agrupar.isEmpty() && !(a.sumar.isEmpty() && a.promediar.isEmpty())) {
    grupos.append({St(338), {}});
    for (const QString& grupo : a.agrupar) poner(TInforme::SumasPromedios(grupo));
  }
  if (!a.agrupar.isEmpty()) {
    grupos.append({St(340) + minusculas(a.nombre) + u':', {}});
    for (const QString& grupo : a.agrupar) poner(TInforme::Numero(grupo));
    for (const QString& fecha : a.fechas) poner(TInforme::EvolucionNumero(fecha));
  }
  if (!a.ejemplares.isEmpty()) {
    grupos.append({St(344), {}});
    if (a.agrupar.contains("Producto")) poner(TInforme::Promedio(a.ejemplares, "Producto"));
    if (!a.fechas.isEmpty()) poner(TInforme::EvolucionPromedio(a.ejemplares, a.fechas.first()));
  }
  return grupos;
}
