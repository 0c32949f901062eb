#include "common/Txt.h"
#include "reports/analysis/UnitInformesLista.h"
#include "support/mostrar.h"
#include "support/ventanas.h"
#include "ui/servicios.h"

using testing::ElementsAre;

namespace
{
const TAnalisis PRESUPUESTOS{.nombre = "Quotes",
                             .agrupar = {"Cliente", "Producto"},
                             .fechas = {"Fecha"},
                             .sumar = {"Importe"},
                             .promediar = {"Importe", "Margen"},
                             .ejemplares = "Copias"};

// date, customer, product, amount, margin, copies
struct TListaPresupuestos : TLista {
  TListaPresupuestos()
  {
    PonerColumnas({{"Fecha", "Date", 70, TColumna::FECHA},
                   {"Cliente", "Customer"},
                   {"Producto", "Product"},
                   {"Importe", "Amount", 70, TColumna::NUMERO},
                   {"Margen", "% PRF.", 70, TColumna::NUMERO},
                   {"Copias", "Copies", 70, TColumna::NUMERO}});
  }
  void Poner(const QList<QStringList>& filas)
  {
    Empezar();
    for (int i = 0; i < filas.size(); ++i) Anadir(QString::number(i), filas.at(i));
    Terminar();
  }
};

struct analisis : testing::Test {
  TListaPresupuestos lista;

  TResultadoInforme Hacer(const TInforme& informe, const TOpcionesInforme& opciones = {})
  {
    return HacerInforme(informe, TFilasAnalisis(lista.Columnas(), lista.Textos(), lista.Seleccionadas()), PRESUPUESTOS,
                        opciones);
  }
};
}

TEST_F(analisis, SumsShowTheirShareOfTheTotal)
{
  lista.Poner({{"", "B", "", "10"}, {"", "A", "", "50"}, {"", "C", "", "20"}, {"", "b", "", "20"}, {"", "D", "", ""}});
  auto r = Hacer(TInforme::Suma("Importe", "Cliente"));
  EXPECT_EQ(r.titulo, "Sum of Amount by Customer");
  EXPECT_THAT(r.filas, ElementsAre(QStringList{"A", "50", "50 %", "50 %"}, QStringList{"B", "30", "30 %", "80 %"},
                                   QStringList{"C", "20", "20 %", "100 %"}));
  EXPECT_EQ(r.totales, "3 Items  |  Amount total: 100  |  Amount Average: 33,33");
  EXPECT_EQ(r.concentracion, "80 % of the total comes from 67 % of the customers");

  // Shares of equal sums add up to the whole; equal sums go by their names.
  lista.Poner({{"", "c", "", "1"}, {"", "", "", "1"}, {"", "B", "", "1"}});
  r = Hacer(TInforme::Suma("Importe", "Cliente"));
  EXPECT_THAT(r.filas,
              ElementsAre(QStringList{"(Empty)", "1", "33,33 %", "33,33 %"},
                          QStringList{"B", "1", "33,33 %", "66,67 %"}, QStringList{"c", "1", "33,33 %", "100 %"}));

  lista.Poner({{"", "A", "", "10"}, {"", "B", "", "-3"}});
  r = Hacer(TInforme::Suma("Importe", "Cliente"));
  EXPECT_EQ(r.grafico, TResultadoInforme::NINGUNO);
  EXPECT_FALSE(r.aviso.isEmpty());

  // Amounts that cancel out leave nothing, not a tiny negative sum.
  lista.Poner({{"", "A", "", "0,3"}, {"", "A", "", "-0,1"}, {"", "A", "", "-0,2"}, {"", "B", "", "5"}});
  EXPECT_EQ(Hacer(TInforme::Suma("Importe", "Cliente")).grafico, TResultadoInforme::ANILLO);
}

TEST_F(analisis, EqualNumbersAreOneGroupHoweverTheyAreWritten)
{
  lista.Poner(
      {{"", "007", "", "10", "4.5"}, {"", "7", "", "20", "4,5"}, {"", "7", "", "5", "18"}, {"", "7", "", "5", "-"}});
  auto r = Hacer(TInforme::Suma("Importe", "Margen"));
  EXPECT_THAT(r.filas, ElementsAre(QStringList{"4.5", "30", "75 %", "75 %"}, QStringList{"-", "5", "12,5 %", "87,5 %"},
                                   QStringList{"18", "5", "12,5 %", "100 %"}));
  EXPECT_EQ(Hacer(TInforme::Suma("Importe", "Cliente")).filas.size(), 2) << "codes are texts";
}

TEST_F(analisis, AveragesCountWhatHasAValue)
{
  lista.Poner({{"", "A", "", "10", "12 %"}, {"", "A", "", "", ""}, {"", "B", "", "1:30", "8"}});
  EXPECT_THAT(Hacer(TInforme::Promedio("Importe", "Cliente")).filas,
              ElementsAre(QStringList{"A", "10", "1"}, QStringList{"B", "1,5", "1"}));
  // Half a cent goes up, in the grid as in the chart.
  lista.Poner({{"", "A", "", "1,15"}, {"", "A", "", "1,14"}, {"", "B", "", "0,01"}, {"", "B", "", "0,00"}});
  const auto medios = Hacer(TInforme::Promedio("Importe", "Cliente"));
  EXPECT_EQ(medios.filas.first().at(1), "1,15");
  EXPECT_EQ(medios.filas.last().at(1), "0,01");
  EXPECT_DOUBLE_EQ(medios.puntos.front().valor, 1.15);
  lista.Poner({{"", "A", "", "10", "12 %"}, {"", "A", "", "", ""}, {"", "B", "", "1:30", "8"}});
  EXPECT_THAT(Hacer(TInforme::Numero("Cliente")).filas,
              ElementsAre(QStringList{"A", "2", "66,67 %", "66,67 %"}, QStringList{"B", "1", "33,33 %", "100 %"}));
  EXPECT_THAT(Hacer(TInforme::SumasPromedios("Cliente")).filas,
              ElementsAre(QStringList{"A", "10", "10", "12", "2"}, QStringList{"B", "1,5", "1,5", "8", "1"}));
}

TEST_F(analisis, CancelledRowsCountByStatesOnly)
{
  TAnalisis facturas = PRESUPUESTOS;
  facturas.estado = "Producto";
  facturas.anulado = "Cancelled";
  const auto sumas = [&](const QString& grupo, bool solo_elegidas = false) {
    const TFilasAnalisis filas(lista.Columnas(), lista.Textos(), {1});
    return HacerInforme(TInforme::Suma("Importe", grupo), filas, facturas, {.solo_elegidas = solo_elegidas}).filas;
  };
  lista.Poner({{"", "A", "Charged", "10"}, {"", "A", "Cancelled", "5"}, {"", "B", "Cancelled", "7"}});
  EXPECT_THAT(sumas("Cliente"), ElementsAre(QStringList{"A", "10", "100 %", "100 %"}));
  EXPECT_EQ(sumas("Producto").size(), 2);
  EXPECT_THAT(sumas("Cliente", true), ElementsAre(QStringList{"A", "5", "100 %", "100 %"}));  // nothing else was asked
}

TEST_F(analisis, ItSaysThatThereIsNothing)
{
  const TInforme informes[] = {TInforme::Suma("Importe", "Cliente"),           TInforme::Numero("Cliente"),
                               TInforme::Promedio("Importe", "Cliente"),       TInforme::SumasPromedios("Cliente"),
                               TInforme::Evolucion("Importe", "Fecha"),        TInforme::EvolucionNumero("Fecha"),
                               TInforme::EvolucionPromedio("Margen", "Fecha"), TInforme::Distribucion("Importe")};
  for (const TInforme& informe : informes) EXPECT_EQ(Hacer(informe).aviso, St(413)) << informe.tipo;
  lista.Poner({{"", "A", "", ""}});
  for (const TInforme& informe : {informes[0], informes[2], informes[7]})
    EXPECT_TRUE(Hacer(informe).aviso.contains("\"Amount\"")) << informe.tipo;
}

TEST_F(analisis, EvolutionByPeriods)
{
  const TInforme informe = TInforme::Evolucion("Importe", "Fecha");
  lista.Poner({{"8/3/24", "", "", "10"}, {"20/5/24", "", "", "30"}, {"31/3/24", "", "", "5"}, {"", "", "", "99"}});
  auto r = Hacer(informe, {.periodo = TPeriodo::MES, .incrementos = true});
  EXPECT_THAT(r.filas, ElementsAre(QStringList{"Mar 2024", "15", "", "", "2"}, QStringList{"Apr 2024", "", "", "", ""},
                                   QStringList{"May 2024", "30", "30", "", "1"}));
  EXPECT_EQ(r.totales, "3 Items  |  Total No. Quotes: 4  |  Average: 1,33");

  // Out of a loss it rises; an average has nothing to rise from where there was none.
  lista.Poner({{"8/3/24", "", "", "-50"}, {"20/4/24", "", "", "50"}, {"1/6/24", "", "", "70"}});
  r = Hacer(informe, {.periodo = TPeriodo::MES, .incrementos = true});
  EXPECT_EQ(r.filas.at(1).mid(2, 2), QStringList({"100", "200 %"}));
  r = Hacer(TInforme::EvolucionPromedio("Importe", "Fecha"), {.periodo = TPeriodo::MES, .incrementos = true});
  EXPECT_EQ(r.filas.at(3).mid(1, 3), QStringList({"70", "", ""}));

  // The period that an average chooses suits the reports after it: its few values do not make it a daily one.
  lista.Poner({{"1/1/24", "", "", "10", ""}, {"5/6/25", "", "", "30", "8"}, {"6/6/25", "", "", "30", "9"}});
  r = Hacer(TInforme::EvolucionPromedio("Margen", "Fecha"));
  EXPECT_EQ(r.periodo, TPeriodo::MES);
  EXPECT_EQ(r.filas.size(), 1);

  // Weeks begin on Monday, whatever year they lie in.
  lista.Poner({{"7/1/24", "", "", "1"}, {"13/1/24", "", "", "2"}});
  EXPECT_THAT(Hacer(informe, {.periodo = TPeriodo::SEMANA}).filas,
              ElementsAre(QStringList{"1/1/2024", "1", "1"}, QStringList{"8/1/2024", "2", "1"}));

  // The span chooses the period; a year later each month has one to compare with.
  QList<QStringList> filas;
  for (int mes = 0; mes < 14; ++mes)
    filas << QStringList{QStringLiteral("5/%1/%2").arg(mes % 12 + 1).arg(23 + mes / 12), "", "",
                         QString::number(mes + 1)};
  lista.Poner(filas);
  r = Hacer(informe, {.incrementos = true, .anuales = true});
  EXPECT_EQ(r.periodo, TPeriodo::MES);
  EXPECT_EQ(r.filas.at(11).mid(1, 3), (QStringList{"12", "", ""}));
  EXPECT_EQ(r.filas.at(12).mid(1, 3), (QStringList{"13", "12", "1200 %"}));
}

TEST_F(analisis, DistributionInRanges)
{
  const struct {
    QList<double> valores, tramos;
    double tramo;
    QStringList nombres;
  } casos[] = {
      {{0, 9000, 12000, 12000, 12000, 12000, 12000, 12000, 12000, 12000, 25000, 35000},
       {50000, 20000, 10000, 5000, 2000},
       10000,
       {"0 to 9999", "10000 to 19999", "20000 to 29999", "30000 to 39999"}},
      {{0, 1, 3, 3, 3}, {5, 2, 1, 1, 1}, 1, {"0", "1", "2", "3"}},
      {{0, 0, 1, 1, 1}, {20, 10, 5, 2, 1}, 1, {"0", "1"}},
      {{-10, -5, 0, 12}, {50, 20, 10, 5, 2}, 10, {"-10 to -1", "0 to 9", "10 to 19"}},
  };
  for (const auto& caso : casos) {
    QList<QStringList> filas;
    for (const double valor : caso.valores) filas << QStringList{"", "", "", QString::number(valor)};
    lista.Poner(filas);
    const auto r = Hacer(TInforme::Distribucion("Importe"));
    EXPECT_EQ(r.tramos, caso.tramos);
    EXPECT_EQ(r.tramo, caso.tramo);
    QStringList nombres;
    for (const auto& punto : r.puntos) nombres << punto.nombre;
    EXPECT_EQ(nombres, caso.nombres);
  }
  EXPECT_EQ(DeterminarEscala(10, 1500), 100);
  EXPECT_EQ(DeterminarEscala(2, 0.001), 0.01);
}

TEST_F(analisis, TheWindowDoesWhatTheUserChooses)
{
  QList<QStringList> filas;
  for (int i = 0; i < 30; ++i)
    filas << QStringList{QStringLiteral("%1/%2/24").arg(i % 28 + 1).arg(i % 12 + 1),
                         QStringLiteral("C%1").arg(i % 7),
                         i % 2 ? "CARD" : "BOOK",
                         QString::number(100 + i),
                         "10",
                         "500"};
  lista.Poner(filas);
  for (int i = 0; i < 5; ++i) lista.Seleccionar(i, i > 0);

  TUsuario usuario;
  TFormInformesLista ventana;
  usuario.AlAbrir("FormInformesLista", [&](TVentana& v) {
    EXPECT_EQ(v.Texto("LabelTituloInforme"), "Sum of Amount by Customer (Selection)");
    EXPECT_EQ(ventana.ListView->Filas(), 5);
    v.ComoUsuario("RadioButtonTodos");
    EXPECT_EQ(v.Texto("LabelTituloInforme"), "Sum of Amount by Customer");
    EXPECT_EQ(ventana.ListView->Filas(), 7);

    // The chart keeps the report's order, the grid the user's.
    const QString primero = ventana.Resultado().puntos.front().nombre;
    ventana.ListView->Ordenar(ventana.ListView->Columnas().first().id, 1);
    EXPECT_NE(ventana.ListView->Texto(0, 0), primero);
    EXPECT_EQ(ventana.Resultado().puntos.front().nombre, primero);

    ASSERT_TRUE(ventana.Elegir(TInforme::Evolucion("Importe", "Fecha")));
    EXPECT_EQ(v.Texto("ComboBoxPeriodo"), St(383));
    v.ComoUsuario("ComboBoxPeriodo", St(382));
    v.ComoUsuario("CheckBoxMediasMoviles");
    EXPECT_GT(ventana.Resultado().puntos.size(), 40U);
    v.ComoUsuario("ComboBoxPeriodo", St(383));
    EXPECT_EQ(v.Texto("ComboBoxMediasMoviles"), "3");
    v.ComoUsuario("ComboBoxMediasMoviles", "11");
    v.ComoUsuario("RadioButtonSeleccionados");  // five months allow no longer one
    EXPECT_EQ(v.Texto("ComboBoxMediasMoviles"), "3");
    v.ComoUsuario("RadioButtonTodos");

    QString totales, explicacion;
    const QScopedValueRollback listar(servicios_ventanas.listar);
    servicios_ventanas.listar = [&](TLista&, const TListado& listado, bool&) {
      totales = listado.totales;
      explicacion = listado.explicacion;
    };
    v.ComoUsuario("ButtonImprimir");
    EXPECT_EQ(totales, v.Texto("LabelTotales") + "  |  Latest estimates");
    EXPECT_TRUE(explicacion.endsWith(" It covers: Latest estimates.")) << "beside the chart, too";
    v.ComoUsuario("RadioButtonSeleccionados");
    v.ComoUsuario("ButtonImprimir");
    EXPECT_TRUE(totales.contains("  |  Latest estimates - Only selected (")) << totales.toStdString();
    v.ComoUsuario("RadioButtonTodos");

    usuario.AlAbrir("FormInformesLista", [](TVentana& otra) {
      EXPECT_EQ(otra.Texto("LabelTituloInforme"), "Distribution of Amount");
      EXPECT_FALSE(otra.Visible("ButtonDistribucion"));
    });
    v.ComoUsuario("ButtonDistribucion");
  });
  ventana.Abrir(lista, PRESUPUESTOS, {.alcance = "Latest estimates"});
  EXPECT_EQ(usuario.ventanas().size(), 2);
}
