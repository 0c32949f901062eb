/*
 * Checks the reading and writing of sizes, hours, weights, costs and coded items as text. Stored
 * sizes are metric, and the interface functions turn them into inches or pounds according to two
 * global flags. Many checks therefore make the round trip from stored to shown and back, where a
 * figure must not drift.
 */
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "estimation/pru.h"
#include "support/tablas.h"

namespace
{
// Inches and pounds for one test.
struct TPulgadas {
  // The flags are global, so the destructor resets them even when a test returns early. It sets
  // them to false rather than to their former values, so a nested object would end imperial mode
  // for the outer one.
  TPulgadas() { medidas_pulgadas = medidas_usa = true; }
  ~TPulgadas() { medidas_pulgadas = medidas_usa = false; }
};
}

TEST(Medidas, SizesAsPeopleWriteThem)
{
  struct {
    const char *texto, *normal, *alto, *ancho;
  } const casos[] = {{" A4 297x210 ", "297x210", "297", "210"},
                     {"21 por 29,7 cm", "21 x 29,7", "21", "29,7"},
                     {"70X100", "70X100", "70", "100"},
                     {"152", "152", "152", ""},
                     {"8 1/2\" x 11\"", "8-1/2 x 11", "8-1/2", "11"},
                     {"A4", "", "", ""}};
  for (const auto& c : casos) {
    EXPECT_EQ(extraer_dimensiones(c.texto), c.normal);
    EXPECT_EQ(AltoFormato(c.texto), c.alto);
    EXPECT_EQ(AnchoFormato(c.texto), c.ancho);
  }
  EXPECT_TRUE(a_dimensiones_validas("21x29,7 cm"));
  EXPECT_FALSE(a_dimensiones_validas("8x11 in")) << "it would be one of 8 x 11 cm";
  // Sides are compared in either order and equal ones pass: 100x70 turned is 70x100.
  EXPECT_TRUE(a_ambas_dimensiones_menores("100x70", "70x100"));
  EXPECT_TRUE(a_dimensiones_mayores("71x100", "70x100"));
  // Both sides exceed the double here, 210 over 100 and 297 over 140, while 52x72 is merely a
  // little larger.
  EXPECT_TRUE(a_dimensiones_mayores_del_doble("210x297", "50x70"));
  EXPECT_FALSE(a_dimensiones_mayores_del_doble("52x72", "50x70"));
  EXPECT_TRUE(a_dimensiones_menores("60", "152"));
  EXPECT_FALSE(a_tintas_validas("4+x"));
  EXPECT_EQ(a_suma_tintas("4+1"), 5);
}

TEST(Medidas, BetweenTwoFiguresTheHourPartsThemFromTheMinutes)
{
  const std::map<QString, QString> casos{{"1h30", "1:30"}, {"0 H 15", "0:15"}, {"1,5 h", "1,5"}, {"1:30h", "1:30"},
                                         {"2", "2"},       {"1hh30", "1hh30"}, {"h", "h"}};
  for (const auto& [escritas, horas] : casos) EXPECT_EQ(HorasSinLetra(escritas), horas);
}

TEST(Medidas, InchesComeBackAsTheyWereStored)
{
  const TPulgadas imperial;
  // 31.75 / 2.54 is 12.5 and 48.26 / 2.54 is 19; halves are shown as fractions.
  EXPECT_EQ(FormatoAInterfaz("31.75x48.26"), "12-1/2x19");
  EXPECT_EQ(FormatoAInterfaz("<Propose>"), "<Propose>");
  EXPECT_EQ(textoan(AltoFormato(FormatoADisco("17 1/2 x 22 1/2"))), 44.45);
  // A metric paper and its halves still match after somebody has looked at them in inches.
  for (const char* medida : {"70x100", "50x70", "A4 21x29.7", "152"})
    EXPECT_EQ(FormatoADisco(FormatoAInterfaz(medida)), medida);
  EXPECT_EQ(FormatoADisco(FormatoAInterfaz("21x29.7").replace("x", " x ")), "21x29.7") << "typed with blanks";
  // The sheet is exactly two pieces high, 6.125 against 2 x 3.0625 inches, so careless rounding on
  // the way to centimetres would lose the second piece.
  const TMedida pieza = LeerMedida(FormatoADisco("3-1/16 x 5")), hoja = LeerMedida(FormatoADisco("6-1/8 x 5"));
  EXPECT_EQ(encajar(hoja.alto, hoja.ancho, pieza, 0, ENCAJE_DERECHO).piezas, 2);
}

TEST(Medidas, PoundsAndFeetOnlyForTheirUnits)
{
  const QString guardado = CosteADisco(CosteAInterfaz("2,5", "LIBRA"), "LIBRA");
  EXPECT_NEAR(textoan(guardado), 2.5, 1e-5);
  EXPECT_NEAR(textoan(CantidadADisco(UnidadesAInterfaz("10", "PIE"), "PIE")), 10, 0.01);
  EXPECT_EQ(CosteAInterfaz("2,5", "KG"), "2,5");
  EXPECT_EQ(UnidadesAInterfaz("10", "HOJA"), "10");
  EXPECT_EQ(KgsAInterfaz("100"), "100");
  // Everything above ran in metric and everything below runs in imperial, so moving a check across
  // this line changes its answer: 100 kg stays 100 above and becomes 220,46 below.
  const TPulgadas imperial;
  EXPECT_EQ(KgsAInterfaz("100"), "220,46");
  EXPECT_EQ(MetrosAInterfaz(""), "");
  EXPECT_EQ(a_texto_interfaz_a_texto_unidad_medida(a_texto_unidad_medida_a_texto_interfaz("LIBRA")), "LIBRA");
  EXPECT_EQ(a_texto_a_unidad_medida("bag"), int(TUnidad::Unidad));
}

// A sheet of a carbonless set is named by its colour and place: its 20 pounds are those of the carbonless ream.
TEST(Medidas, CarbonlessSheetsWeighByTheirOwnReam)
{
  CargarTablas({"gp"});
  const TPulgadas imperial;
  for (const char* papel : {"White Top", "Carbonless White Top", "Carbonless"}) {
    EXPECT_EQ(GramajeDesdePeso(papel, "20"), "75,19") << papel;
    EXPECT_EQ(PesoDesdeGramaje(papel, "75.19"), "20") << papel;
  }
  // The same 75.19 that is 20 pounds on the carbonless ream is 46,2 on this one.
  EXPECT_EQ(PesoDesdeGramaje("White", "75.19"), "46,2");
  r_vaciar_tabla_relaciones();
}

TEST(Medidas, LettersAndItems)
{
  EXPECT_EQ(ActualizarAtributo("in", "U", true), "Uin");
  EXPECT_EQ(ActualizarAtributo("in", "I", true), "in");
  EXPECT_EQ(ActualizarAtributo("in", "N", false), "I");

  QString texto = "EF atmp(9) tmp(0,25)";
  // The name must not be the tail of a longer one, so atmp(9) is passed over, and so is 15(200)
  // when 5 is sought below. A single capital in a run of letters, like the H of PTH(3), is still
  // found.
  EXPECT_EQ(leer_parametro_funcion(texto, "tmp"), "0,25");
  EXPECT_TRUE(reemplazar_parametro_funcion(texto, "TMP", "1"));
  EXPECT_EQ(texto, "EF atmp(9) TMP(1)");
  EXPECT_EQ(leer_parametro_funcion("PTH(3)O", "H"), "3");
  QString ordenes = "15(200)";
  EXPECT_TRUE(reemplazar_parametro_funcion(ordenes, "5", "80"));
  EXPECT_EQ(ordenes, "15(200) 5(80)");
  // An item that no longer fits leaves the others whole.
  QString lleno = QString(95, 'x');
  // Adding the item would take the text past 100 characters, so the call refuses and leaves it
  // untouched.
  EXPECT_FALSE(reemplazar_parametro_funcion(lleno, "123", "10"));
  EXPECT_EQ(lleno.size(), 95);
}
