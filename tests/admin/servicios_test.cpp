/*
 * Exercises services that work on an open company's tables: states turned into words and codes,
 * paper names split up, quotes added up by set, the list of recent items, the stamp of a record
 * and the report of receipts and payments. The tests run in the fixture empresa, put rows or a
 * single tvalor into its tables, call a service and compare the text, relation or file that comes
 * out. The stamp and the report are also steered by global variables, which have to be set before
 * the call and put back afterwards so that they do not reach other tests.
 */
#include "admin/recientes.h"
#include "empresa_prueba.h"

TEST_F(empresa, StatesAreReadBothWays)
{
  EXPECT_EQ(estado_orden_trabajo_largo("c"), "Completed");
  EXPECT_EQ(estado_orden_trabajo_corto("COMPLETED"), "C");
  // The flag changes the reading of the same code: "C" is "Charged" with false and has no word
  // with true.
  EXPECT_EQ(estado_factura_albaran_largo(false, "C"), "Charged");
  EXPECT_EQ(estado_factura_albaran_largo(true, "C"), "");
  EXPECT_EQ(estado_factura_albaran_corto("Billed"), "F");
  // Short codes are not simply initials: "Cancelled" gives A, because C already stands for
  // "Charged".
  EXPECT_EQ(estado_factura_albaran_corto("Cancelled"), "A");
  EXPECT_EQ(tipo_movimiento_corto(" Inc. Manufacturing"), "I");
  EXPECT_EQ(tipo_parte_largo(6), "");
}

TEST_F(empresa, CarbonlessPapersAreSplitIntoTheirWords)
{
  // Words are split off whole and in any case. "Whiteboard Topaz" begins its words with White and
  // Top yet stays as it is, and "Bluebell Blue" loses just the second word. The colour and the
  // position come back capitalised, and what followed them closes up: "carbonless 55".
  const struct {
    QString grado, resto, color, posicion;
  } casos[] = {{"Carbonless White Top", "Carbonless", "White", "Top"},
               {"carbonless PINK bottom 55", "carbonless 55", "Pink", "Bottom"},
               {"Whiteboard Topaz", "Whiteboard Topaz", "", ""},
               {"Bluebell Blue", "Bluebell", "Blue", ""}};
  for (const auto& c : casos) {
    // The grade is rewritten in place, so each case works on a copy and keeps its own text for the
    // comparison.
    QString grado = c.grado, color, posicion;
    ExtraerColorTipoHojaCopiativo(grado, color, posicion);
    EXPECT_EQ(grado, c.resto);
    EXPECT_EQ(color, c.color);
    EXPECT_EQ(posicion, c.posicion);
  }
}

TEST_F(empresa, TheComponentsOfASetAreAddedUp)
{
  const auto presupuesto = [](const QString& numero, const QString& conjunto, const QString& total) {
    anadir(rpr1, {{"Número", numero}, {"Conjunto nº", conjunto}, {"TOTAL", total}});
  };
  presupuesto("1", "", "10");
  presupuesto("2", "7", "1,5");
  presupuesto("3", "7", "2");
  presupuesto("4", "8", "4");
  presupuesto("5", "7", "100");  // the same set again, but apart
  trelacion sumas;
  bool ok;
  SumarConjuntos(sumas, rpr1, ok);
  ASSERT_TRUE(ok);
  QStringList filas;
  // The number of rows gathered serves as the loop counter: each pass appends one row, so the walk
  // ends after r_cardinal rows.
  for (r_apuntar_primer_valor(sumas); filas.size() < r_cardinal(sumas); r_apuntar_siguiente_valor(sumas)) {
    tvalor v;
    r_leer_valor_apuntado(sumas, v);
    filas += r_lvp_por_nombre(v, sumas, "Número") + ':' + r_lvp_por_nombre(v, sumas, "TOTAL");
  }
  // Quotes 2 and 3 are neighbours in set 7, so 1,5 + 2 gives 3,5 under the first number. Quote 5
  // names set 7 too, but quote 4 lies between them, so its 100 begins a new sum. Quote 1 has no
  // set and stands alone.
  EXPECT_EQ(filas, (QStringList{"1:10", "2:3,5", "4:4", "5:100"}));
  r_eliminar(sumas);
}

TEST_F(empresa, RecentItemsAreThirtyAndNeverTwice)
{
  // 33 quotes overfill a list of 30, but number 20 is still among them when it is added again
  // below.
  for (int i = 1; i <= 33; ++i) UltimosElementosAnadir(QString("Quote %1").arg(i), QString::number(i));
  UltimosElementosAnadir("WO 20", "20");
  UltimosElementosAnadir("Quote 20 again", "20");
  UltimosElementosAnadir(QString("word ").repeated(60), "largo");
  const auto elementos = LeerUltimosElementos();
  ASSERT_EQ(elementos.size(), 30);
  // The text has 300 characters (60 times 5). It is cut to at most 175, dots included, and no
  // blank is left before the dots.
  EXPECT_TRUE(elementos[0].texto.endsWith("word..."));
  EXPECT_LE(elementos[0].texto.size(), 175);
  EXPECT_EQ(elementos[1].texto, "Quote 20 again");
  EXPECT_EQ(elementos[2].texto, "WO 20");  // another kind of the same number
  // The work order and the renewed quote share the number 20; the first "Quote 20" has given way
  // to the second.
  EXPECT_EQ(std::ranges::count(elementos, QString("20"), &telemento_reciente::codigo), 2);

  UltimosElementosAnadir("Del. 1: Town Museum", "1-00000001");
  UltimosElementosAnadir("Invoice 1: Town Museum", "1-00000001");
  UltimosElementosAnadir("Del. 1: Old Mill Restaurant", "1-00000001");
  // Three additions bear one code. The second delivery note replaces the first, while the invoice
  // stays, so two remain: the beginning of the text tells the kinds apart.
  EXPECT_EQ(std::ranges::count(LeerUltimosElementos(), QString("1-00000001"), &telemento_reciente::codigo), 2);

  EXPECT_EQ(TextoReciente(192, "120", {"Leaflet", "Town Museum"}), "Quote 120: Leaflet - Town Museum");
  // An empty part brings no separator with it, so no " - " is left hanging at the end.
  EXPECT_EQ(TextoReciente(192, "120", {"Leaflet", ""}), "Quote 120: Leaflet");
}

TEST_F(empresa, TheRecordsStampFitsIntoTheCaption)
{
  tvalor v;
  r_evp_por_nombre(v, rcl, "Registro creado por", "ANNA");
  r_evp_por_nombre(v, rcl, "Registro creado el", "1/2/2026 10:30");
  r_evp_por_nombre(v, rcl, "Registro modificado por", "PETER");
  r_evp_por_nombre(v, rcl, "Registro modificado el", "3/2/2026 11:45");
  // Sets both globals before the call and starts from an empty title, so what comes back is the
  // stamp alone.
  const auto sello = [&](int mostrar, bool largo) {
    registro_mostrar = mostrar;
    sello_registro_largo = largo;
    QString titulo;
    CadenaDatosRegistroValor(rcl, v, titulo);
    return titulo;
  };
  EXPECT_EQ(sello(0, false), "");
  EXPECT_TRUE(sello(1, false).contains("10:30"));
  EXPECT_TRUE(sello(2, true).contains("11:45"));
  const QString corto = sello(2, false);
  // The short form keeps within 70 characters by giving up the time, while the name of who
  // modified the record stays.
  EXPECT_LE(corto.size(), 70);
  EXPECT_TRUE(corto.contains("PETER"));
  EXPECT_FALSE(corto.contains("11:45"));
  registro_mostrar = 0;
}

TEST_F(empresa, ThePortfolioKeepsABalanceByDueDates)
{
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Hotel"}});
  anadir(rrec, {{"Código Factura", "1-5"},
                {"Código Cliente", "1"},
                {"Fecha Vencimiento", "5/3/2027"},
                {"Importe", "100"},
                {"Importe Cobrado", "40"},
                {"Estado", "E"}});
  anadir(rrec, {{"Código Factura", "1-4"}, {"Importe", "999"}, {"Estado", "C"}});
  anadir(rpa, {{"Código Pedido", "8"}, {"Proveedor", "Post"}, {"Fecha Vencimiento", "1/1/2028"}, {"Importe", "7"}});
  // Entered after Post but due before it, so the balances below come out right only if the report
  // sorts by due date.
  anadir(rpa, {{"Código Pedido", "9"},
               {"Proveedor", "Mill"},
               {"Fecha Vencimiento", "1/2/2027"},
               {"Importe", "10"},
               {"Estado", "E"}});
  bool ok;
  p_escribir_informe_cobros_pagos(rcl, rpa, rpr, "cartera", rrec, ok);
  ASSERT_TRUE(ok);
  const QString texto = LeerLineas("cartera.1", ok).join('\n');
  // The balance runs on from row to row: Mill pays out 10 and leaves -10, Hotel still owes 100 -
  // 40 = 60 and brings it to 50, Post takes 7 and leaves 43.
  EXPECT_TRUE(texto.contains(QRegularExpression("Mill +-10,00 +-10,00"))) << texto.toStdString();
  EXPECT_TRUE(texto.contains(QRegularExpression("Hotel +60,00 +50,00"))) << texto.toStdString();
  EXPECT_TRUE(texto.contains(QRegularExpression("Post +-7,00 +43,00"))) << "without a state it is open";
  EXPECT_FALSE(texto.contains("999"));

  // Both guards put the former values back when the test ends, even if an ASSERT leaves it early.
  // Customer 1 was entered without an agent, so he is not one of ANNA's and his receipt has to
  // drop out of the report.
  const QScopedValueRollback restringido(usuario_solo_sus_clientes, true);
  const QScopedValueRollback agente(codigo_agente_usuario, QString("ANNA"));
  p_escribir_informe_cobros_pagos(rcl, rpa, rpr, "cartera", rrec, ok);
  ASSERT_TRUE(ok);
  EXPECT_FALSE(LeerLineas("cartera.1", ok).join('\n').contains("Hotel")) << "another agent's customer";
}
