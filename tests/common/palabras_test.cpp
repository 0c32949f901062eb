/*
 * Checks text built from values, such as numbers and amounts in Spanish words and plurals, and
 * then the checking and reshaping of mail addresses, codes, address lines and company initials.
 * The cases call the functions directly and compare whole texts, so blanks, accents and capitals
 * count. The address lines are split into four strings and joined again, which shows whether
 * anything was lost on the way.
 */
#include <gtest/gtest.h>

#include "common/comprobaciones.h"
#include "common/palabras.h"
#include "common/textos.h"
#include "support/mostrar.h"

TEST(Palabras, NumbersAreSpelledOut)
{
  // Form 1 is the number on its own (uno), 2 goes before a masculine noun (un) and 0 is feminine
  // (una). The feminine reaches the hundreds and the thousands too, as 201001 shows, while 21000
  // shortens to veintiun even in form 1. The sign is not written: -5 gives cinco.
  const struct {
    int n, forma;
    const char* texto;
  } CASOS[] = {{0, 1, "cero"},
               {1, 1, "uno"},
               {1, 2, "un"},
               {1, 0, "una"},
               {21, 1, "veintiuno"},
               {22, 1, "veintidós"},
               {32, 1, "treinta y dos"},
               {40, 1, "cuarenta"},
               {100, 1, "cien"},
               {101, 1, "ciento uno"},
               {500, 1, "quinientos"},
               {500, 0, "quinientas"},
               {1000, 1, "mil"},
               {21000, 1, "veintiun mil"},
               {201001, 0, "doscientas una mil una"},
               {1000000, 1, "un millón"},
               {2300000, 1, "dos millones trescientos mil"},
               {-5, 1, "cinco"}};
  for (const auto& c : CASOS) EXPECT_EQ(entero_a_letras(c.n, c.forma), c.texto);
}

TEST(Palabras, AmountsAreSpelledOut)
{
  // The first argument is the gender of the currency, 0 feminine and 1 masculine. With no cents,
  // that part is left out altogether.
  EXPECT_EQ(importe_a_letras(0, "pesetas", "céntimos", 21), "veintiuna pesetas");
  EXPECT_EQ(importe_a_letras(0, "pesetas", "céntimos", 21.5), "veintiuno pesetas con cincuenta céntimos");
  // A unit that is a fraction such as /100 takes the cents in figures and without a blank.
  EXPECT_EQ(importe_a_letras(1, "euros", "/100", 12.05), "doce euros con 5/100");
  EXPECT_EQ(importe_a_letras(1, "euros", "céntimos", -12.5), "doce euros con cincuenta céntimos");
  // Rounding to cents comes before the split into euros and cents. Otherwise 1.999 would leave one
  // euro and a hundred cents.
  EXPECT_EQ(importe_a_letras(1, "euros", "céntimos", 1.999), "dos euros");
  EXPECT_EQ(importe_a_letras(1, "euros", "céntimos", 1234.99),
            "mil doscientos treinta y cuatro euros con noventa y nueve céntimos");
}

// With the English string table of the program.
TEST(Palabras, PluralsAreFormed)
{
  // Texts in capitals and abbreviations with a point stay as they are; an empty text stays empty.
  const std::pair<const char*, const char*> CASOS[] = {{"ID Operación", "IDs de operación"},
                                                       {"Valor pedido", "Valor pedidos"},
                                                       {"Importe total", "Importes total"},
                                                       {"Precio unit.", "Precio unit."},
                                                       {"UNITS", "UNITS"},
                                                       {"DT", "DT"},
                                                       {"Customer", "Customers"},
                                                       {"", ""}};
  for (const auto& [uno, varios] : CASOS) EXPECT_EQ(plural(uno), varios);
  EXPECT_EQ(componer_singular_plural("Hora", 1), "1 Hora");
  // Only 1 takes the singular: 2.5 and 0 take the plural. The number is written with the current
  // decimal separator.
  EXPECT_EQ(componer_singular_plural("Hora", 2.5), "2,5 Horas");
  EXPECT_EQ(componer_singular_plural_indicado("child", "children", 0), "0 children");
  // The article comes back in lower case, whatever case it had.
  EXPECT_EQ(texto_con_numero("el", 3), "los");
  EXPECT_EQ(texto_con_numero("La", 2), "las");
  EXPECT_EQ(texto_con_numero("complete", 2), "completes");
  EXPECT_FALSE(es_femenino("Operación"));
}

TEST(Comprobaciones, MailAddressesAreChecked)
{
  // A name before an address in angle brackets is accepted, and so is a point just before the @.
  for (const char* bueno : {"ana@taller.es", "ana.@taller.es", "Ana Gil <ana@taller.es>", "ana@taller.online",
                            "ana+facturas@sub.taller.com"}) {
    EXPECT_TRUE(EMailValido(bueno)) << bueno;
  }
  // The refused ones include two points together, an ending of a single letter, a final point, and
  // a plus sign after the @, which is allowed only before it.
  for (const char* malo : {"", "ana", "ana@taller", "ana@.es", "ana..b@taller.es", "@taller.es", "ana@taller.e",
                           "ana@taller.es.", "ana b@taller.es", "ana@taller+.es", "x.y@taller", "<>"}) {
    EXPECT_FALSE(EMailValido(malo)) << malo;
  }
  // One address stands twice and holds a plus sign: both copies must go, with the sign taken as a
  // plain character.
  const QString anulado = AnularTodosEMails("de ana+1@taller.es a luis@taller.es, ana+1@taller.es");
  EXPECT_FALSE(ten("@", anulado) || ten("ana", anulado) || ten("luis", anulado)) << anulado.toStdString();
  EXPECT_FALSE(email_anulado);
  // An @ between blanks belongs to no address, but it must disappear as well.
  EXPECT_FALSE(ten("@", AnularTodosEMails("a @ b")));
}

TEST(Comprobaciones, CodesAreChecked)
{
  // The number is filled with zeros to eight digits and keeps at most ten: the eleven digits of
  // 12345678901 lose the last one.
  EXPECT_EQ(ComponerCodigoFacturaAlbaran("1", "15"), "1-00000015");
  EXPECT_EQ(ComponerCodigoFacturaAlbaran("1", "123456789"), "1-123456789");
  EXPECT_EQ(ComponerCodigoFacturaAlbaran("1", "12345678901"), "1-1234567890");
  // The empty input mask, only blanks and dashes, counts as no account number.
  EXPECT_EQ(NumeroCuentaQuizasVacio("    -    -  -"), "");
  EXPECT_EQ(SemiocultarNumeroCuenta("ES12 3456"), "ES12 ****");
  // Blanks, brackets, dashes and points go only from between the digits of a number. The opening
  // bracket stays because a blank precedes it, and A4-5 stays because it begins with a letter.
  EXPECT_EQ(NormalizarNumerosTelefono("Tel. (91) 123-45.67, ext. A4-5 o 600 11 a"),
            "Tel. (91123456"
            "7, ext. A4-5 o 60011 a");
  EXPECT_EQ(AnadirQuizasCasilla("Corte", true, true), "Corte [             ]");
}

TEST(Comprobaciones, FourLinesAreTaken)
{
  QString a, b, c, d;
  // Lines break at blanks and hold at most the given width: adding 12 to Calle Mayor would make 14
  // characters, so it moves to the second line.
  StringACuatroLineas("  Calle Mayor 12 bajo izquierda ", 12, a, b, c, d);
  EXPECT_EQ(QStringList({a, b, c, d}), QStringList({"Calle Mayor", "12 bajo", "izquierda", ""}));
  EXPECT_EQ(CuatroLineasAString(a, b, c, d), "Calle Mayor 12 bajo izquierda");
  // A word longer than the line is cut at the width: ten letters go on one line, and the other six
  // share the next with fin.
  StringACuatroLineas("ver abcdefghijklmnop fin", 10, a, b, c, d);
  EXPECT_EQ(QStringList({a, b, c, d}), QStringList({"ver", "abcdefghij", "klmnop fin", ""}));
  StringACuatroLineas("aaaaaa bbbbbb cccccc dddddd eeeeee", 10, a, b, c, d);  // by whole words, the last would be lost
  // Five words of six letters would need five lines of ten, so words are cut here. Blanks are
  // removed before comparing because joining the lines may add some inside a word.
  EXPECT_EQ(QString(a + b + c + d).remove(u' '), "aaaaaabbbbbbccccccddddddeeeeee");
  // Whole words just fit at width 8: Size:, 29,7 x, 21 cm, and 115 g/m², so joining them restores
  // the text.
  StringACuatroLineas("Size: 29,7 x 21 cm, 115 g/m²", 8, a, b, c, d);
  EXPECT_EQ(CuatroLineasAString(a, b, c, d), "Size: 29,7 x 21 cm, 115 g/m²");
  // All four strings must be emptied, with nothing left from the previous call.
  StringACuatroLineas("", 10, a, b, c, d);
  EXPECT_EQ(a + b + c + d, "");
}

TEST(Comprobaciones, InitialsAreTaken)
{
  // Initials in brackets win over the words of the name. Otherwise up to three words give a letter
  // each: del, y, Hnos. and company forms such as S.A. are passed over, but de counts, hence IDL.
  // A single long word gives GRF. A name without letters gives the fixed QVX, while an empty one
  // stays empty.
  const std::pair<const char*, const char*> CASOS[] = {{"", ""},
                                                       {"GRAFICAS", "GRF"},
                                                       {"Gráficas Luna (GL)", "GL"},
                                                       {"Imprenta de Luna S.A.", "IDL"},
                                                       {"Talleres del Norte Unidos Hnos.", "TNU"},
                                                       {"Artes y Luna Hnos.", "AL"},
                                                       {"Norte Sur, S.L.", "NS"},
                                                       {"ACB", "ACB"},
                                                       {"A", "A"},
                                                       {"-", "QVX"}};
  for (const auto& [nombre, iniciales] : CASOS) EXPECT_EQ(ExtraerInicialesEmpresa(nombre), iniciales) << nombre;
  // The letters repeat in a cycle to fill seven groups of three, each followed by a blank, 28
  // characters in all. An empty text also gives 28, but one with no usable letters gives nothing.
  EXPECT_EQ(GruposDeTres("ab"), "ABA BAB ABA BAB ABA BAB ABA ");
  EXPECT_EQ(GruposDeTres("").size(), 28);
  EXPECT_EQ(GruposDeTres("--"), "");
  // The length is 50 for short and long texts alike.
  EXPECT_EQ(RistraLetrasString("").size(), 50);
  EXPECT_EQ(RistraLetrasString("A customer's name that is longer").size(), 50);
}
