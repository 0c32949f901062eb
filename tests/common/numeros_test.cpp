/*
 * Checks how numbers become text, how texts are read back as numbers, and the text keys that sort
 * like numbers, mostly with tables of inputs and expected results. The formatter is also compared
 * over pseudo-random values with referencia, which rounds by its own method on the decimal text.
 * Results depend on shared globals for the decimal separator, the thousands separator and the
 * decimals of totals. A test that changes them puts them back through a scope guard, because the
 * tables elsewhere expect the comma.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <random>

#include "common/numeros.h"
#include "common/numeros_escritos.h"
#include "support/mostrar.h"

namespace
{

// Values over many magnitudes, as amounts, unit prices and raw doubles.
template <typename Prueba>
void con_valores_al_azar(Prueba prueba)
{
  // The fixed seed repeats the same values on each run with the same standard library, so a
  // failure can be reproduced.
  std::mt19937_64 azar(20170101);
  std::uniform_real_distribution<double> mantisa(-10, 10);
  std::uniform_int_distribution<int> exponente(-6, 12);
  // Magnitudes stay within 10 × 10^12. With at most four decimals the unscaled integer in
  // referencia stays near 10^17, which fits a quint64.
  for (int i = 0; i < 20000; ++i) prueba(mantisa(azar) * std::pow(10.0, exponente(azar)));
}

// The rule in plain arithmetic on texts: 18 digits first, then halves up.
QString referencia(double x, int decimales)
{
  char texto[64];
  const double magnitud = std::fabs(x);
  // Below 10 there is one integer digit, which also keeps zero away from log10. For 1234.5 the
  // logarithm is 3.09, so there are 3 + 1 = 4 digits.
  const int enteras = magnitud < 10 ? 1 : int(std::floor(std::log10(magnitud))) + 1;
  // Decimals fill up what the integer part leaves of 18 digits: 1234.5 has four integer digits and
  // gets 14 decimals.
  std::snprintf(texto, sizeof texto, "%.*f", 18 - enteras, magnitud);
  QString cifras = texto;
  const auto punto = cifras.indexOf(u'.') < 0 ? cifras.size() : cifras.indexOf(u'.');
  // Only the first dropped digit decides. 2.675 is stored as 2.67499999999999982, so with two
  // decimals the digit at index 1 + 2 + 1 is a 4 and the result stays 2,67. The size check covers
  // texts with no digit there.
  const bool sube = cifras.size() > punto + decimales + 1 && cifras[punto + decimales + 1] >= u'5';
  cifras = cifras.remove(punto, 1).left(punto + decimales);
  // Adding one to the digits without their point lets the carry run through nines: 9.999 with two
  // decimals leaves 999, which becomes 1000 and then 10,00.
  quint64 entero = cifras.toULongLong() + (sube ? 1 : 0);
  // Padding to one digit more than the decimals leaves a digit before the comma: 5 with two
  // decimals becomes 005 and then 0,05.
  cifras = QString::number(entero).rightJustified(decimales + 1, u'0');
  if (decimales > 0) cifras.insert(cifras.size() - decimales, u',');
  // The sign comes from x and not from the rounded result, so -0.0001 with three decimals gives
  // -0,000.
  return (x < 0 ? "-" : "") + cifras;
}

}  // namespace

// Halves go away from zero, as 0.125 and -0.125 show, but they are judged on the first 18 digits
// of the stored double. 1.005 is stored slightly below its half and gives 1,00.
TEST(Numeros, TextsAreRounded)
{
  const struct {
    int decimales;
    double x;
    const char* texto;
  } CASOS[] = {
      {2, 0.125, "0,13"},
      {2, 2.675, "2,67"},
      {2, 1.005, "1,00"},
      {2, -0.125, "-0,13"},
      {0, 2.5, "3"},
      {0, 0.5, "1"},
      {2, 9.995, "9,99"},  // stored below the half
      {2, 9.999, "10,00"},
      {2, 99999.996, "100000,00"},
      {2, 1.0 / 3, "0,33"},
      {2, 0, "0,00"},
      {3, 1234.5625, "1234,563"},
      {4, 0.00005, "0,0001"},
      {2, 123456789012.345, "123456789012,35"},  // 18 digits show ...345001
      {2, 1e17, "100000000000000000,00"},
      {1, 1e20, "100000000000000000000,0"},
      {20, 0.5, "0,50000000000000000000"},
      {2, -0.001, "0,00"},
      {3, -0.0001, "-0,000"},
  };
  for (const auto& c : CASOS) EXPECT_EQ(realat_ceros(0, c.decimales, c.x), c.texto) << c.x;

  // The first argument is a width filled with blanks on the left: 3,50 has four characters, so
  // four blanks precede it.
  EXPECT_EQ(realat_ceros(8, 2, 3.5), "    3,50");
  // NaN and infinity have no digits to show and must give an empty text.
  EXPECT_EQ(realat_total(std::nan("")), "");
  EXPECT_EQ(realat_total(HUGE_VAL), "");
  con_valores_al_azar([](double x) {
    // Two decimals are left out because there a negative value that rounds to zero loses its sign
    // (-0.001 gives 0,00), while referencia would keep it.
    for (const int decimales : {0, 3, 4}) ASSERT_EQ(realat_ceros(0, decimales, x), referencia(x, decimales)) << x;
  });
}

TEST(Numeros, NumbersAreWrittenInEachForm)
{
  // realat drops the zeros at the end of the decimals, and the separator too when no decimals
  // remain.
  EXPECT_EQ(realat(0, 2, 1.5), "1,5");
  EXPECT_EQ(realat(0, 2, 2), "2");
  EXPECT_EQ(realat(0, 2, -0.001), "0");
  // Without decimals the final zeros belong to the integer part and must stay.
  EXPECT_EQ(realat(0, 0, 100), "100");
  EXPECT_EQ(realat_limpio(-1e-12), "-0");
  // The sum is not exactly 0.3 in binary; the tiny excess must not reach the text.
  EXPECT_EQ(realat_limpio(0.1 + 0.2), "0,3");
  EXPECT_EQ(realat_precio_unitario(0.12345), "0,1235");
  EXPECT_EQ(realat_precio_unitario_dejando_decimales(2), "2,0000");
  // The second argument changes the precision: with 250 the percentage has two decimals, with 50
  // it has one.
  EXPECT_EQ(porcentaje_limpio(12.345, 250), "12,35");
  EXPECT_EQ(porcentaje_limpio(12.345, 50), "12,3");
  // The first argument asks for significant digits and the second caps the decimals. Six digits of
  // 1234.5678 leave two decimals. Integer digits are not cut, so 123456.7 gives 123457 though four
  // were asked, and 0.000123 stops at the fourth decimal.
  EXPECT_EQ(realat_significativos(6, 4, 1234.5678), "1234,57");
  EXPECT_EQ(realat_significativos(4, 4, 123456.7), "123457");
  EXPECT_EQ(realat_significativos(3, 4, 0.000123), "0,0001");
  EXPECT_EQ(realat_significativos(3, 4, 0), "0");
  // Grouping leaves the sign and the decimals alone: the three decimals 891 get no point.
  EXPECT_EQ(texto_numero_a_puntos("-1234567,891"), "-1.234.567,891");
  EXPECT_EQ(texto_numero_a_puntos("123"), "123");
  EXPECT_EQ(texto_numero_a_puntos("1234"), "1.234");
  // The text is right-aligned to the width and written with a point whatever separator it came
  // with. An empty text counts as zero, while an unreadable text or a percentage gives a single
  // blank.
  EXPECT_EQ(texto_numero_a_la_derecha("3,5", 8, 2), "    3.50");
  EXPECT_EQ(texto_numero_a_la_derecha("", 5, 1), "  0.0");
  EXPECT_EQ(texto_numero_a_la_derecha("x", 8, 2), " ");
  EXPECT_EQ(texto_numero_a_la_derecha("5%", 8, 2), " ");

  // The separator is shared with the other tests, so the comma returns however this one ends.
  const auto punto = qScopeGuard([] { separador_decimal = ","; });
  separador_decimal = ".";
  EXPECT_EQ(realat_total(1234.5), "1234.50");
  // The separator may have several characters and is inserted as it stands, blanks included.
  separador_decimal = " , ";
  EXPECT_EQ(realat_total(1.5), "1 , 50");
}

TEST(Numeros, InchesAreReadAndWritten)
{
  // A value close to a simple fraction is written as whole-fraction: 1.3334 becomes 1-1/3 and
  // 5.0004 becomes 5. When no fraction is near, as for 2.123, or the value is negative, it is
  // written with decimals.
  const std::pair<double, const char*> CASOS[] = {{2.5, "2-1/2"}, {0.375, "3/8"},       {1.3334, "1-1/3"},
                                                  {5.0004, "5"},  {2.123, "2,123"},     {-1.5, "-1,5"},
                                                  {0, "0"},       {10.0625, "10-1/16"}, {20.6667, "20-2/3"}};
  for (const auto& [x, texto] : CASOS) EXPECT_EQ(NumeroPulgadasAFraccional(x), texto);
}

TEST(Numeros, StoredNumbersAreRead)
{
  // Comma, point and apostrophe each serve as decimal separator, so 1.234 is not a thousand, and a
  // second separator makes the text unreadable. 1:30 counts as hours and minutes, 1 + 30/60 = 1.5.
  // Unreadable texts, division by zero and overflow all give 0, so a caller cannot tell them from
  // a stored zero. The text *III4 is the sort key that enteroat_ceros writes for -5.
  const std::pair<const char*, double> CASOS[] = {{"1,5", 1.5},
                                                  {"1.5", 1.5},
                                                  {"1'5", 1.5},
                                                  {" 1 , 5 ", 1.5},
                                                  {"3/2", 1.5},
                                                  {"2-3/4", 2.75},
                                                  {"1:30", 1.5},
                                                  {"12%", 12},
                                                  {"1.234,5", 0},
                                                  {"1/2/3", 0},
                                                  {"4/0", 0},
                                                  {"abc", 0},
                                                  {"", 0},
                                                  {"*III4", -5},
                                                  {"-1/2", 0.5},
                                                  {"-1:30", -0.5},
                                                  {".", 0},
                                                  {"-", 0},
                                                  {"+7", 7},
                                                  {".5", 0.5},
                                                  {"5.", 5},
                                                  {"1e3", 1000},
                                                  {"1,5E-2", 0.015},
                                                  {"1e", 0},
                                                  {"e5", 0},
                                                  {"1-2", 0},
                                                  {"1e999", 0},
                                                  {"1.234", 1.234},
                                                  {"1.234.567", 0},
                                                  {"5%%", 0},
                                                  {"12 h", 0},
                                                  {"*", 0},
                                                  {"**5", 0},
                                                  {"/", 0},
                                                  {"1/-", 0},
                                                  {"0,1", 0.1},
                                                  {"-0,07", -0.07},
                                                  {"1e300/1e-300", 0},
                                                  {"123456789012345678901", 123456789012345678901.0},
                                                  {"0.30000000000000004", 0.30000000000000004}};
  // The comparison is exact, so the reader has to give the very double meant: 0.30000000000000004
  // must not come back as 0.3.
  for (const auto& [texto, x] : CASOS) EXPECT_EQ(textoan(texto), x) << texto;

  EXPECT_EQ(textoan(QString(10000, u':')), 0);
  // The hour suffix is accepted only by this reader; textoan gives 0 for 12 h.
  EXPECT_EQ(textoan_sufijos("2,5h"), 2.5);
  EXPECT_EQ(textoan_sufijos("3 H"), 3);
  EXPECT_EQ(textoan_o_porcentaje("15 %"), 15);

  // Halves go to the even neighbour, 2,5 to 2 and 3,5 to 4, unlike in the formatting functions.
  // Values outside int stop at its limits. The lowest is written as a subtraction because
  // 2147483648 does not fit an int.
  const std::pair<const char*, int> ENTEROS[] = {
      {"2,5", 2}, {"3,5", 4}, {"-2,5", -2}, {"9999999999", 2147483647}, {"-9999999999", -2147483647 - 1}};
  for (const auto& [texto, n] : ENTEROS) EXPECT_EQ(textoae(texto), n) << texto;
}

TEST(Numeros, TypedNumbersAreReadOrRefused)
{
  using enum tnumero;
  // The same text is read by its kind. With a point for thousands, 1.250 is 1,25 as REAL, 1250 as
  // ENTERO and 1250,00 as TOTAL. As TOTAL, 1.25, 0.250 and 1250.500 keep their decimals, since
  // none of them is a proper group of thousands. When both separators occur, the last one marks
  // the decimals.
  const struct {
    const char* escrito;
    tnumero tipo;
    const char* leido;  // null: refused
  } CASOS[] = {
      {"1.250,50", REAL, "1250,50"},
      {"1,250.50", REAL, "1250,50"},
      {"1'250,5", REAL, "1250,5"},
      {"1.250.000", REAL, "1250000"},
      {"12,34,567.5", REAL, "1234567,5"},
      {"1.250", REAL, "1,25"},
      {"1.000", REAL, "1,00"},
      {"1.250", ENTERO, "1250"},
      {"1,250", ENTERO, nullptr},  // the decimal separator: not 1, and not 1250 either
      {"10,000", ENTERO, nullptr},
      {"12.500 ", ENTERO, "12500"},
      {"1.250", CUENTA, "1250"},
      {"1,250", CUENTA, nullptr},
      {"2,5", CUENTA, "2,5"},
      {"0.125", CUENTA, "0,125"},
      {"1 250", ENTERO, "1250"},
      {"2,0", ENTERO, "2"},
      {"0.250", TOTAL, "0,25"},
      {"1.250", TOTAL, "1250,00"},
      {"-1.250", TOTAL, "-1250,00"},
      {"1.25", TOTAL, "1,25"},
      {"1250.500", TOTAL, "1250,50"},
      {"160", TOTAL, "160,00"},
      {"0", REAL, "0"},
      {"0,00", REAL, "0,00"},
      {"+,5", REAL, ",5"},
      {"12 %", REAL, "12%"},
      {"12%", TOTAL, nullptr},
      {"12%", ENTERO, nullptr},  // overs of twelve sheets?
      {"1:30", REAL, "1:30"},
      {"2 3/4", REAL, "2-3/4"},
      {"3/4", REAL, "3/4"},
      {"1e3", ENTERO, "1000"},
      {"", REAL, nullptr},
      {"abc", REAL, nullptr},
      {".", REAL, nullptr},
      {"12 eur", TOTAL, nullptr},
      {"1.25.0", REAL, nullptr},
      {"1.250,500,000", REAL, nullptr},
      {"1,2.3", REAL, nullptr},
      {"1:x", REAL, nullptr},
      {"1/0", REAL, nullptr},
      {"-1:30", REAL, nullptr},
      {"<General>", REAL, nullptr},
  };
  for (const auto& c : CASOS) {
    const TNumeroEscrito n = leer_numero_escrito(c.escrito, c.tipo);
    EXPECT_EQ(n.valido, c.leido != nullptr) << c.escrito;
    // A refused row has a null pointer here, which Qt compares as an empty text, so n.texto must
    // be empty.
    EXPECT_EQ(n.texto, c.leido) << c.escrito;
    // The value must match what textoan later reads from the text. For refused rows both sides are
    // 0.
    if (c.tipo != TOTAL) EXPECT_EQ(n.valor, textoan(n.texto)) << c.escrito;
  }

  const auto restaurar = qScopeGuard([] {
    separador_decimal = ",", separador_millares = ".";
    decimales_totales = 2;
  });
  // With three decimals in totals, 1.250 is a complete amount and no longer means 1250.
  decimales_totales = 3;
  EXPECT_EQ(leer_numero_escrito("1.250", TOTAL).valor, 1.25);
  // With the separators exchanged and no kind given, a single comma before three digits could be
  // either, so it is refused and DosLecturas offers both readings. 1,25 and 0,250 can only be
  // decimals, and 1,250,000 only thousands.
  separador_decimal = ".", separador_millares = ",";
  EXPECT_EQ(leer_numero_escrito("1,250", ENTERO).valor, 1250);
  // Ten or ten thousand kilograms?
  for (const char* dudoso : {"1,250", "10,000", "-1,250"}) EXPECT_FALSE(leer_numero_escrito(dudoso).valido) << dudoso;
  EXPECT_EQ(DosLecturas("1,250"), "Write 1250 or 1.25.");
  EXPECT_EQ(DosLecturas("1,25"), "");
  EXPECT_EQ(leer_numero_escrito("1.250").texto, "1.25");
  EXPECT_EQ(leer_numero_escrito("1,25").texto, "1.25");
  EXPECT_EQ(leer_numero_escrito("0,250").texto, "0.25");
  EXPECT_EQ(leer_numero_escrito("1,250,000").valor, 1250000);
}

TEST(Numeros, NumbersComeBackAsTheyWere)
{
  con_valores_al_azar([](double x) {
    const QString total = realat_total(x);
    // Writing, reading and writing again must give the same text, or a stored total would drift
    // each time it is saved.
    ASSERT_EQ(realat_total(textoan(total)), total);
    // Rounding the number directly must give exactly the double that the written total reads as.
    ASSERT_EQ(real_total(x), textoan(total)) << x;
    // The remainder stays below 10^9 in magnitude and so fits an int, which values near 10^13
    // would not.
    const int n = int(std::fmod(x, 1e9));
    ASSERT_EQ(textoan(enteroat_ceros(n, 11)), n);
    ASSERT_EQ(textoan(enteroat(n)), n);
  });
}

TEST(Numeros, KeysSortLikeTheirNumbers)
{
  EXPECT_EQ(enteroat_ceros(42, 6), "000042");
  EXPECT_EQ(enteroat_ceros(-42, 6), "*III57");
  EXPECT_EQ(enteroat_ceros(-5, 5), "*III4");
  EXPECT_EQ(enteroat_ceros(-10, 5), "*II89");
  // A number longer than the width keeps its digits, but the eight-digit 20240512 is cut to its
  // last four.
  EXPECT_EQ(enteroat_ceros(123456, 4), "123456");
  EXPECT_EQ(enteroat_ceros(20240512, 4), "0512");
  // The list crosses each change that could upset the order: more digits, the sign, and zero.
  const int ORDEN[] = {-99999, -1000, -11, -10, -9, -1, 0, 1, 9, 10, 123456};
  for (size_t i = 1; i < std::size(ORDEN); ++i) {
    EXPECT_LT(enteroat_ceros(ORDEN[i - 1], 8), enteroat_ceros(ORDEN[i], 8));
  }
  // Sign and point are dropped and each digit is taken from nine, 1250 to 8749. A leading blank
  // counts as 0, so the second key is 92.
  EXPECT_EQ(texto_numero_complementario("-12.50"), "8749");
  EXPECT_EQ(texto_numero_complementario(" 7"), "92");
  // The character codes of each pair add up to 286 here: 65 with 221 and 32 with 254. Order is
  // thus reversed, and applying it twice restores the text.
  EXPECT_EQ(texto_complementario("A "), "Ýþ");
  EXPECT_EQ(texto_complementario(texto_complementario("Papel €")), "Papel €");
}
