/*
 * Follows a count, a sum or an average over time. Dates are turned into consecutive period
 * numbers, so that reunir can add each row to a plain vector and Evolucion can turn each index
 * back into the first day of its period. The period comes from the options or from the span of the
 * dates. Each period then becomes a point of the chart and a row of the table, with its increase
 * over an earlier one if asked for.
 */
#include "reports/analysis/informes.h"

using namespace informes;

namespace
{
// Periods are counted, so that the next one is the next number.
int numero_periodo(const QDate& fecha, TPeriodo periodo)
{
  // Months since year 0, so longer periods are plain divisions. March 2024 is 2024 * 12 + 2 =
  // 24290, and its quarter is 24290 / 3 = 8096.
  const int mes = fecha.year() * 12 + fecha.month() - 1;
  switch (periodo) {
    case TPeriodo::ANNO:
      return fecha.year();
    case TPeriodo::SEMESTRE:
      return mes / 6;
    case TPeriodo::TRIMESTRE:
      return mes / 3;
    case TPeriodo::MES:
      return mes;
    case TPeriodo::SEMANA:
      return int(fecha.toJulianDay() / 7);  // Julian day 0 was a Monday
    case TPeriodo::DIA:
      return int(fecha.toJulianDay());
  }
  return 0;
}

// The inverse of numero_periodo: both must change together. Quarter 8096 gives month 24288, which
// is 1 January 2024, and a week gives its Monday.
QDate primer_dia(int numero, TPeriodo periodo)
{
  const auto de_mes = [](int mes) { return QDate(mes / 12, mes % 12 + 1, 1); };
  switch (periodo) {
    case TPeriodo::ANNO:
      return de_mes(numero * 12);
    case TPeriodo::SEMESTRE:
      return de_mes(numero * 6);
    case TPeriodo::TRIMESTRE:
      return de_mes(numero * 3);
    case TPeriodo::MES:
      return de_mes(numero);
    case TPeriodo::SEMANA:
      return QDate::fromJulianDay(qint64(numero) * 7);
    case TPeriodo::DIA:
      return QDate::fromJulianDay(numero);
  }
  return {};
}

TPeriodo periodo_para(int dias)
{
  // Each limit is about 35 of the finer periods: 245 days are 35 weeks and 1050 are 35 months of
  // 30 days. A span of 100 days is shown in some 15 weeks.
  return dias < 35     ? TPeriodo::DIA
         : dias < 245  ? TPeriodo::SEMANA
         : dias < 1050 ? TPeriodo::MES
         : dias < 3150 ? TPeriodo::TRIMESTRE
         : dias < 6300 ? TPeriodo::SEMESTRE
                       : TPeriodo::ANNO;
}

QString nombre_periodo(const QDate& desde, TPeriodo periodo)
{
  if (periodo == TPeriodo::ANNO) return QString::number(desde.year());
  // Relies on the order of the enum: the periods made of months must come before SEMANA.
  if (periodo < TPeriodo::SEMANA)
    return texto_mm_aaaa_a_nombre_mes_corto_aaaa(QStringLiteral("%1/%2").arg(desde.month()).arg(desde.year()));
  return FechaAInterfaz(desde.toString(QStringLiteral("d/M/yyyy")));
}

// How many periods back the same one of the year before lies; 0: it cannot be compared.
int periodos_por_anno(TPeriodo periodo)
{
  switch (periodo) {
    case TPeriodo::SEMESTRE:
      return 2;
    case TPeriodo::TRIMESTRE:
      return 4;
    case TPeriodo::MES:
      return 12;
    // Days and weeks do not fit a year a whole number of times, and for years the one before is
    // simply the previous period.
    default:
      return 0;
  }
}

struct TIntervalo {
  QDate primera, ultima;
  void Incluir(const QDate& fecha)
  {
    if (!primera.isValid() || fecha < primera) primera = fecha;
    if (!ultima.isValid() || fecha > ultima) ultima = fecha;
  }
  // Days between the two ends, so a single date gives 0, as does no date at all.
  int Dias() const { return primera.isValid() ? int(primera.daysTo(ultima)) : 0; }
};

// What falls into each period, from the first to the last that has anything.
struct TPeriodos {
  struct TSuma {
    double numero = 0, suma = 0;
  };
  TPeriodo periodo = TPeriodo::DIA;
  int primero = 0;
  std::vector<TSuma> sumas;
  double contados = 0;  // rows without a date too
  bool solo_enteros = true;
};

TPeriodos reunir(const TInforme& informe, const TFilasAnalisis& filas, const TOpcionesInforme& opciones)
{
  const std::vector<QDate>& fechas = filas.Fechas(informe.fecha);
  // A count has no value column. The pointer stays null then, and cuenta reads it for averages
  // only.
  const auto* numeros = informe.tipo == TInforme::EVOLUCION_NUMERO ? nullptr : &filas.Numeros(informe.valor);
  // An empty cell would pull an average down, so it is left out there. In a sum it adds 0, and in
  // a count the row itself matters.
  const auto cuenta = [&](size_t fila) {
    return informe.tipo != TInforme::EVOLUCION_PROMEDIO || !numeros->vacios[fila];
  };
  // The period stays for the reports that follow, so rows without this value have their say in it too.
  TIntervalo todas, con_valor;
  filas.Recorrer(opciones.solo_elegidas, [&](size_t fila) {
    if (!fechas[fila].isValid()) return;
    todas.Incluir(fechas[fila]);
    if (cuenta(fila)) con_valor.Incluir(fechas[fila]);
  });

  TPeriodos p;
  // One wrong date among them must not fill the memory with empty days.
  constexpr int muchos_dias = 36525;
  // Beyond this span years are used even if the options ask for another period.
  p.periodo = todas.Dias() > muchos_dias ? TPeriodo::ANNO : opciones.periodo.value_or(periodo_para(todas.Dias()));
  if (con_valor.primera.isValid()) {
    p.primero = numero_periodo(con_valor.primera, p.periodo);
    // Both ends count: months 24290 to 24293 need 4 places. Without any dated row that counts, the
    // vector stays empty.
    p.sumas.resize(size_t(numero_periodo(con_valor.ultima, p.periodo) - p.primero) + 1);
  }
  filas.Recorrer(opciones.solo_elegidas, [&](size_t fila) {
    if (!cuenta(fila)) return;
    // Counted before the date is looked at, so the totals take in rows that no period can show.
    ++p.contados;
    if (!fechas[fila].isValid()) return;
    // The index stays within the vector because the same rows passed the same test when con_valor
    // was measured.
    auto& suma = p.sumas[size_t(numero_periodo(fechas[fila], p.periodo) - p.primero)];
    ++suma.numero;
    if (!numeros) return;
    suma.suma += numeros->valores[fila];
    if (numeros->valores[fila] != std::round(numeros->valores[fila])) p.solo_enteros = false;
  });
  return p;
}

// Increase over an earlier period, and its percentage. What rises has a positive one, also out of a loss. An average
// cannot be compared with a period that has none; a sum was 0 then.
QStringList incremento(const std::vector<TResultadoInforme::TPunto>& puntos, size_t i, size_t atras, bool promedio)
{
  // Two empty cells keep the row in step with its two columns. The first atras periods have
  // nothing to be compared with.
  if (atras == 0 || i < atras || puntos[i].vacio || (promedio && puntos[i - atras].vacio)) return {{}, {}};
  const double base = puntos[i - atras].vacio ? 0 : puntos[i - atras].valor,
               mas = dos_decimales(puntos[i].valor - base);
  // Dividing by the size of the base keeps the sign of the change: from -50 to -25 is 25 and 50 %.
  // A base of 0 has no percentage.
  return {texto_cifra(mas), base == 0 ? QString() : texto_cifra(mas / std::abs(base) * 100) + " %"};
}

QString explicar(const TInforme& informe, const QString& valor, const QString& elementos, TPeriodo periodo)
{
  // Indexed by the period, so it must follow the order of the enum.
  static constexpr int nombres[] = {386, 385, 384, 383, 382, 395};
  QString palabra = minusculas(St(nombres[size_t(periodo)]));
  if (IdiomaEjecutable() == 2) palabra = u'(' + palabra + u')';
  QString texto = St(396) + palabra;
  if (informe.tipo == TInforme::EVOLUCION_NUMERO) return texto + St(397) + minusculas(elementos) + u'.' + St(401);
  texto += St(es_plural(valor) ? 398 : es_femenino(valor) ? 399 : 400) + minusculas(valor);
  // A title may itself end in a full stop, which must not be doubled.
  if (!texto.endsWith(u'.')) texto += u'.';
  return texto + St(402) + minusculas(elementos) + St(403);
}
}

namespace informes
{
TResultadoInforme Evolucion(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                            const TOpcionesInforme& opciones)
{
  const bool cuenta = informe.tipo == TInforme::EVOLUCION_NUMERO,
             promedio = informe.tipo == TInforme::EVOLUCION_PROMEDIO;
  const QString valor = filas.Titulo(informe.valor);
  const TPeriodos periodos = reunir(informe, filas, opciones);

  TResultadoInforme r;
  r.periodo = periodos.periodo;
  r.promedio = promedio;
  r.solo_enteros = periodos.solo_enteros;
  r.explicacion = explicar(informe, valor, elementos, r.periodo);

  // There is no name for days, as that column takes the title of the date column.
  static constexpr int nombres[] = {387, 388, 389, 390, 391};
  r.columnas << TColumna(
      "periodo", r.periodo == TPeriodo::DIA ? filas.Titulo(informe.fecha) : St(nombres[size_t(r.periodo)]), 120);
  r.columnas << numero(cuenta ? St(371) + elementos : promedio ? St(370) + valor : valor, 160);
  const int del_anno = periodos_por_anno(r.periodo);
  // Periods that cannot be matched with the year before fall back to the previous one, and the
  // heading changes with them.
  const bool anuales = opciones.anuales && del_anno > 0;
  // The cells of each row below are added in this same order and under the same conditions.
  if (opciones.incrementos) r.columnas << numero(St(anuales ? 392 : 393), 100) << numero(St(394), 100);
  if (!cuenta) r.columnas << numero(St(371) + elementos, 100);

  for (size_t i = 0; i < periodos.sumas.size(); ++i) {
    const auto& s = periodos.sumas[i];
    TResultadoInforme::TPunto punto;
    punto.desde = primer_dia(periodos.primero + int(i), r.periodo);
    punto.nombre = nombre_periodo(punto.desde, r.periodo);
    // A period without rows keeps its place on the axis but gets no value, which also spares the
    // average a division by 0.
    punto.vacio = s.numero == 0;
    if (!punto.vacio) punto.valor = dos_decimales(cuenta ? s.numero : promedio ? s.suma / s.numero : s.suma);
    // Must come before incremento, which reads this point from r.puntos as well as the earlier
    // one. By months and against the year before, point 12 is compared with point 0.
    r.puntos.push_back(punto);
    QStringList fila{punto.nombre, punto.vacio ? QString() : texto_cifra(punto.valor)};
    if (opciones.incrementos) fila += incremento(r.puntos, i, anuales ? size_t(del_anno) : 1, promedio);
    if (!cuenta) fila << (punto.vacio ? QString() : texto_cifra(s.numero));
    r.filas << fila;
  }
  r.totales = ContarTotales(r.puntos.size(), elementos, periodos.contados);
  if (r.puntos.size() > 1)
    r.grafico = TResultadoInforme::EVOLUCION;
  else if (r.puntos.empty())
    r.aviso = SinValores(filas, promedio && periodos.contados == 0 ? valor : filas.Titulo(informe.fecha));
  else
    r.aviso = "All of them fall into one period. A shorter one may show how they evolve.";
  return r;
}
}
