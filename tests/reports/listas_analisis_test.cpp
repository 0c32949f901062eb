#include "admin/admin.h"
#include "admin/claves.h"
#include "invoicing/UnitFacturasAlbaranesLista.h"
#include "partners/UnitClientesLista.h"
#include "partners/UnitProveedoresLista.h"
#include "production/UnitLineasExtraidas.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/UnitPartesCursoLista.h"
#include "purchasing/UnitArticulosEvolucionStock.h"
#include "purchasing/UnitArticulosMovimientos.h"
#include "purchasing/UnitPapelesLista.h"
#include "purchasing/UnitPedidosLista.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "reports/analysis/resultado.h"
#include "support/tablas.h"
#include "support/ventanas.h"
#include "ui/servicios.h"

namespace
{
// What the links of a list ask for.
class listas_con_analisis : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    servicios_ventanas.analizar = [this](TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura) {
      pedido = apertura;
      titulo = analisis.Titulo(apertura.informe, lista.Columnas());
      disponibles.clear();
      for (const auto& grupo : InformesDisponibles(analisis, lista.Columnas())) disponibles += grupo.informes;
    };
  }
  void TearDown() override
  {
    servicios_ventanas.analizar = {};
    servicios_ventanas.ve_precios = {};
    r_vaciar_tabla_relaciones();
  }

  // The captions of the links. Each opens a report that the window has.
  QStringList Enlaces(TVentana& lista)
  {
    QStringList rotulos;
    for (int i = 1; lista.Existe(Num("LabelInforme", i)); ++i) {
      rotulos << lista.Texto(Num("LabelInforme", i));
      pedido = {};
      lista.ComoUsuario(Num("LabelInforme", i));
      EXPECT_EQ(pedido.cual, TAperturaAnalisis::INFORME);
      EXPECT_TRUE(disponibles.contains(pedido.informe)) << rotulos.last().toStdString();
    }
    Fotografiar(lista, lista.objectName());
    return rotulos;
  }

  TUsuario usuario;
  TAperturaAnalisis pedido;
  QString titulo;
  QList<TInforme> disponibles;
};
}

TEST_F(listas_con_analisis, EachLinkOpensTheReportItNames)
{
  TFormClientesLista clientes;
  EXPECT_EQ(Enlaces(clientes), QStringList({"Number of Customers by Agent", "Number of Customers by Category"}));
  TFormProveedoresLista proveedores;
  EXPECT_EQ(Enlaces(proveedores), QStringList({"Number of Suppliers by Province", "Number of Suppliers by Category"}));
  TFormPapelesLista papeles;
  EXPECT_EQ(Enlaces(papeles), QStringList({"Sum of Value by Family", "Sum of Value by Supplier",
                                           "Sum of Value by Grammage", "Number of articles by Family"}));
  TFormArticulosMovimientos movimientos;
  EXPECT_EQ(Enlaces(movimientos), QStringList({"Number of Movements by Type", "Evolution of Number of movements",
                                               "Evolution of Average cost", "Evolution of Stock"}));
  const QStringList de_documentos{"Sum of Amount by Customer", "Sum of Amount by State"};
  TFormFacturasAlbaranesLista albaranes(ral), facturas(rfa);
  EXPECT_EQ(Enlaces(albaranes),
            de_documentos + QStringList({"Number of delivery notes by Customer", "Number of delivery notes by State"}));
  EXPECT_EQ(Enlaces(facturas),
            de_documentos + QStringList({"Number of invoices by Customer", "Number of invoices by State",
                                         "Evolution of Amount", "Distribution of Amounts", "Sum of Amount by Payment",
                                         "Evolution of Number of invoices"}));
  TFormPedidosLista pedidos;
  EXPECT_EQ(Enlaces(pedidos), QStringList({"Sum of Amount by Supplier", "Evolution of Amount",
                                           "Number of orders by Supplier", "Distribution of Amounts"}));
  TFormArticulosEvolucionStock inventario;
  EXPECT_EQ(Enlaces(inventario).size(), 6);
  TFormPartesCursoLista partes;
  EXPECT_EQ(Enlaces(partes).size(), 7);
  TFormLineasExtraidas operaciones(TFormLineasExtraidas::OPERACIONES, {}),
      materiales(TFormLineasExtraidas::MATERIALES, {});
  EXPECT_EQ(Enlaces(operaciones), QStringList({"Sums and averages by Operation ID", "Sums and averages by Customer",
                                               "Sum of Cost by Operation ID", "Sum of H. Total by Customer",
                                               "Sum of Cost by Product", "Evolution of H. Total"}));
  EXPECT_EQ(Enlaces(materiales), QStringList({"Sums and averages by Article ID", "Sums and averages by Customer",
                                              "Sum of Cost by Article ID", "Sum of Cost by Customer",
                                              "Sum of Cost by Supplier", "Average of U / C by Article ID"}));
}

TEST_F(listas_con_analisis, QuotesAndOrdersFollowTheirColumnsAndTheRightToPrices)
{
  TFormPresupuestosLista presupuestos;
  TFormOrdenesTrabajoLista ordenes;
  EXPECT_EQ(Enlaces(presupuestos).first(), "Sum of Amount by Customer");
  EXPECT_EQ(Enlaces(ordenes).mid(0, 2), QStringList({"Sum of Amount by Customer", "Average of % PRF. by Product"}));
  EXPECT_EQ(disponibles.count(TInforme::EvolucionPromedio("Cant. Acabado", "Fecha")), 1);
  presupuestos.MostrarColumnas(true, true);
  EXPECT_EQ(Enlaces(presupuestos).first(), "Sum of Commission by Agent");

  // Who may not see prices would get sums of hidden cells.
  servicios_ventanas.ve_precios = [](int area) { return area != tarea::PRE; };
  presupuestos.MostrarModal();
  const QStringList enlaces = Enlaces(presupuestos);
  EXPECT_EQ(enlaces.first(), "Evolution of Number of quotes");
  EXPECT_EQ(enlaces.filter("mount").size(), 0);
}

TEST_F(listas_con_analisis, PaperSaysWhichRecordsItCovers)
{
  TFormOrdenesTrabajoLista ordenes;
  ordenes.MostrarModal();
  for (const auto& [buscado, alcance] : {std::pair("<All>", "State: Billed"),
                                         {"<Latest WOs>", "Latest WOs - State: Billed"},
                                         {"Town Museum", "Town Museum - State: Billed"}}) {
    ordenes.ComoUsuario("ComboBoxEstado", "Billed");
    ordenes.PonerTexto("ComboBoxBuscar", buscado);
    ordenes.Buscar(buscado);
    ordenes.PonerTexto("ComboBoxBuscar", "not searched yet");
    ordenes.ComoUsuario("ComboBoxEstado", "Completed");
    ordenes.ComoUsuario("LabelAnalisis");
    EXPECT_EQ(pedido.alcance, alcance);
  }
  QString papel;
  const QScopedValueRollback listar(servicios_ventanas.listar,
                                    decltype(servicios_ventanas.listar)([&](TLista&, const TListado& l, bool&) {
                                      papel = l.nombre + ": " + l.subtitulo;
                                    }));
  TFormOrdenesTrabajoLista suyas("Town Museum");
  suyas.MostrarModal();
  for (const char* buscado : {"Town Museum", "Harbour View Hotel"}) {
    suyas.PonerTexto("ComboBoxBuscar", buscado);
    suyas.Buscar(buscado);
    suyas.ButtonListarClick();
    EXPECT_EQ(papel, QString("Work orders: ") + buscado);
  }
}

TEST_F(listas_con_analisis, PaperNamesNoSearchThatFailed)
{
  QString papel;
  const QScopedValueRollback listar(
      servicios_ventanas.listar,
      decltype(servicios_ventanas.listar)([&](TLista&, const TListado& l, bool&) { papel = l.subtitulo; }));
  bool ok;
  for (const trelacion r : {rot, rpt}) r_anadir_valor(r, {}, ok);
  TFormOrdenesTrabajoLista ordenes;
  TFormClientesLista clientes;
  TFormPartesCursoLista partes;
  const QString carpeta = carpeta_puesto(), aparte = carpeta + ".away";
  for (TVentanaLista* lista : std::initializer_list<TVentanaLista*>{&ordenes, &clientes, &partes}) {
    const auto buscar = [lista](const QString& texto) {
      lista->PonerTexto("ComboBoxBuscar", texto);
      lista->Buscar(texto);
    };
    lista->MostrarModal();
    buscar("Town Museum");
    ASSERT_TRUE(QFile::rename(carpeta, aparte));
    QThread::msleep(5);  // what was just looked at is not looked at again
    try {
      buscar("Harbour View Hotel");
    } catch (const ErrorES&) {  // the program tells its user
    }
    ASSERT_TRUE(QFile::rename(aparte, carpeta));
    lista->ButtonListarClick();
    EXPECT_EQ(papel, "Town Museum") << lista->objectName().toStdString();
  }
}

TEST_F(listas_con_analisis, KeptRowsFollowAnotherDecimalSign)
{
  const QScopedValueRollback decimal(separador_decimal), millares(separador_millares);
  TFormPapelesLista papeles;
  for (const QString signo : {".", ",", "."}) {
    EscribirClaveGeneral("SEPARADOR_DECIMAL_GLOBAL", signo);
    bool ok;
    a_leer_configuracion(ok);
    papeles.MostrarModal();
    EXPECT_EQ(papeles.ListView->Texto(papeles.ListView->Fila("OFF80-64"), "Coste Medio"), "1" + signo + "05");
  }
}
