#include "admin/admin.h"
#include "empresa.h"

namespace
{
// The presses, operations and papers of the worked examples, as cards.
class Costeo : public Empresa
{
protected:
  void SetUp() override
  {
    Empresa::SetUp();
    anadir(rop, {{"Operación", "OFFSET4"},
                 {"Atributos", "INA"},
                 {"Tipo Maquina", "OFFSET-PLI"},
                 {"Tipo Costes", "HORAS"},
                 {"Conf. Cuerpos", "4"},
                 {"Caracteristicas", "E"},
                 {"Cantidad Hasta 1", "2000"},
                 {"Precio 1", "4000"},
                 {"Cantidad Hasta 2", "10000"},
                 {"Precio 2", "8000"},
                 {"Precio 3", "8000"},
                 {"Tiempo Preparación", "0.1"},
                 {"Tiempo Prep. Impreso", "0.25"},
                 {"Coste Hora Prod.", "80"},
                 {"Coste Hora Prep.", "60"},
                 {"Coste Plancha", "9"},
                 {"Articulo Tinta", "INK20"},
                 {"Metros-Unid. Tinta", "350"},
                 {"Consumo Tinta Min.", "0.05"},
                 {"Aumento Fijo", "50"},
                 {"% Aumento", "3"},
                 {"Margenes", "1/0.5/0.5/0.5/0.4"},
                 {"Caracteristicas 2", "dma(52x74) dmi(21x28)"}});
    anadir(rop, {{"Operación", "CUTTING"},
                 {"Atributos", "P"},
                 {"Precio 1", "5000"},
                 {"Caracteristicas", "tmp(0.1)"},
                 {"Tiempo Preparación", "0.08"},
                 {"Coste Hora Prod.", "30"}});
    anadir(rop, {{"Operación", "FOLD"},
                 {"Atributos", "H"},
                 {"Precio 1", "4000"},
                 {"Tiempo Preparación", "0.33"},
                 {"Coste Hora Prod.", "35"}});
    anadir(rar, {{"Código", "INK20"}, {"Unidad Medida", "KG"}, {"Coste Medio", "20"}, {"Atributos", "N"}});
    anadir(rar, {{"Código", "P135"},
                 {"Tipo Soporte", "Test matt"},
                 {"Gramaje", "135"},
                 {"Dim. Soporte", "70x100"},
                 {"Unidad Medida", "KG"},
                 {"Coste Medio", "0.95"}});
  }
  void folleto()
  {
    presupuesto({{"Cant. Acabado", "5000"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", "4+4"},
                 {"Dim. Impresión", "50x70"},
                 {"Impr.", "OFFSET4"},
                 {"Tiro/Retiro", "N"},
                 {"% Mancha", "30"},
                 {"Art.", "P135"}});
    poner_linea(0, {"CUTTING", "Cutting#"});
    poner_linea(1, {"FOLD", "Folding#"});
  }
};
}

TEST_F(Costeo, ALeafletInItsRecords)
{
  folleto();
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL"), "374,08");
  EXPECT_EQ(leer("TOTAL NETO"), "523,71");
  EXPECT_EQ(leer("P-U"), "0,1047");
  EXPECT_EQ(leer("Margenes"), "1/0,5/0,5/0,5/0,4/0/A");
  EXPECT_EQ(leer("Impreso De"), "4");
  EXPECT_EQ(leer("Cant. Impr."), "1338");
  EXPECT_EQ(leer("Nº Metros"), "");
  EXPECT_EQ(leer("FB I"), "0");
  EXPECT_EQ(linea("OFFSET4", 2), "2676");
  EXPECT_EQ(linea("OFFSET4", 6), "112,60");
  EXPECT_EQ(linea("FOLD", 4), "1,25h");
  EXPECT_EQ(linea("FOLD", 1), "Folding");
  // Nothing changes when nothing was changed.
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL NETO"), "523,71");
}

TEST_F(Costeo, TypedFiguresStayAndGrowWithTheJob)
{
  folleto();
  ASSERT_TRUE(calcular_apuntado());
  poner_linea(1, {"FOLD", "Folding", "2500"});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(linea("FOLD", 2), "2500");
  cambiar(rpr1, {{"Cant. Acabado", "10000"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(linea("FOLD", 2), "5000");
  EXPECT_EQ(linea("CUTTING", 2), "2500");
  EXPECT_EQ(leer("TOTAL"), "525,98");
  EXPECT_EQ(leer("TOTAL NETO"), "736,37");

  // The operations window packs the lines; what was typed is still known. A card's new price counts at once.
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(rpr2, v));
  QStringList doblado;
  for (int c = 0; c < 7; ++c) doblado << v.texto(8 + c);
  poner_linea(0, doblado);
  poner_linea(1, {"", "", "", "", "", "", ""});
  cambiar(rpr1, {{"Cant. Acabado", "20000"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(linea("FOLD", 2), "10000");
}

// Passes against plates: on a press that prints both sides at once, only a short run is turned.
TEST_F(Costeo, WorkAndTurnWhereTheJobCostsLess)
{
  presupuesto({{"Cant. Acabado", "500"},
               {"Dim. Acabado", "42x29.7"},
               {"Tintas", "2+2"},
               {"Tipo Soporte", "Coated matt"},
               {"Gr", "150"},
               {"Impr.", "OFF102-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Tiro/Retiro"), "S");
  EXPECT_EQ(leer("Planchas"), "2");
  const QString pliego = leer("Dim. Impresión");

  // Hours typed for the job as he sees it move neither turn nor press sheet, and stay.
  poner_linea(0, {"OFF102-4", "", linea("OFF102-4", 2), linea("OFF102-4", 3), "3"});
  for (int vez = 0; vez < 2; ++vez) {
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(leer("Tiro/Retiro") + ' ' + leer("Dim. Impresión") + ' ' + linea("OFF102-4", 4), "S " + pliego + " 3h");
  }

  // The plates of a work order may have been made.
  QString ot;
  ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(ot), TOrdenCreada::SI);
  ASSERT_TRUE(ApuntarTrabajo(rot, ot));
  cambiar(rot, {{"Cant. Acabado", "40000"}});
  ASSERT_TRUE(a_calcular_pr_valor_apuntado(rot, rot2, {}, datos));
  EXPECT_EQ(leer("Tiro/Retiro", rot), "S");
  cambiar(rpr1, {{"Cant. Acabado", "40000"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Tiro/Retiro"), "N");
}

TEST_F(Costeo, HoursThatCameWithoutTheirLetterAreWorkThatWasDone)
{
  folleto();
  poner_linea(14, {"DESIGN", "", "", "", "3", "", "120,00"});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(linea("DESIGN", 4), "3h");
  EXPECT_GT(textoan(linea("DESIGN", 6)), 0);
}

TEST_F(Costeo, UnitsTypedForWorkThatThisPressDoesNotCountComeBackWithIt)
{
  presupuesto({{"Cant. Acabado", "250"},
               {"Dim. Acabado", "21x29.7"},
               {"Tintas", "4+4"},
               {"Tipo Soporte", "Coated matt"},
               {"Gr", "115"},
               {"Impr.", "DIG-COL"}},
              "GENERAL");
  ASSERT_TRUE(calcular_apuntado());
  ASSERT_EQ(linea("PREPRESS", 2), "0");
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(rpr2, v));
  for (int i = 0; i < 15; ++i)
    if (v.texto(1 + 7 * i) == "PREPRESS") poner_linea(i, {"PREPRESS", "", "8"});
  ASSERT_TRUE(calcular_apuntado());
  const QString total = leer("TOTAL NETO");
  for (const char* prensa : {"OFF52-4", "DIG-COL"}) {
    cambiar(rpr1, {{"Impr.", prensa}});
    ASSERT_TRUE(calcular_apuntado());
  }
  EXPECT_EQ(linea("PREPRESS", 2), "8");
  EXPECT_EQ(leer("TOTAL NETO"), total);
}

TEST_F(Costeo, ATypedTotalBecomesAMargin)
{
  folleto();
  ASSERT_TRUE(calcular_apuntado());
  cambiar(rpr1, {{"TOTAL NETO", "600"}});
  TOpcionesCalculo opciones;
  opciones.precio = TModoPrecio::Escrito;
  ASSERT_TRUE(calcular_apuntado(opciones));
  EXPECT_EQ(leer("TOTAL NETO"), "600,00");
  EXPECT_NEAR(numero("Margen Int. %"), (600 / 374.08 - 1) * 100, 1e-6);
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL NETO"), "600,00");
}

TEST_F(Costeo, WhatIsMissingIsSaidAndNothingWritten)
{
  struct {
    TPartesTrabajo cambio;
    int texto;
    bool* falta;
  } const casos[] = {{{{"Dim. Acabado", ""}}, 10041, &falta_formato_acabado},
                     {{{"Impr.", ""}}, 10042, &falta_maquina},
                     {{{"Art.", "NONE"}}, 10018, nullptr},
                     {{{"Dim. Acabado", "60x90"}}, 851, nullptr},
                     {{{"Art.", "DIG100-32"}}, 853, nullptr}};
  for (const auto& c : casos) {
    SCOPED_TRACE(c.texto);
    folleto();
    ASSERT_TRUE(calcular_apuntado());
    cambiar(rpr1, c.cambio);
    dialogos_sin_ventanas.mensajes.clear();
    TOpcionesCalculo opciones;
    opciones.componente = 2;
    EXPECT_FALSE(calcular_apuntado(opciones));
    ASSERT_FALSE(dialogos_sin_ventanas.mensajes.isEmpty());
    EXPECT_TRUE(dialogos_sin_ventanas.mensajes.front().startsWith(St(c.texto)));
    EXPECT_EQ(leer("TOTAL"), "374,08");
    EXPECT_EQ(componente_error_calculo, c.falta ? 2 : 0);
    EXPECT_TRUE(!c.falta || *c.falta);
  }
}

TEST_F(Costeo, APaperThatIsNotThere)
{
  folleto();
  cambiar(rpr1, {{"Art.", ""}, {"Tipo Soporte", "Test matt"}, {"Gr", "170"}});
  EXPECT_FALSE(calcular_apuntado());
  EXPECT_TRUE(datos.papel_no_encontrado);
  EXPECT_EQ(datos.papel_gramaje, "170");
  EXPECT_TRUE(dialogos_sin_ventanas.mensajes.isEmpty());
  cambiar(rpr1, {{"Gr", "135"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Art."), "P135");
  EXPECT_EQ(leer("TOTAL"), "374,08");
}

TEST_F(Costeo, PrintDataLeaveTheRecordAlone)
{
  folleto();
  TOpcionesCalculo opciones;
  opciones.recalculo = false;
  ASSERT_TRUE(calcular_apuntado(opciones));
  EXPECT_EQ(leer("TOTAL"), "");
  EXPECT_EQ(datos.pasadas, 2676);
  EXPECT_EQ(datos.cortes, 2);
  TComponentesConjunto c;
  ASSERT_TRUE(LeerComponentesTrabajoApuntado(rpr1, rpr2, true, c));
  ASSERT_EQ(c.componente.size(), 1u);
  EXPECT_EQ(c.componente[0].datos.pasadas, 2676);
  EXPECT_EQ(c.componente[0].nombre, St(830));
}

TEST_F(Costeo, SeveralQuantitiesAtOnce)
{
  folleto();
  ASSERT_TRUE(calcular_apuntado());
  TEscalado e;
  e.cantidades = "5000/10000";
  std::vector<tfila_escalado> filas;
  ASSERT_TRUE(a_calcular_escalado_valor_apuntado(rpr1, rpr2, e, filas));
  ASSERT_EQ(filas.size(), 2u);
  EXPECT_DOUBLE_EQ(filas[0].importe, 523.71);
  EXPECT_EQ(filas[1].maquina[1], "OFFSET4");
  EXPECT_EQ(filas[1].pliego[1], "50x70");
  EXPECT_EQ(leer("Info Escalado"), "5000/10000");
  EXPECT_EQ(leer("Cant. Acabado"), "5000");
  e.cantidades = "1000@500#100";
  EXPECT_FALSE(a_calcular_escalado_valor_apuntado(rpr1, rpr2, e, filas));
}

TEST_F(Costeo, ScalingOpensNoWindowWhereNothingIsAsked)
{
  folleto();
  int abiertas = 0;
  // The wait window is up at once where it must, or where nobody knows how long it takes.
  const QScopedValueRollback<decltype(dialogos.espere)> espera(
      dialogos.espere, [&](const QString&, double fraccion) { abiertas += espere_forzar_mostrar || fraccion == 0; });
  const QScopedValueRollback<decltype(dialogo_motor.abrir_propuesta)> abrir(dialogo_motor.abrir_propuesta,
                                                                            [&](const QString&) { ++abiertas; });
  TEscalado e;
  e.cantidades = "5000/10000";
  e.optimizar_maquinas = true;
  std::vector<tfila_escalado> filas;
  ASSERT_TRUE(a_calcular_escalado_valor_apuntado(rpr1, rpr2, e, filas));
  EXPECT_EQ(abiertas, 0);
  e.permitir_eleccion = true;
  ASSERT_TRUE(a_calcular_escalado_valor_apuntado(rpr1, rpr2, e, filas));
  EXPECT_EQ(abiertas, 2);
}

TEST_F(Costeo, TheUserPicksThePress)
{
  folleto();
  cambiar(rpr1, {{"Impr.", ""}, {"Dim. Impresión", ""}, {"Tiro/Retiro", ""}});
  const TDialogoMotor antes = dialogo_motor;
  std::vector<TCandidata> vistas;
  dialogo_motor.paso = [&](const QString&, const std::vector<TCandidata>& filas) {
    vistas = filas;
    return true;
  };
  dialogo_motor.elegir = [&](int preseleccion, bool modal) {
    EXPECT_EQ(preseleccion, 0);
    EXPECT_TRUE(modal);
    for (size_t i = 0; i < vistas.size(); ++i)
      if (vistas[i].maquina == "OFFSET4") return int(i);
    return -1;
  };
  ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
  dialogo_motor = antes;
  EXPECT_GT(vistas.size(), 1u);
  EXPECT_EQ(leer("Impr."), "OFFSET4");
  EXPECT_TRUE(a_dimensiones_validas(leer("Dim. Impresión")));
  EXPECT_TRUE(calcular_apuntado());
}

// A press sheet and a paper that were proposed belong to their press; those that were typed stay.
TEST_F(Costeo, AnotherPressGetsItsOwnSheet)
{
  const TPartes hoja{{"Cant. Acabado", "10000"},
                     {"Dim. Acabado", "21x29.7"},
                     {"Tintas", "4+4"},
                     {"Tipo Soporte", "Coated matt"},
                     {"Gr", "150"}};
  const auto en = [&](const char* prensa) {
    presupuesto(hoja);
    cambiar(rpr1, {{"Impr.", prensa}});
    EXPECT_TRUE(calcular_apuntado());
    return leer("TOTAL");
  };
  const QString grande = en("OFF102-4"), pequena = en("OFF52-4");
  en("DIG-COL");
  cambiar(rpr1, {{"Impr.", "OFF102-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL"), grande);
  cambiar(rpr1, {{"Impr.", "OFF52-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL"), pequena);

  en("DIG-COL");
  TEscalado e;
  e.cantidades = "10000";
  e.optimizar_maquinas = true;
  std::vector<tfila_escalado> filas;
  ASSERT_TRUE(a_calcular_escalado_valor_apuntado(rpr1, rpr2, e, filas));
  presupuesto(hoja);
  ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(filas.at(0).importe, numero("TOTAL NETO"));
  EXPECT_EQ(filas.at(0).maquina[1], leer("Impr."));

  cambiar(rpr1, {{"Dim. Impresión", "31x45"}, {"Impr.", "OFF52-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Dim. Impresión"), "31x45");
  cambiar(rpr1, {{"Impr.", "OFF102-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Dim. Impresión"), "31x45");
  cambiar(rpr1, {{"Dim. Impresión", "44x64"}});
  ASSERT_TRUE(calcular_apuntado());
  cambiar(rpr1, {{"Impr.", "OFF52-4"}});  // cannot take it
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_TRUE(a_ambas_dimensiones_menores(leer("Dim. Impresión"), "37x52")) << leer("Dim. Impresión").toStdString();
}

TEST_F(Costeo, ABrochureIsPrintedOnSheetsThatCanBeStitched)
{
  presupuesto({{"Cant. Acabado", "100x16"},
               {"Dim. Acabado", "29.7x21"},
               {"Tintas", "4+4"},
               {"Caracteristicas", "PP"},
               {"Tipo Soporte", "Coated matt"},
               {"Gr", "115"}},
              "BROCHURE");
  ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_GE(numero("Impreso De"), 2);
  cambiar(rpr1, {{"Impr.", "DIG-COL"}});  // whose largest sheet no paper divides into
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Impreso De"), "2");
}

TEST_F(Costeo, BoardsAndEnvelopesGoWhereTheyFit)
{
  struct {
    const char *copias, *acabado, *letras, *papel;
  } const trabajos[] = {{"30", "50x70", "PG", "Foam board"}, {"1000", "16.2x22.9", "PG", "Envelope C5"}};
  for (const auto& t : trabajos) {
    SCOPED_TRACE(t.papel);
    presupuesto({{"Cant. Acabado", t.copias},
                 {"Dim. Acabado", t.acabado},
                 {"Tintas", "1+0"},
                 {"Caracteristicas", t.letras},
                 {"Tipo Soporte", t.papel}});
    ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
    const tdatos_operacion m = a_leer_datos_operacion(leer("Impr."));
    EXPECT_TRUE(cabe_en(LeerMedida(t.acabado), m.maxima)) << leer("Impr.").toStdString();
  }
}

TEST_F(Costeo, AnEmptyMarginIsTheUsualOne)
{
  const QString antes = std::exchange(porcentaje_beneficio, "40");
  folleto();
  cambiar(rpr1, {{"Margen Int. %", ""}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("TOTAL NETO"), "523,71");
  porcentaje_beneficio = antes;
}

TEST_F(Costeo, InksHoweverTheyAreWritten)
{
  for (const char* tintas : {"4/4", "4-4", "4 x 4"}) {
    folleto();
    cambiar(rpr1, {{"Tintas", tintas}});
    ASSERT_TRUE(calcular_apuntado()) << tintas;
    EXPECT_EQ(leer("TOTAL"), "374,08") << tintas;
    EXPECT_EQ(leer("Tintas"), "4+4");
  }
  for (const char* tintas : {"CMYK", "4+", "4/", "60+50", "4+4+1"}) {
    dialogos_sin_ventanas.mensajes.clear();
    cambiar(rpr1, {{"Tintas", tintas}});
    const bool valida = a_tintas_validas(tintas);
    EXPECT_EQ(calcular_apuntado(), valida) << tintas;
    EXPECT_EQ(dialogos_sin_ventanas.mensajes.isEmpty(), valida);
  }
}

// Left to be entered in every quote, it must not be given away unnoticed.
TEST_F(Costeo, AnOperationWithoutCostIsTold)
{
  anadir(rop, {{"Operación", "WRAP"}, {"Atributos", "UJ"}});
  folleto();
  for (const char* coste : {"", "0"}) {
    dialogos_sin_ventanas.mensajes.clear();
    poner_linea(2, {"WRAP", "Wrapping#", "-", "", coste});
    ASSERT_TRUE(calcular_apuntado());
    ASSERT_TRUE(calcular_apuntado());  // and again
    EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList(*coste ? 0 : 2, St(11147) + "WRAP."));
    EXPECT_EQ(linea("WRAP", 4), coste);
  }
}

TEST_F(Costeo, AnOperationWithoutSpeedIsTold)
{
  anadir(rop, {{"Operación", "SLOW"}, {"Atributos", "J"}, {"Coste Hora Prod.", "30"}});
  folleto();
  poner_linea(2, {"SLOW", "Slow#"});
  dialogos_sin_ventanas.mensajes.clear();
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList{St(11148) + "SLOW."});
}

// A price is the same tomorrow: nothing moves when a job is priced again, nor when its copies are doubled and set back.
TEST_F(Costeo, TypicalJobsComeBackToTheirPrice)
{
  struct {
    const char *copias, *acabado, *tintas, *letras, *papel, *gramaje, *plantilla;
  } const trabajos[] = {{"500", "21x29.7", "4+4", "PGE", "Coated matt", "150", "GENERAL"},
                        {"50000", "21x29.7", "4+4", "PGE", "Coated matt", "150", "GENERAL"},
                        {"1000x120", "24x17", "1+1", "PP", "Offset", "80", "BOOK"},
                        {"100x50", "21x14.8", "1+0", "PTH(2)O", "Carbonless White Top", "55", "PAD"},
                        {"10", "70x100", "4+0", "PLE", "Photo paper", "200", "PLOTTER"},
                        {"5", "50x70", "4+0", "PLE", "Foam board", "", "PLOTTER"},
                        {"300", "21x29.7", "1+1", "PR", "Copy paper", "80", "COPIES"},
                        {"1000", "16.2x22.9", "1+0", "PG", "Envelope C5", "90", "GENERAL"}};
  const auto todo = [] {
    QStringList textos;
    tvalor v, d;
    r_leer_valor_apuntado(rpr1, v);
    r_leer_valor_apuntado(rpr2, d);
    for (int i = 1; i <= r_descriptor(rpr1)->numero_partes(); ++i) textos << v.texto(i);
    for (int i = 1; i <= r_descriptor(rpr2)->numero_partes(); ++i) textos << d.texto(i);
    return textos;
  };
  for (const auto& t : trabajos) {
    SCOPED_TRACE(t.papel);
    presupuesto({{"Cant. Acabado", t.copias},
                 {"Dim. Acabado", t.acabado},
                 {"Tintas", t.tintas},
                 {"Caracteristicas", t.letras},
                 {"Tipo Soporte", t.papel},
                 {"Gr", t.gramaje}},
                t.plantilla);
    ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_GT(numero("TOTAL NETO"), 0);
    const QStringList primero = todo();
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(todo(), primero);
    cambiar(rpr1, {{"Cant. Acabado", QStringLiteral("2") + t.copias}});
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_NE(todo(), primero);
    cambiar(rpr1, {{"Cant. Acabado", t.copias}});
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(todo(), primero);
  }
}

// What a printing house asks for its usual work, each.
TEST_F(Costeo, TheSampleCompanyHasBelievablePrices)
{
  struct {
    const char *copias, *acabado, *tintas, *letras, *papel, *gramaje, *mancha, *plantilla, *maquina;
    double desde, hasta;
  } const trabajos[] = {
      {"500", "21x29.7", "4+4", "PGE", "Coated matt", "150", "12", "GENERAL", "DIG-COL", 0.15, 0.35},
      {"5000", "21x29.7", "4+4", "PGE", "Coated matt", "150", "12", "GENERAL", "OFF52-4", 0.04, 0.09},
      {"100000", "21x29.7", "4+4", "PGE", "Coated matt", "150", "12", "GENERAL", "OFF102-4", 0.02, 0.04},
      {"1000", "5.5x8.5", "4+4", "PGE", "Coated matt", "300", "5", "GENERAL", "DIG-COL", 0.03, 0.08},
      {"1000x16", "29.7x21", "4+4", "PPOE", "Coated matt", "115", "15", "BROCHURE", "OFF102-4", 1, 1.8},
      {"500x80", "21x14.8", "1+1", "PPO", "Offset", "80", "8", "BOOK", "DIG-BW", 2, 4},
      {"100x50", "21x14.8", "1+0", "PNO", "Offset", "80", "5", "PAD", "OFF52-2", 1, 2.5},
      {"10", "70x100", "4+0", "PLE", "Photo paper", "200", "25", "PLOTTER", "PLOT160", 9, 20},
      {"2", "100x300", "4+0", "PLE", "Banner", "440", "25", "PLOTTER", "PLOT320", 20, 50},
      {"30", "50x70", "4+0", "PLE", "Foam board", "", "25", "OBJECT", "PLOT160", 5, 12},
      {"1000", "16.2x22.9", "1+0", "PG", "Envelope C5", "90", "5", "OBJECT", "OFF52-2", 0.08, 0.15}};
  for (const auto& t : trabajos) {
    SCOPED_TRACE(QStringLiteral("%1 %2 %3").arg(t.copias, t.acabado, t.papel).toStdString());
    presupuesto({{"Cant. Acabado", t.copias},
                 {"Dim. Acabado", t.acabado},
                 {"Tintas", t.tintas},
                 {"Caracteristicas", t.letras},
                 {"Tipo Soporte", t.papel},
                 {"Gr", t.gramaje},
                 {"% Mancha", t.mancha}},
                t.plantilla);
    ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(leer("Impr."), t.maquina);
    EXPECT_GE(numero("P-U"), t.desde);
    EXPECT_LE(numero("P-U"), t.hasta);
    // One more is never cheaper.
    const double total = numero("TOTAL NETO");
    QStringList cantidad = QString(t.copias).split(u'x');
    cantidad[0] = enteroat(textoae(cantidad[0]) + 1);
    cambiar(rpr1, {{"Cant. Acabado", cantidad.join(u'x')}});
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_GE(numero("TOTAL NETO"), total);
  }
}

TEST_F(Costeo, TheInkFollowsThePressUntilTheUserTakesAnother)
{
  presupuesto({{"Cant. Acabado", "5000"},
               {"Dim. Acabado", "21x29.7"},
               {"Tintas", "4+4"},
               {"Impr.", "DIG-COL"},
               {"Tipo Soporte", "Coated matt"},
               {"Gr", "150"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Articulo Tinta"), "CLICK");
  cambiar(rpr1, {{"Impr.", "OFF52-4"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Articulo Tinta"), "INK-PROC");
  EXPECT_GT(numero("TI I"), 0);
  cambiar(rpr1, {{"Articulo Tinta", "INK20"}});
  ASSERT_TRUE(calcular_apuntado());
  EXPECT_EQ(leer("Articulo Tinta"), "INK20");
  EXPECT_EQ(leer("TI P"), "20");
  EXPECT_EQ(linea("DIG-COL", 0), "(no line)");
}

// Bought at 0.50 a pound, a paper costs what it costs by the kilogram, also when the job is priced again.
TEST_F(Costeo, APaperInPoundsCostsTheSame)
{
  const QString coste = CosteADisco("0.5", "LIBRA");
  std::map<QString, QStringList> precios;
  for (const char* unidad : {"KG", "LIBRA"}) {
    medidas_usa = medidas_pulgadas = QString(unidad) == "LIBRA";
    anadir(rar, {{"Código", unidad},
                 {"Tipo Soporte", "Test matt"},
                 {"Gramaje", "135"},
                 {"Dim. Soporte", "70x100"},
                 {"Unidad Medida", unidad},
                 {"Coste Medio", coste}});
    folleto();
    cambiar(rpr1, {{"Art.", unidad}});
    for (int vez = 0; vez < 2; ++vez) {
      EXPECT_TRUE(calcular_apuntado());
      EXPECT_EQ(leer("Art."), unidad);
      for (const char* parte : {"Nº Kgs", "Coste Un.", "Coste Resma", "Soporte", "TOTAL NETO"})
        precios[unidad] << leer(parte);
    }
  }
  medidas_usa = medidas_pulgadas = false;
  EXPECT_GT(textoan(precios["KG"][3]), 0);
  EXPECT_EQ(precios["KG"], precios["LIBRA"]);
}

// A cut is as exact as the paper is bought: half a millimetre less, and the finished piece no longer fits on it.
TEST_F(Costeo, PaperInInchesIsCutWithoutWaste)
{
  medidas_usa = medidas_pulgadas = true;
  const auto medidas = qScopeGuard([] { medidas_usa = medidas_pulgadas = false; });
  ASSERT_TRUE(ApuntarPorParte(rop, "Operación", "OFF52-2"));
  cambiar(rop, {{"Margenes", "0/0/0/0/0"}});
  const struct {
    const char *hoja, *acabado, *pliego;
    int piezas;
  } casos[] = {
      {"8-1/2x11", "8-1/2x11", "8-1/2x11", 1}, {"17x22", "8-1/2x11", "11x17", 4}, {"20x26", "13x20", "13x20", 2}};
  for (const auto& c : casos) {
    SCOPED_TRACE(c.hoja);
    anadir(rar, {{"Código", c.hoja},
                 {"Tipo Soporte", QString("Bond ") + c.hoja},
                 {"Gramaje", "75"},
                 {"Dim. Soporte", FormatoADisco(c.hoja)},
                 {"Unidad Medida", "HOJA"},
                 {"Coste Medio", "0.05"}});
    presupuesto({{"Cant. Acabado", "1000"},
                 {"Dim. Acabado", FormatoADisco(c.acabado)},
                 {"Tintas", "1+0"},
                 {"Impr.", "OFF52-2"},
                 {"Tipo Soporte", QString("Bond ") + c.hoja},
                 {"Gr", "75"}});
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(leer("Art."), c.hoja);
    EXPECT_EQ(FormatoAInterfaz(leer("Dim. Impresión")), c.pliego);
    EXPECT_LT(numero("Nº Hojas"), 1200.0 / c.piezas);
  }
}
