#include "admin/admin.h"
#include "reports/management/UnitInformesConfigurar.h"
#include "reports/management/UnitInformesMostrar.h"
#include "reports/management/hoja_informe.h"
#include "reports/management/informe_texto.h"
#include "reports/reports.h"
#include "support/papel.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Informes : public testing::Test
{
protected:
  using TPartes = std::initializer_list<std::pair<const char*, const char*>>;

  void SetUp() override
  {
    CargarTablas({"cl", "rec", "ot", "pr1", "ag", "cf"});
    usuario_administrador = true;
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void anadir(trelacion r, TPartes partes)
  {
    tvalor v;
    for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << parte;
    bool ok;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static void orden(const char* numero, const char* fecha, const char* cliente, const char* neto, const char* margen)
  {
    anadir(rot, {{"Nº OT", numero},
                 {"Fecha", fecha},
                 {"Cliente", cliente},
                 {"TOTAL NETO", neto},
                 {"MARGEN", margen},
                 {"DESV.", "-5"},
                 {"Nº Hojas", "1000"},
                 {"Nº Kgs", "12,5"}});
  }
  static void presupuesto(const char* numero, const char* cliente, const char* neto, const char* aceptado,
                          const char* conjunto = "")
  {
    anadir(rpr1, {{"Número", numero},
                  {"Fecha", "3/2/2026"},
                  {"Cliente", cliente},
                  {"Trabajo", "Guide [Cover]"},
                  {"Cant. Acabado", "1500x2"},
                  {"TOTAL NETO", neto},
                  {"Acep.", aceptado},
                  {"Conjunto nº", conjunto}});
  }
  // The report's lines, with single blanks.
  static QStringList lineas(const QString& nombre)
  {
    QStringList todas;
    for (int i = 1; i <= r_listado_numero_paginas(nombre); ++i) {
      bool ok;
      for (const QString& linea : LeerLineas(nombre + '.' + QString::number(i), ok))
        if (const QString texto = linea.simplified(); !texto.isEmpty() && texto.count(texto[0]) < texto.size())
          todas << texto;
    }
    todas.removeFirst();  // the page's head
    return todas;
  }
};
}

TEST_F(Informes, ResultsByCustomersAndByMonths)
{
  orden("1", "10/1/2026", "Small", "100", "10");
  orden("2", "11/1/2026", "Large", "1234567,5", "20");
  orden("3", "9/3/2026", "small", "50", "5");
  orden("99800001", "9/3/2026", "Small", "7777", "5");  // a working copy
  a_generar_informe_resultados("iResulCl", {.desde = {2026, 1, 1}, .hasta = {2026, 3, 9}}, false);
  EXPECT_EQ(lineas("iResulCl"), QStringList({"Customer Amount Profit Deviation", "Large 1.234.567,50 20,00 -5,00",
                                             "Small 150,00 15,00 -10,00", "TOTAL 1.234.717,50 35,00 -15,00"}));
  a_generar_informe_resultados("iResulCl", {.parte = "Cliente", .valor = "Small", .descripcion = "Small"}, true);
  EXPECT_EQ(lineas("iResulCl"),
            QStringList({"Small", "Month Amount Profit Deviation", "January 2026 100,00 10,00 -5,00",
                         "February 2026 0,00 0,00 0,00", "March 2026 50,00 5,00 -5,00", "TOTAL 150,00 15,00 -10,00"}));
  a_generar_informe_papel("iSop", {.hasta = {2026, 1, 31}});
  EXPECT_EQ(lineas("iSop").last(), "TOTAL CONSUMED 2.000 25");
  EXPECT_FALSE(a_generar_informe_papel("iSop", {.desde = {2027, 1, 1}}));
}

TEST_F(Informes, ASetDeviatesOnceAsItsListSays)
{
  for (const char* numero : {"1", "2"})
    anadir(rot, {{"Nº OT", numero},
                 {"Conjunto nº", "4"},
                 {"Cliente", "Museum"},
                 {"TOTAL NETO", "100"},
                 {"DESV.", "-5"},
                 {"% Desviacion Efectiva", "10"},
                 {"Importe Desviacion Efectiva", "20"}});  // of the whole job
  a_generar_informe_resultados("iResulCl", {}, false);
  EXPECT_EQ(lineas("iResulCl").last(), "TOTAL 200,00 0,00 20,00");
}

// "1/3/206" would list the months of eighteen centuries.
TEST_F(Informes, AWrongYearMakesNoMonths)
{
  orden("1", "10/1/2026", "Small", "100", "10");
  orden("2", "1/3/206", "Small", "50", "5");
  orden("3", "1/3/99999999999", "Small", "50", "5");
  a_generar_informe_resultados("iAnnos", {}, true);
  EXPECT_LT(r_listado_numero_paginas("iAnnos"), 2);
  EXPECT_TRUE(lineas("iAnnos").filter("200").size() == 1);
}

TEST_F(Informes, AcceptedQuotes)
{
  presupuesto("1", "Museum", "100", "55");
  presupuesto("2", "Museum", "300", "N");
  presupuesto("3", "Museum", "100", "S", "7");
  presupuesto("4", "Museum", "50", "", "7");  // of a set: the set is accepted, this amount is not
  presupuesto("5", "Airport", "50", "N");
  a_generar_informe_aceptacion_presupuestos("Report", {}, "Cliente", true);
  EXPECT_EQ(lineas("Report").mid(1),
            QStringList({"Museum 550,00 200,00 36,36 %", "Airport 50,00 0 %", "TOTALS: 600,00 200,00 33,33 %"}));
  a_generar_informe_aceptacion_presupuestos_detalle("Report", {});
  const QString texto = lineas("Report").join('\n');
  for (const char* dato :
       {"Guide [Cover] 1.500 100,00", "Guide 1.500 100,00", "Number of budgets: 4", "Budgets Accepted: 2",
        "Percent Accepted: 50 %", "Accepted Amount: 200,00", "per budget accepted: 100,00"})
    EXPECT_TRUE(texto.contains(dato)) << dato << "\n" << texto.toStdString();
}

TEST_F(Informes, AnAgentSeesHisOwnCustomers)
{
  orden("1", "10/1/2026", "Small", "100", "10");
  anadir(rot, {{"Nº OT", "2"}, {"Cliente", "Mine"}, {"TOTAL NETO", "70"}, {"Codigo Agente", "AG1"}});
  usuario_solo_sus_clientes = true;
  codigo_agente_usuario = "AG1";
  a_generar_informe_resultados("iResulCl", {}, false);
  usuario_solo_sus_clientes = false;
  codigo_agente_usuario.clear();
  EXPECT_EQ(lineas("iResulCl").mid(1), QStringList({"Mine 70,00 0,00 0,00", "TOTAL 70,00 0,00 0,00"}));
}

TEST_F(Informes, RiskWithWhatIsBehindIt)
{
  anadir(rcl, {{"Código", "7"}, {"Nombre", "The Royal Society for the Protection of Very Long Names and Titles"}});
  anadir(rrec, {{"Código Cliente", "7"},
                {"Código Factura", "1-00000012"},
                {"Importe", "500"},
                {"Importe Cobrado", "250"},
                {"Estado", "E"}});
  anadir(rrec, {{"Código Cliente", "7"}, {"Importe", "300"}, {"Estado", "A"}});
  anadir(rot,
         {{"Nº OT", "1"}, {"Código Cliente", "7"}, {"Trabajo", "Posters"}, {"TOTAL NETO", "200"}, {"Estado", "C"}});
  anadir(rot, {{"Nº OT", "2"}, {"Código Cliente", "7"}, {"TOTAL NETO", "100"}, {"Estado", "F"}});
  EXPECT_EQ(a_generar_informe_riesgo_cliente("7", "iRiesgo"), 450);
  const QStringList texto = lineas("iRiesgo");
  EXPECT_EQ(texto.first(), "TOTAL RISK 450,00");
  EXPECT_TRUE(texto.contains("1-00000012 500,00 250,00 E"));
  EXPECT_EQ(texto.last(), "1 Posters C 200,00");
  bool ok;
  EXPECT_TRUE(LeerLineas("iRiesgo.1", ok).join('\n').contains("The Royal Society")) << "the page names him";
}

TEST_F(Informes, NoLinesOfAnOlderReport)
{
  a_generar_informe_resultados("iResulCl", {}, false);
  {
    TInformeTexto roto("iResulCl", "Another", 70, 1);
    roto.Linea("half");
  }
  EXPECT_EQ(r_listado_numero_paginas("iResulCl"), 0);
}

TEST(ColumnasInforme, NumbersAreNeverCut)
{
  EXPECT_EQ(ComponerColumnas({{"Name", 8}, {"1.234", 8, true}, {"5", 4, true}}), "Name       1.234   5");
  EXPECT_EQ(ComponerColumnas({{"A long name", 8}, {"1.234.567", 8, true}, {"5.678", 4, true}}), "A lo 1.234.567 5.678");
}

TEST(HojaInforme, HeadsAndTotalsStandOut)
{
  const QString simple(30, u'-'), doble(30, u'=');
  QTextEdit hoja;
  PonerHojaInforme(hoja, {"", "Page head", simple, "Month", doble, "May", "June", doble, "TOTAL", simple, "Invoice",
                          doble, "the only one", simple, "SUM", simple});
  QStringList destacadas;
  for (QTextBlock b = hoja.document()->begin(); b.isValid(); b = b.next())
    if (!b.text().isEmpty() && b.begin().fragment().charFormat().fontWeight() == QFont::Bold) destacadas << b.text();
  EXPECT_EQ(destacadas, QStringList({"Page head", "Month", "TOTAL", "Invoice", "SUM"}));
}

TEST(PeriodosInforme, FirstAndLastDay)
{
  const std::tuple<int, QDate, QDate> casos[] = {{0, {2024, 3, 1}, {2024, 3, 1}},
                                                 {1, {2024, 2, 29}, {2024, 2, 29}},
                                                 {2, {2024, 2, 26}, {2024, 3, 1}},
                                                 {3, {2024, 2, 19}, {2024, 2, 25}},
                                                 {4, {2024, 3, 1}, {2024, 3, 1}},
                                                 {5, {2024, 2, 1}, {2024, 2, 29}},
                                                 {6, {2024, 1, 1}, {2024, 3, 1}},
                                                 {7, {2023, 10, 1}, {2023, 12, 31}},
                                                 {8, {2024, 1, 1}, {2024, 3, 1}},
                                                 {9, {2023, 1, 1}, {2023, 12, 31}},
                                                 {10, {}, {}}};
  for (const auto& [posicion, desde, hasta] : casos)
    EXPECT_EQ(FechasPeriodo(posicion, {2024, 3, 1}), (std::pair{desde, hasta})) << posicion;
}

TEST_F(Informes, FromTheQuestionToThePage)
{
  for (int mes = 1; mes <= 12; ++mes)
    for (int dia = 1; dia < 20; ++dia)
      orden(qPrintable(QString::number(mes * 100 + dia)), qPrintable(QString("%1/%2/2026").arg(dia).arg(mes)),
            qPrintable(QString("Customer %1").arg(mes * dia)), "1250,5", "100");
  TUsuario usuario;
  usuario.AlAbrir("FormInformesProduccion", [&](TVentana& v) {
    Fotografiar(v, "reports_production");
    usuario.AlAbrir("FormInformesConfigurar", [](TVentana& filtro) {
      Fotografiar(filtro, "reports_filter");
      filtro.ComoUsuario("ButtonAceptar");
    });
    usuario.AlAbrir("FormInformesMostrar", [](TVentana& informe) {
      Fotografiar(informe, "reports_viewer", {1280, 720});
      EXPECT_TRUE(informe.Control<QTextEdit>("Memo")->toPlainText().contains("Customer 12 "));
    });
    v.ComoUsuario("Button3");
  });
  AbrirInformesProduccion();
  EXPECT_EQ(usuario.mensajes(), QStringList());
  usuario.AlAbrir("FormInformesPresupuestos", [&](TVentana& v) {
    usuario.AlAbrir("FormInformesConfigurar", [](TVentana& filtro) { Fotografiar(filtro, "reports_filter_quotes"); });
    v.ComoUsuario("Button3");
  });
  AbrirInformesPresupuestos();

  bool ok;
  const QStringList pagina = LeerLineas("iResulCl.1", ok);
  const TPaginas papel(DocumentoInforme({pagina, pagina}, "Report"));
  EXPECT_EQ(papel.Numero(), 2);
  FotografiarPapel(papel, "reports_paper");
}
