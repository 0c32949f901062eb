/*
 * Exercises the dates and times that the program keeps as text in the order day/month/year.
 * Validators turn typed text into that form and into a key that sorts; other functions number the
 * minutes, step from period to period, write dates out or convert them to the company's own order.
 * Minute numbers and the calendar of Qt serve as cross-checks over a century. The order of display
 * rests on global variables, which the fixture resets before and after each test.
 */
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "support/mostrar.h"

using namespace Qt::StringLiterals;

namespace
{
struct Fechas : testing::Test {
  void SetUp() override
  {
    inicializar_txt();
    orden_fecha_interfaz = fecha_interfaz_mes_primero = fecha_interfaz_anno_primero = false;
    separador_fecha_interfaz = u"/"_s;
  }
  // The same reset serves afterwards, so that a display order set by one test does not reach tests
  // outside this fixture.
  void TearDown() override { SetUp(); }
};

struct TCaso {
  QString entrada, texto, clave;
};

// A validator rewrites its argument and returns the key. An empty key means refusal, and then the
// text must be left as the user typed it, which is why a refused case needs no expected text.
void Validar(QString (*validador)(QString&), const std::vector<TCaso>& casos)
{
  for (const TCaso& caso : casos) {
    QString texto = caso.entrada;
    const QString clave = validador(texto);
    SCOPED_TRACE(caso.entrada.toStdString());
    EXPECT_EQ(clave, caso.clave);
    EXPECT_EQ(texto, caso.clave.isEmpty() ? caso.entrada : caso.texto);
  }
}
}

TEST_F(Fechas, DatesAreChecked)
{
  // A date without a year takes the current one, so the expected text has to be built when the
  // test runs.
  const QString anno = QString::number(QDate::currentDate().year());
  // The key has four places for the year and two each for month and day, filled with blanks:
  // 5/3/2024 gives "2024 3 5". Compared as text, such keys sort like their dates. Two-digit years
  // fall into either century, 24 into 2024 and 85 into 1985, and a month alone begins on its first
  // day. A stray letter after the year is dropped, but a time is refused.
  Validar(texto_fecha_a_aammdd, {{u" 05-03-24"_s, u"5/3/2024"_s, u"2024 3 5"_s},
                                 {u"5.3.24"_s, u"5/3/2024"_s, u"2024 3 5"_s},
                                 {u"31/12/85"_s, u"31/12/1985"_s, u"19851231"_s},
                                 {u"3/2024"_s, u"1/3/2024"_s, u"2024 3 1"_s},
                                 {u"5/3"_s, u"5/3/"_s + anno, anno + u" 3 5"_s},
                                 {u"5/3/1979"_s, u"5/3/1979"_s, u"1979 3 5"_s},
                                 {u"5/3/2024x"_s, u"5/3/2024"_s, u"2024 3 5"_s},
                                 {u"29/2/2024"_s, u"29/2/2024"_s, u"2024 229"_s},
                                 {u"5/3/979"_s, {}, {}},
                                 {u"5/3/2024 10:00"_s, {}, {}},
                                 {u"29/2/2023"_s, {}, {}},
                                 {u"31/4/2024"_s, {}, {}},
                                 {u"0/4/2024"_s, {}, {}},
                                 {u"5/13/2024"_s, {}, {}},
                                 {u"5"_s, {}, {}},
                                 {u"  "_s, {}, {}},
                                 {u"99999999999/1/2024"_s, {}, {}}});
}

TEST_F(Fechas, TimesAndWeekdaysAreChecked)
{
  // The point separates minutes and is no decimal sign: "9.5" is 09:05. Seconds are cut off, and
  // 24:00 is refused.
  Validar(texto_hora_a_hhmm, {{u"9"_s, u"09:00"_s, u"09:00"_s},
                              {u"9.5"_s, u"09:05"_s, u"09:05"_s},
                              {u"23: 59:10"_s, u"23:59"_s, u"23:59"_s},
                              {u"24:00"_s, {}, {}},
                              {u"9:60"_s, {}, {}},
                              {u"9h"_s, {}, {}},
                              {{}, {}, {}}});
  // The hour follows the date's key without a gap: "2024 3 5" and "10:00" make "2024 3 510:00". A
  // closing blank without an hour leaves the date alone.
  Validar(texto_fecha_hora_a_aammddhhmm, {{u"5-3-24 10"_s, u"5/3/2024 10:00"_s, u"2024 3 510:00"_s},
                                          {u"5-3-24 "_s, u"5/3/2024"_s, u"2024 3 5"_s},
                                          {u"5-3-24 25:00"_s, {}, {}},
                                          {u"35-3-24 5:00"_s, {}, {}}});
  // Weekdays are numbered from Monday as 0, so Saturday is 5 and Sunday 6. The first two letters
  // are enough.
  Validar(texto_dia_semana_hora_a_dhhmm, {{u"Saturday 9:00"_s, u"Sa 09:00"_s, u"509:00"_s},
                                          {u"tu"_s, u"Tu"_s, u"1"_s},
                                          {u"Sunday"_s, u"Su"_s, u"6"_s},
                                          {u"xx 9:00"_s, {}, {}}});
  // Without a year 29/2 has to be accepted. The key puts the month first, each part in two places:
  // " 229".
  Validar(texto_dia_mes_a_mmdd,
          {{u"29-02"_s, u"29/2"_s, u" 229"_s}, {u"30/2"_s, {}, {}}, {u"1/2/2024"_s, {}, {}}, {u"1"_s, {}, {}}});
}

TEST_F(Fechas, MinutesAreNumbered)
{
  EXPECT_EQ(texto_fecha_hora_a_n(u"1/1/1980"_s), 0);
  // Minutes count from the start of 1980: one day of 1440 and one minute more.
  EXPECT_EQ(texto_fecha_hora_a_n(u"2/1/1980 00:01"_s), 1441);
  // 1980 is a leap year, so 31 + 29 = 60 days, and 60 * 1440 = 86400.
  EXPECT_EQ(texto_fecha_hora_a_n(u"1/3/1980"_s), 86400);
  // What cannot be read gives 0, the same number as 1/1/1980, so the result alone does not reveal
  // a failure. The year 9999 is among these: its minutes would not fit into an int.
  for (const QString& ilegible : {u""_s, u"//2024"_s, u"hoy"_s, u"1/13/2024"_s, u"1/1/9999"_s})
    EXPECT_EQ(texto_fecha_hora_a_n(ilegible), 0) << ilegible.toStdString();

  // There and back against the system's calendar, on both sides of 1980.
  for (QDate dia(1959, 12, 30); dia < QDate(2061, 1, 1); dia = dia.addDays(1)) {
    const QString texto = dia.toString(u"d/M/yyyy"_s);
    const int n = texto_fecha_hora_a_n(texto);
    // Days before 1980 give negative numbers, which have to find their way back as well.
    ASSERT_EQ(n, dia.toJulianDay() * 1440 - QDate(1980, 1, 1).toJulianDay() * 1440);
    ASSERT_EQ(n_a_texto_fecha_hora(n), texto);
    // 547 minutes are 9 * 60 + 7. At midnight, as in the line before, the hour is left out of the
    // text.
    ASSERT_EQ(n_a_texto_fecha_hora(n + 547), texto + u" 09:07"_s);
    ASSERT_EQ(texto_fecha_a_dia_semana_numero(texto), dia.dayOfWeek());
    // The week begins on Monday, which is day 1 for Qt, and the hour given must not shift the
    // result.
    ASSERT_EQ(texto_fecha_a_primer_dia_semana(texto + u" 23:59"_s),
              dia.addDays(1 - dia.dayOfWeek()).toString(u"d/M/yyyy"_s));
  }
}

TEST_F(Fechas, PeriodsFollowEachOther)
{
  // The results show the codes: 1 adds a year, 2 half a year, 3 a quarter, 4 a month, 5 a week,
  // and 0 leaves the date alone.
  const auto siguiente = [](const QString& fecha, int periodo) {
    int n = texto_fecha_hora_a_n(fecha);
    calcular_siguiente_periodo(n, periodo);
    return n_a_texto_fecha_hora(n);
  };
  EXPECT_EQ(siguiente(u"31/1/2025"_s, 4), u"28/2/2025"_s);
  // A day cut to the month's end is not remembered: 31/1 becomes 28/2, and from there the next
  // month gives 28/3, not 31/3.
  EXPECT_EQ(siguiente(u"28/2/2025"_s, 4), u"28/3/2025"_s);
  EXPECT_EQ(siguiente(u"29/2/2024 10:30"_s, 1), u"28/2/2025 10:30"_s);
  EXPECT_EQ(siguiente(u"31/8/2024"_s, 2), u"28/2/2025"_s);
  EXPECT_EQ(siguiente(u"30/11/2024"_s, 3), u"28/2/2025"_s);
  EXPECT_EQ(siguiente(u"30/12/2024"_s, 5), u"6/1/2025"_s);
  EXPECT_EQ(siguiente(u"30/12/2024"_s, 0), u"30/12/2024"_s);

  const int inicio = texto_fecha_hora_a_n(u"1/1/2020 08:17"_s);
  // Periods 6, 7 and 8 step by a day, an hour and five minutes. They do not stop at the next step
  // after the start but run on until they reach the present.
  for (const auto& [periodo, paso] : {std::pair(6, 1440), std::pair(7, 60), std::pair(8, 5)}) {
    int n = inicio;
    calcular_siguiente_periodo(n, periodo);
    // The steps stay in line with the start: an hourly period begun at 08:17 falls at 17 minutes
    // past.
    EXPECT_EQ((n - inicio) % paso, 0);
    EXPECT_GT(n, tiempo_sistema_n_minutos() - 1);
    EXPECT_LE(n, tiempo_sistema_n_minutos() + paso);
  }
}

TEST_F(Fechas, PeriodsBeginAndEnd)
{
  EXPECT_EQ(texto_fecha_a_primer_dia_mes(u"15/2/2024"_s), u"1/2/2024"_s);
  EXPECT_EQ(texto_fecha_a_ultimo_dia_mes(u"15/2/2024"_s), u"29/2/2024"_s);
  EXPECT_EQ(texto_fecha_a_ultimo_dia_mes(u"15/2/2023"_s), u"28/2/2023"_s);
  EXPECT_EQ(texto_fecha_a_ultimo_dia_mes(u"15/13/2023"_s), QString());
  // Half-years, quarters and years come back with a two-digit year, while the functions for months
  // above write four digits.
  EXPECT_EQ(texto_fecha_a_primer_dia_semestre(u"31/12/2024"_s), u"1/7/24"_s);
  EXPECT_EQ(texto_fecha_a_primer_dia_trimestre(u"31/5/2024"_s), u"1/4/24"_s);
  EXPECT_EQ(texto_fecha_a_ultimo_dia_trimestre(u"1/4/2024"_s), u"30/6/24"_s);
  EXPECT_EQ(texto_fecha_a_primer_dia_anno(u"1/4/2024"_s), u"1/1/24"_s);
  EXPECT_EQ(texto_fecha_a_ultimo_dia_anno(u"1/4/2024"_s), u"31/12/24"_s);
}

TEST_F(Fechas, DatesAreWrittenInFiguresAndWords)
{
  const QString fecha = u"5/3/2024"_s, con_hora = u"5/3/2024 09:07"_s;
  // The hour is carried along, and each part is filled up to two digits.
  EXPECT_EQ(texto_fecha_a_ddmmaa_con_guiones(con_hora), u"05-03-24 09:07"_s);
  EXPECT_EQ(texto_fecha_a_aammdd_con_guiones_sin_dos_puntos(con_hora), u"24-03-05 09.07"_s);
  EXPECT_EQ(texto_fecha_a_ddmmaa_con_guiones(u"3/2024"_s), u"01-03-24"_s);
  EXPECT_EQ(texto_fecha_a_ddmmaa_con_guiones(u"5"_s), QString());
  EXPECT_EQ(FechaALargoFormatoImpreso(1, fecha), u"5 March 2024"_s);
  EXPECT_EQ(FechaALargoFormatoImpreso(2, fecha), u"5 of March of 2024"_s);
  EXPECT_EQ(FechaALargoFormatoImpreso(3, fecha), u"05/03/2024"_s);
  EXPECT_EQ(FechaALargoFormatoImpreso(4, fecha), u"03/05/2024"_s);
  EXPECT_EQ(FechaALargoFormatoImpreso(5, fecha), u"2024/03/05"_s);
  EXPECT_EQ(FechaALargoFormatoImpreso(0, {}), QString());
  EXPECT_EQ(texto_mm_aaaa_a_nombre_mes_corto_aaaa(u"2/2024"_s), u"Feb 2024"_s);
  EXPECT_EQ(texto_nombre_mes_corto_aaaa_a_dd_mm_aaaa(u"Feb 2024"_s), u"1/2/2024"_s);
  EXPECT_EQ(nombre_mes_a_numero(u"december"_s), 12);
  EXPECT_EQ(texto_fecha_a_dia_semana_largo_dia(fecha), u"Tuesday 5"_s);
  EXPECT_EQ(texto_fecha_a_dia_semana_largo(u""_s), QString());
  // Reads the sorting key back into a date, blanks included.
  EXPECT_EQ(texto_aaaammdd_a_dd_mm_aaaa(u"2024 3 5"_s), fecha);

  EXPECT_EQ(TextoRelacionFechas(u"10/3/2024"_s, u"10/3/2024"_s), u"Today"_s);
  EXPECT_EQ(TextoRelacionFechas(u"10/3/2024"_s, u"11/3/2024"_s), u"Tomorrow"_s);
  // 10/3/2024 was a Sunday, so the 8th is the Friday just past and is called by its weekday. A day
  // seven weeks back is given by its date.
  EXPECT_EQ(TextoRelacionFechas(u"10/3/2024"_s, u"8/3/2024"_s), u"Last friday"_s);
  EXPECT_EQ(TextoRelacionFechas(u"10/3/2024"_s, u"20/1/2024"_s), u"The 20/1/2024"_s);
}

TEST_F(Fechas, DatesFollowTheCompanysOrder)
{
  // While orden_fecha_interfaz is false, the text passes through unchanged.
  EXPECT_EQ(FechaAInterfaz(u"5/3/2024"_s), u"5/3/2024"_s);
  orden_fecha_interfaz = true;
  separador_fecha_interfaz = u"-"_s;
  fecha_interfaz_mes_primero = true;
  // Only the date is turned round and given the new separator; the hour stays as it is.
  EXPECT_EQ(FechaAInterfaz(u"5/3/2024 10:00"_s), u"3-5-2024 10:00"_s);
  EXPECT_EQ(FechaDesdeInterfaz(u"3-5-2024 10:00"_s), u"5/3/2024 10:00"_s);
  EXPECT_EQ(texto_fecha_a_ddmmaa_interfaz(u"5/3/2024"_s), u"03-05-24"_s);
  EXPECT_EQ(texto_fecha_hora_a_date_time_interfaz(u"3-5-2024"_s), texto_fecha_hora_a_date_time(u"5/3/2024"_s));
  fecha_interfaz_mes_primero = false;
  fecha_interfaz_anno_primero = true;
  EXPECT_EQ(FechaDesdeInterfaz(FechaAInterfaz(u"5/3/2024"_s)), u"5/3/2024"_s);
  // The short form follows the order too: with the year first, 5/3/2024 becomes 24-03-05.
  EXPECT_EQ(texto_fecha_a_ddmmaa_interfaz(u"5/3/2024"_s), u"24-03-05"_s);
}

TEST_F(Fechas, DatesAndTimesHaveValues)
{
  // Values count in days, with 1/1/1900 as 2 and noon adding a half. An empty text gives the same
  // 2 as that day.
  EXPECT_EQ(texto_fecha_hora_a_date_time({}), 2);
  EXPECT_EQ(texto_fecha_hora_a_date_time(u"1/1/1900 12:00"_s), 2.5);
  EXPECT_EQ(date_time_a_texto_fecha_hora(texto_fecha_hora_a_date_time(u"5/3/2024 9:07"_s)), u"05/03/2024 09:07:00"_s);
  // Without a fraction of a day no hour is written, so a midnight typed by the user cannot be told
  // from a bare date.
  EXPECT_EQ(date_time_a_texto_fecha_hora(texto_fecha_hora_a_date_time(u"5/3/2024"_s)), u"05/03/2024"_s);
  // Most minutes have no exact binary fraction of a day, so cutting instead of rounding would lose
  // a minute here and there.
  for (int minuto = 0; minuto < 1440; ++minuto)
    ASSERT_EQ(time_a_texto_hora(minuto / 1440.0), QTime(0, 0).addSecs(minuto * 60).toString(u"HH:mm"_s));
  EXPECT_EQ(time_a_texto_hora(1.5), u"36:00"_s) << "a span may last for days";
  // Rounding has to carry into the hour: 1.995 hours are 119.7 minutes, hence 120 and "2:00", not
  // "1:60". In "-0:30" the hour is 0 and cannot bear the sign, which must still appear.
  for (const auto& [horas, texto] : {std::pair(1.995, u"2:00"_s), std::pair(1.5, u"1:30"_s), std::pair(0.05, u"0:03"_s),
                                     std::pair(-0.5, u"-0:30"_s), std::pair(30.0, u"30:00"_s)})
    EXPECT_EQ(texto_horas_decimal_a_hhmm(horas), texto);
  EXPECT_EQ(texto_hora_a_decimal(u"1:30"_s), 1.5);
}

TEST_F(Fechas, TypedTimesAreReadOrRefused)
{
  // Figures without a separator give their last two to the minutes: 815 is 08:15. After a colon
  // one figure is enough, but "8.5" is refused here, although texto_hora_a_hhmm reads such a point
  // as minutes.
  const std::map<QString, QString> casos{{"8:15", "08:15"}, {"8.15", "08:15"}, {"815", "08:15"}, {"0005", "00:05"},
                                         {" 8 ", "08:00"},  {"8:5", "08:05"},  {"8.5", ""},      {"8h15", ""},
                                         {"9:30 pm", ""},   {"24:00", ""},     {"12:60", ""},    {"", ""}};
  // An invalid QTime is written as an empty text, so "" in the table stands for a refusal.
  for (const auto& [escrita, hora] : casos)
    EXPECT_EQ(leer_hora_escrita(escrita).toString("HH:mm"), hora) << escrita.toStdString();
}
