// What an open job costs, however it got there.
#include "admin/admin.h"
#include "estimation/empresa.h"
#include "estimation/registros.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "support/ventanas.h"

class TrabajoPrecio : public Empresa
{
protected:
  void TearDown() override
  {
    trabajo.Cerrar();
    Empresa::TearDown();
  }
  void abrir(const TPartes& partes, const QString& plantilla = {})
  {
    presupuesto(partes, plantilla);
    calcular();
  }
  void calcular()
  {
    ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
    ASSERT_TRUE(trabajo.Calcular()) << usuario.mensajes().join("|").toStdString();
  }
  // White and yellow sheets of a pad, with one plate for both.
  void talonario()
  {
    for (const char* papel : {"NCR-TOP", "NCR-MID"})
      presupuesto({{"Conjunto nº", "8"},
                   {"Cant. Acabado", "40x50"},
                   {"Dim. Acabado", "21x14.8"},
                   {"Tintas", "1+0"},
                   {"Caracteristicas", ultimo == 0 ? "PTH(2)O" : "PTH(2)"},
                   {"Impr.", "OFF52-2"},
                   {"Dim. Impresión", "32x44"},
                   {"Trabajo", ultimo == 0 ? "[Top]" : "[Mid]"},
                   {"Art.", papel}});
    calcular();
  }
  double escalado(const QString& cantidad, bool optimizar)
  {
    TEscalado e;
    e.cantidades = cantidad;
    e.optimizar_maquinas = optimizar;
    std::vector<tfila_escalado> filas;
    return trabajo.Escalar(e, filas) && filas.size() == 1 ? filas[0].importe : -1;
  }

  TUsuario usuario;
  TTrabajoAbierto trabajo;
};

// Whatever the user has typed counts for other quantities too, and for the same one exactly.
TEST_F(TrabajoPrecio, AScaledQuantityCostsWhatTheSheetSays)
{
  abrir({{"Cant. Acabado", "2000"},
         {"Dim. Acabado", "21x29.7"},
         {"Tintas", "4+4"},
         {"Impr.", "OFF52-4"},
         {"Tipo Soporte", "Coated matt"},
         {"Gr", "115"}},
        "GENERAL");
  trabajo.PonerParte(1, "Aumento", "400");
  trabajo.PonerParte(1, "Planchas", "12");  // four for another language
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_DOUBLE_EQ(escalado("2000", false), trabajo.Suma("TOTAL NETO"));
  const double doble = escalado("4000", false);
  trabajo.PonerParte(1, "Cant. Acabado", "4000");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Aumento"), "800");
  EXPECT_EQ(trabajo.Parte(1, "Planchas"), "12");
  EXPECT_DOUBLE_EQ(doble, trabajo.Suma("TOTAL NETO"));
  const QString maquina = trabajo.Parte(1, "Impr.");
  trabajo.PonerParte(1, "Impr.", "");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_DOUBLE_EQ(escalado("4000", true), trabajo.Suma("TOTAL NETO")) << maquina.toStdString();
}

// Sold for less than its lamination, which is done outside; then wanted without it, or in other numbers.
TEST_F(TrabajoPrecio, NoJobCostsLessThanNothing)
{
  abrir({{"Cant. Acabado", "100"},
         {"Dim. Acabado", "21x29.7"},
         {"Tintas", "4+4"},
         {"Impr.", "DIG-COL"},
         {"Tipo Soporte", "Coated matt"},
         {"Gr", "150"}});
  const auto plastificar = [&](const char* codigo, const char* descripcion) {
    trabajo.PonerParteParalela(1, "Operacion 2", codigo);
    trabajo.PonerParteParalela(1, "Descripcion 2", descripcion);
    ASSERT_TRUE(trabajo.Calcular());
  };
  plastificar("LAMINATING", "Laminating#");
  trabajo.PonerTotal("5");
  ASSERT_TRUE(trabajo.Calcular());
  const double dos_mil = escalado("2000", false);
  trabajo.PonerParte(1, "Cant. Acabado", "2000");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), trabajo.Suma("TOTAL"));
  EXPECT_EQ(dos_mil, trabajo.Suma("TOTAL"));
  trabajo.PonerParte(1, "Cant. Acabado", "100");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), 5);
  plastificar("", "");
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), trabajo.Suma("TOTAL"));
}

// The sheets of a pad share their plates as they are now, not as they were stored.
TEST_F(TrabajoPrecio, PadsShareTheirPlatesAfterAChange)
{
  talonario();
  EXPECT_EQ(trabajo.Parte(2, "Planchas"), "0");
  for (int i : {1, 2}) trabajo.PonerParte(i, "Tintas", "2+0");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Planchas"), "2");
  EXPECT_EQ(trabajo.Parte(2, "Planchas"), "0");
  EXPECT_DOUBLE_EQ(escalado("40", false), trabajo.Suma("TOTAL NETO"));
  EXPECT_DOUBLE_EQ(escalado("40", true), trabajo.Suma("TOTAL NETO"));
  trabajo.PonerParte(1, "Tintas", "1+0");  // the second keeps its two inks, and needs plates of its own
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(2, "Planchas"), "2");
}

// A sheet that goes into the folder as it is printed does so on another press, too.
TEST_F(TrabajoPrecio, ABrochureCostsTheSameByWhateverRoad)
{
  const TPartes folleto{{"Cant. Acabado", "2000x16"}, {"Caracteristicas", "PP"},
                        {"Dim. Acabado", "29.7x21"},  {"Tintas", "4+4"},
                        {"Art.", "MAT115-70"},        {"Impr.", "OFF52-4"}};
  abrir(folleto, "BROCHURE");
  trabajo.PonerParte(1, "Impr.", "OFF102-4");
  trabajo.PonerParte(1, "Dim. Impresión", "70x100");
  ASSERT_TRUE(trabajo.Calcular());
  const double total = trabajo.Suma("TOTAL NETO");
  EXPECT_EQ(trabajo.Parte(1, "Dim. Pliego"), "70x100");
  trabajo.Cerrar();

  TPartes directo = folleto;
  directo.back().second = "OFF102-4";
  directo.push_back({"Dim. Impresión", "70x100"});
  presupuesto(directo, "BROCHURE");
  ASSERT_TRUE(trabajo.Abrir(rpr1, "2/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_DOUBLE_EQ(trabajo.Suma("TOTAL NETO"), total);
  // One that the user has set stays.
  trabajo.PonerParte(1, "Dim. Pliego", "50x70");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Dim. Pliego"), "50x70");
  trabajo.PedirPrecio();
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Dim. Pliego"), "50x70");
}

TEST_F(TrabajoPrecio, AnEnvelopeThatWasOnlyTriedLeavesThePressItsMargins)
{
  abrir({{"Cant. Acabado", "1000"}, {"Dim. Acabado", "21x29.7"}, {"Tintas", "4+4"}, {"Art.", "MAT115-70"}});
  const QString margenes = trabajo.Parte(1, "Margenes");
  for (const char* papel : {"ENV-C5", "MAT115-70"}) {
    trabajo.PonerParte(1, "Art.", papel);
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(trabajo.Parte(1, "Margenes") == margenes, trabajo.Parte(1, "Art.") != "ENV-C5");
  }
}

// Sheets without inks of their own are printed in those of the job, not for nothing.
TEST_F(TrabajoPrecio, SheetsSetByHandHaveInks)
{
  abrir({{"Cant. Acabado", "2000x16"},
         {"Caracteristicas", "PP"},
         {"Dim. Acabado", "29.7x21"},
         {"Tintas", "4+4"},
         {"Art.", "MAT115-70"},
         {"Impr.", "OFF102-4"},
         {"Dim. Impresión", "70x100"}});
  const QString planchas = trabajo.Parte(1, "Planchas");
  trabajo.PonerParte(1, "Planas 1", "N/2/");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Planchas"), planchas);
}

// Codes are free texts: one with "/" does not mix up what is remembered of the last calculation.
TEST_F(TrabajoPrecio, ATypedCostOfAPaperStaysWhateverItsCode)
{
  tvalor papel;
  ASSERT_TRUE(leer_registro(rar, "Código", "MAT115-70", papel));
  r_evp_por_nombre(papel, rar, "Código", "MAT/115/70");
  bool ok = false;
  r_anadir_valor(rar, papel, ok);
  abrir({{"Cant. Acabado", "2000"},
         {"Dim. Acabado", "21x29.7"},
         {"Tintas", "4+4"},
         {"Art.", "MAT/115/70"},
         {"Impr.", "OFF52-4"}});
  trabajo.PonerParte(1, "Coste Un.", "9");
  trabajo.PedirPrecio();
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Coste Un."), "9");
  EXPECT_NEAR(textoan(trabajo.Parte(1, "Soporte")), 9 * textoan(trabajo.Parte(1, "Nº Kgs")), 0.01);
}

// A press sheet that the user has typed is proposed no press that cannot hold it, or is too large for it.
TEST_F(TrabajoPrecio, ASmallPressSheetNeedsASmallPress)
{
  abrir({{"Cant. Acabado", "900000"},
         {"Dim. Acabado", "10x15"},
         {"Tintas", "2+2"},
         {"Tipo Soporte", "Coated matt"},
         {"Gr", "115"},
         {"Dim. Impresión", "23x33"}});
  EXPECT_TRUE(trabajo.Parte(1, "Impr.").startsWith("OFF52")) << trabajo.Parte(1, "Impr.").toStdString();
}

// The press sheet was the program's idea: a larger job or another paper gets another one.
TEST_F(TrabajoPrecio, AProposedPressSheetGivesWay)
{
  abrir({{"Cant. Acabado", "2000"},
         {"Dim. Acabado", "21x29.7"},
         {"Tintas", "4+4"},
         {"Art.", "MAT115-70"},
         {"Impr.", "OFF102-4"},
         {"Margenes", "0/0/0/0/0/0"}});
  const QString pliego = trabajo.Parte(1, "Dim. Impresión");
  trabajo.PonerParte(1, "Art.", "MAT150-65");
  ASSERT_TRUE(trabajo.Calcular()) << pliego.toStdString();
  trabajo.PonerParte(1, "Dim. Acabado", "64x88");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(usuario.mensajes(), QStringList());
  trabajo.PonerParte(1, "Dim. Impresión", "45x64");  // typed: it stays, and the user is told
  EXPECT_FALSE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Falta().motivo, TParada::NoCabeAcabado);
  EXPECT_EQ(trabajo.Parte(1, "Dim. Impresión"), "45x64");
}

TEST_F(TrabajoPrecio, AProposedPressIsProposedAnewForOtherCopies)
{
  const TPartes folleto{{"Dim. Acabado", "21x29.7"}, {"Tintas", "4+4"}, {"Tipo Soporte", "Coated matt"}, {"Gr", "115"}};
  const auto con = [&](const char* copias, const QString& prensa = {}) {
    TPartes partes = folleto;
    partes.push_back({"Cant. Acabado", copias});
    if (!prensa.isEmpty()) partes.push_back({"Impr.", prensa});
    presupuesto(partes, "GENERAL");
    ASSERT_TRUE(trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR) && trabajo.Calcular());
  };
  const auto a_20000 = [&] {
    trabajo.PonerParte(1, "Cant. Acabado", "20000");
    EXPECT_TRUE(trabajo.Calcular());
    return trabajo.Suma("TOTAL NETO");
  };
  con("20000");
  const double nuevo = trabajo.Suma("TOTAL NETO");
  con("100");
  const QString prensa = trabajo.Parte(1, "Impr.");
  const double pocas = trabajo.Suma("TOTAL NETO");
  EXPECT_EQ(escalado("20000", true), nuevo);
  EXPECT_EQ(a_20000(), nuevo);
  trabajo.PonerParte(1, "Cant. Acabado", "100");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), pocas);

  con("100", prensa);  // the user's choice
  EXPECT_GT(a_20000(), nuevo);
  con("100");
  trabajo.PonerParte(1, "Estado", "L");  // the customer has the offer
  ASSERT_TRUE(trabajo.Guardar());
  ASSERT_TRUE(trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR));
  a_20000();
  EXPECT_EQ(trabajo.Parte(1, "Impr."), prensa);
  trabajo.DecidirPrecio(true);  // he wants the price of a new one
  EXPECT_EQ(a_20000(), nuevo);
}

// Another day, too. Who has chosen the press gets that one back.
TEST_F(TrabajoPrecio, ColourThatWasOnlyTriedLeavesTheJobAsItWas)
{
  tvalor vieja;
  ASSERT_TRUE(leer_registro(rop, "Operación", "DIG-BW", vieja));
  escribir(rop, vieja, {{"Operación", "OLD/BW"}, {"Coste Preparacion", "9"}});
  bool ok = false;
  r_anadir_valor(rop, vieja, ok);
  ASSERT_TRUE(ok);
  for (const char* elegida : {"", "OLD/BW"}) {
    presupuesto({{"Cant. Acabado", "250"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", "1+0"},
                 {"Impr.", elegida},
                 {"Tipo Soporte", "Digital"},
                 {"Gr", "100"}});
    const QString clave = enteroat(ultimo) + "/1";
    const auto con = [&](const char* tintas) {
      trabajo.PonerParte(1, "Tintas", tintas);
      ASSERT_TRUE(trabajo.Calcular()) << tintas;
    };
    ASSERT_TRUE(trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR) && trabajo.Calcular());
    const double total = trabajo.Suma("TOTAL NETO");
    const QString prensa = trabajo.Parte(1, "Impr.");
    EXPECT_EQ(prensa, elegida[0] ? elegida : "DIG-BW");
    for (const char* tintas : {"4+4", "4+0"}) {
      con(tintas);
      EXPECT_NE(trabajo.Parte(1, "Impr."), prensa);
    }
    ASSERT_TRUE(trabajo.Guardar());
    ASSERT_TRUE(trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR));
    con("1+0");
    EXPECT_EQ(trabajo.Parte(1, "Impr."), prensa);
    EXPECT_EQ(trabajo.Suma("TOTAL NETO"), total);
  }
}

TEST_F(TrabajoPrecio, OtherInksMayNeedAnotherPress)
{
  const auto con = [&](const char* tintas, const char* letras) {
    presupuesto({{"Cant. Acabado", "100"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", tintas},
                 {"Caracteristicas", letras},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"}});
    EXPECT_TRUE(trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR) && trabajo.Calcular());
    return trabajo.Suma("TOTAL NETO");
  };
  const auto cambiar = [&](const char* tintas) {
    trabajo.PonerTintas(1, tintas);
    EXPECT_TRUE(trabajo.Calcular());
    return trabajo.Suma("TOTAL NETO");
  };
  // As the wizard makes them: E asks for a press that prints in four colours.
  const double negro = con("1+0", "PG"), color = con("4+4", "PGE");
  EXPECT_EQ(cambiar("1+0"), negro);
  EXPECT_EQ(cambiar("4+4"), color);
  EXPECT_EQ(trabajo.Parte(1, "Caracteristicas"), "PGE");
  con("4+0", "PG");  // four spot colours, says the user
  for (const char* tintas : {"1+0", "4+0"}) cambiar(tintas);
  EXPECT_EQ(trabajo.Parte(1, "Caracteristicas"), "PG");
}

// Its plates may be there already: an order leaves its press only for inks that this one cannot print.
TEST_F(TrabajoPrecio, AWorkOrderChangesItsPressForItsInksOnly)
{
  presupuesto({{"Cant. Acabado", "250"},
               {"Dim. Acabado", "21x29.7"},
               {"Tintas", "1+0"},
               {"Tipo Soporte", "Digital"},
               {"Gr", "100"}});
  calcular();
  ASSERT_TRUE(trabajo.Guardar());
  trabajo.Cerrar();
  QString ot;
  ASSERT_TRUE(ApuntarTrabajo(rpr1, "1/1"));
  ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(ot), TOrdenCreada::SI);
  ASSERT_TRUE(trabajo.Abrir(rot, ot, TTrabajoAbierto::CAMBIAR));
  const double coste = trabajo.Suma("TOTAL");
  for (const auto& [copias, tintas, prensa] : {std::tuple{"250", "4+0", "DIG-COL"},
                                               {"20000", "4+1", "DIG-COL"},
                                               {"250", "2+1", "DIG-COL"},
                                               {"250", "1+0", "DIG-BW"}}) {
    trabajo.PonerParte(1, "Cant. Acabado", copias);
    trabajo.PonerParte(1, "Tintas", tintas);
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(trabajo.Parte(1, "Impr."), prensa) << tintas;
  }
  EXPECT_EQ(trabajo.Suma("TOTAL"), coste);
}

TEST_F(TrabajoPrecio, ColourThatWasOnlyTriedInASetWithATypedTotalLeavesNoColourPress)
{
  for (const char* nombre : {"[One]", "[Two]"})
    presupuesto({{"Conjunto nº", "8"},
                 {"Trabajo", nombre},
                 {"Cant. Acabado", "250"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", "1+0"},
                 {"Tipo Soporte", "Digital"},
                 {"Gr", "100"}});
  calcular();
  const QString prensa = trabajo.Parte(2, "Impr.");
  trabajo.PonerParte(2, "Tintas", "4+0");
  trabajo.PonerTotal("333,33");
  ASSERT_TRUE(trabajo.Calcular());
  trabajo.PonerParte(1, "Aumento", "700");
  ASSERT_TRUE(trabajo.Calcular());
  trabajo.PonerParte(2, "Tintas", "1+0");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(2, "Impr."), prensa);
}

// What rounding, or a while without printing, has left of a typed figure is not what the user has typed.
TEST_F(TrabajoPrecio, TypedFiguresComeBackWithTheJob)
{
  abrir({{"Cant. Acabado", "3000"},
         {"Dim. Acabado", "21x29.7"},
         {"Tintas", "4+4"},
         {"Impr.", "OFF52-4"},
         {"Art.", "MAT115-70"}},
        "GENERAL");
  tvalor& lineas = trabajo.Componente(1).paralelo;
  int corte = 1;
  while (lineas.texto(corte) != "GUILLOTINE" && corte < 100) corte += 7;
  lineas.poner(corte + 4, "1.75h");
  trabajo.PonerParte(1, "Planchas", "12");
  trabajo.PonerParte(1, "Aumento", "401");
  ASSERT_TRUE(trabajo.Calcular());
  const double total = trabajo.Suma("TOTAL NETO");
  for (const auto& [parte, otro, antes] :
       {std::tuple{"Cant. Acabado", "30", "3000"}, {"Tintas", "0+0", "4+4"}, {"Impr.", "DIG-COL", "OFF52-4"}}) {
    trabajo.PonerParte(1, parte, otro);
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_NE(trabajo.Suma("TOTAL NETO"), total) << parte;
    trabajo.PedirPrecio();  // twice the same
    const double una_vez = trabajo.Suma("TOTAL NETO");
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(trabajo.Suma("TOTAL NETO"), una_vez) << parte;
    trabajo.PonerParte(1, parte, antes);
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(trabajo.Parte(1, "Planchas"), "12") << parte;
    EXPECT_EQ(trabajo.Suma("TOTAL NETO"), total) << parte;
  }
}

TEST_F(TrabajoPrecio, TypedQuantitiesOfManyMaterialsComeBackToo)
{
  abrir({{"Cant. Acabado", "3100"}, {"Dim. Acabado", "21x29.7"}, {"Tintas", "4+4"}, {"Art.", "MAT115-70"}});
  for (int i = 1; i <= 7; ++i) {
    trabajo.PonerParte(1, "Variable " + enteroat(i), "BOX-A4");
    trabajo.PonerParte(1, "Cantidad " + enteroat(i), enteroat(100 + i));
  }
  for (const char* copias : {"3100", "700", "3100"}) {
    trabajo.PonerParte(1, "Cant. Acabado", copias);
    ASSERT_TRUE(trabajo.Calcular());
  }
  for (int i = 1; i <= 7; ++i) EXPECT_NEAR(textoan(trabajo.Parte(1, "Cantidad " + enteroat(i))), 100 + i, 0.001);
}

TEST_F(TrabajoPrecio, ASetRemembersItsAgreedTotal)
{
  talonario();
  trabajo.PonerTotal("333.33");
  ASSERT_TRUE(trabajo.Calcular());
  for (int i : {1, 2}) {
    trabajo.PedirPrecio();
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_DOUBLE_EQ(trabajo.Suma("TOTAL NETO"), 333.33) << i;
    EXPECT_TRUE(TotalFueEscrito(rpr1, trabajo.Componente(2).principal)) << i;
  }
}

TEST_F(TrabajoPrecio, WhatACardLacksIsToldOnceForAllComponentsAndQuantities)
{
  talonario();
  const TRegistro tinta(rar, "Código", TRegistro(rop, "Operación", "OFF52-2").texto("Articulo Tinta"));
  ASSERT_TRUE(bool(tinta));
  tinta.apuntar();
  bool ok = false;
  r_eliminar_valor_apuntado(rar, ok);
  trabajo.PonerTotal("333.33");  // priced twice to share it out
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_GT(escalado("80", false), 0);
  EXPECT_EQ(usuario.mensajes().size(), 1) << "he has just read it";
  ASSERT_TRUE(trabajo.Calcular());  // nothing is due
  EXPECT_GT(escalado("80", false), 0);
  EXPECT_EQ(usuario.mensajes().size(), 2);
}

// Whatever was tried before, a quote costs what a new one does.
TEST_F(TrabajoPrecio, AQuoteCostsWhatANewOneDoesByWhateverRoad)
{
  struct TCosa {
    const char* parte;
    QStringList valores;
  };
  const std::vector<TCosa> hoja{{"Cant. Acabado", {"50", "250", "1000", "5000", "20000"}},
                                {"Tintas", {"1+0", "1+1", "2+0", "4+0", "4+4", "5+0"}},
                                {"Dim. Acabado", {"21x29.7", "29.7x42", "10x15"}},
                                {"Gr", {"115", "150", "300"}}},
      folleto{{"Cant. Acabado", {"50x8", "1000x8", "1000x16", "5000x16", "5000x4"}},
              {"Tintas", {"1+1", "2+2", "4+4"}},
              {"Dim. Acabado", {"29.7x21", "21x14.8"}},
              {"Gr", {"115", "150"}}};
  uint32_t azar = 7;
  const auto una_de = [&](qsizetype n) { return qsizetype((azar = azar * 1664525 + 1013904223) >> 8) % n; };
  const auto abrir_nueva = [&](const TPartes& partes, bool paginado) {
    presupuesto(partes, paginado ? "BROCHURE" : "GENERAL");
    return trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR) && trabajo.Calcular();
  };
  for (int vez = 0; vez < 30; ++vez) {
    const bool paginado = vez % 3 == 0;
    const std::vector<TCosa>& cosas = paginado ? folleto : hoja;
    TPartes partes{{"Caracteristicas", paginado ? "PP" : "PG"}, {"Tipo Soporte", "Coated matt"}};
    for (const TCosa& c : cosas) partes.push_back({c.parte, c.valores[una_de(c.valores.size())]});
    ASSERT_TRUE(abrir_nueva(partes, paginado));
    QString camino = trabajo.Parte(1, "Impr.");
    for (int cambio = 0; cambio < 4; ++cambio) {
      const size_t cual = size_t(una_de(qsizetype(cosas.size())));
      QString& valor = partes[cual + 2].second = cosas[cual].valores[una_de(cosas[cual].valores.size())];
      trabajo.PonerParte(1, cosas[cual].parte, valor);
      if (QLatin1String(cosas[cual].parte) == "Gr")  // as the sheet does
        for (const char* papel : {"Art.", "Proveedor", "Dim. Soporte"}) trabajo.PonerParte(1, papel, {});
      ASSERT_TRUE(trabajo.Calcular());
      camino += " -> " + valor + ": " + trabajo.Parte(1, "Impr.");
    }
    const double total = trabajo.Suma("TOTAL NETO");
    ASSERT_TRUE(abrir_nueva(partes, paginado));
    EXPECT_EQ(total, trabajo.Suma("TOTAL NETO"))
        << camino.toStdString() << " / " << trabajo.Parte(1, "Impr.").toStdString();
  }
  EXPECT_EQ(usuario.mensajes(), QStringList());
}
