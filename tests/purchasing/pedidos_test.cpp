#include <QScopedValueRollback>

#include "admin/admin.h"
#include "almacen.h"
#include "estimation/medidas.h"
#include "invoicing/invoicing.h"
#include "purchasing/operaciones_almacen.h"
#include "purchasing/stock.h"

namespace
{
class Pedidos : public Almacen
{
protected:
  struct TLinea {
    QString articulo, cantidad, precio, servida = {};
  };
  static TDocumentoComercial documento(const QString& codigo, const std::vector<TLinea>& lineas, const char* estado)
  {
    TDocumentoComercial d = NuevoPedido();
    d.codigo = codigo;
    d.estado = estado;
    PonerProveedor(d, "1");
    d.p_iva = "21";
    for (const TLinea& l : lineas) {
      TLineaDocumento linea;
      linea.codigo = l.articulo;
      linea.descripcion = "Of " + l.articulo;
      linea.cantidad = l.cantidad;
      linea.precio = l.precio;
      linea.cantidad_servida = l.servida;
      d.lineas.push_back(linea);
    }
    return d;
  }
  static void pedir(const QString& codigo, const std::vector<TLinea>& lineas, const char* estado = "L")
  {
    ASSERT_EQ(GuardarPedido(documento(codigo, lineas, estado)), TResultadoDocumento::HECHO);
  }
  static QString pedido(const QString& codigo, const QString& parte) { return LeerParte(rpe, codigo, parte); }
  static void recibir(const QString& codigo, const QString& articulo, double cantidad)
  {
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, articulo, "5/3/2025 10:30", "C", cantidad, codigo, "1", "1.20", {},
                                {}, ok);
    ASSERT_TRUE(ok);
  }
};
}

// What runs short is ordered, comes in two deliveries, and is paid.
TEST_F(Pedidos, FromNeedToPayment)
{
  cambiar(rar, "OFF80-70", {{"Stock Minimo", "600"}, {"Lote", "500"}, {"Ultimo Coste", "1.20"}});
  TPedidoPreparado preparado = PrepararPedido({"OFF80-70"});
  TDocumentoComercial& p = preparado.pedido;
  ASSERT_EQ(p.lineas.size(), 1);
  EXPECT_TRUE(preparado.con_necesidades);
  EXPECT_EQ(p.lineas[0].cantidad, "112");
  EXPECT_EQ(p.socio, "Riverside Paper");
  EXPECT_EQ(p.forma_pago, "2");
  p.codigo = "1";
  p.gastos = "12.50";
  p.p_iva = "21";
  ASSERT_EQ(GuardarPedido(p), TResultadoDocumento::HECHO);
  EXPECT_EQ(textoan(pedido("1", "Base Imponible")), 146.9);
  EXPECT_EQ(textoan(pedido("1", "Importe IVA")), 30.85);
  EXPECT_EQ(textoan(pedido("1", "Importe Total")), 177.75);
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "") << "not sent yet";

  ASSERT_EQ(PasarDocumento(rpe, "1", TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "112");
  recibir("1", "OFF80-70", 56);
  EXPECT_EQ(numero("OFF80-70", "Stock"), 556);
  EXPECT_NEAR(numero("OFF80-70", "Coste Medio"), 1.0651, 5e-5);
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "56");
  EXPECT_EQ(textoan(pedido("1", "Importe Total")), 177.75);

  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  EXPECT_EQ(CompletarPedido("1", true), TResultadoDocumento::OTRO_ESTADO) << "the goods come in once";
  EXPECT_EQ(numero("OFF80-70", "Stock"), 612);
  EXPECT_NEAR(numero("OFF80-70", "Coste Medio"), 1.0775, 5e-5);
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "");
  ASSERT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(textoan(LeerParte(rpa, "1", "Importe", "Código Pedido")), 177.75);
  EXPECT_EQ(LeerParte(rpa, "1", "Fracción", "Código Pedido"), "1/1");

  ASSERT_EQ(PagarPedido("1"), TResultadoDocumento::HECHO);
  EXPECT_EQ(pedido("1", "Estado"), "G");
  EXPECT_EQ(LeerParte(rpa, "1", "Estado", "Código Pedido"), "P");
}

// In two parts, 40 of which go back, come again with the rest, and are paid once.
TEST_F(Pedidos, WhatIsSentBackIsOnOrderAgain)
{
  cambiar(rar, "OFF80-70", {{"Stock Minimo", "600"}});
  pedir("1", {{"OFF80-70", "100", "1.20"}});
  const auto estan = [](double stock, const char* pedidos, double medio, double necesidad) {
    EXPECT_EQ(numero("OFF80-70", "Stock"), stock);
    EXPECT_EQ(articulo("OFF80-70", "Pedidos"), pedidos);
    EXPECT_NEAR(numero("OFF80-70", "Coste Medio"), medio, 5e-5);
    EXPECT_EQ(NecesidadArticulo(TRegistro(rar, "Código", "OFF80-70").valor), necesidad);
  };
  estan(500, "1(100)", 1.05, 0);
  recibir("1", "OFF80-70", 60);
  estan(560, "1(40)", 1.0661, 0);
  recibir("1", "OFF80-70", 40);
  estan(600, "", 1.075, 0);
  recibir("1", "OFF80-70", -40);
  estan(560, "1(40)", 1.0661, 0);
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  estan(600, "", 1.075, 0);
  EXPECT_EQ(textoan(LeerParte(rpa, "1", "Importe", "Código Pedido")), 145.2);
  ASSERT_EQ(PagarPedido("1"), TResultadoDocumento::HECHO);
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(textoan(LeerParte(rpa, "1", "Importe Pagado", "Código Pedido")), 145.2);
}

TEST_F(Pedidos, WithoutAPriceGoodsEnterAtTheirLastCost)
{
  cambiar(rar, "OFF80-70", {{"Ultimo Coste", "1.20"}});
  cambiar(rar, "BOX-A4", {{"Stock", "10"}, {"Coste Medio", "1"}, {"Ultimo Coste", "1"}});
  pedir("1", {{"OFF80-70", "500", ""}, {"BOX-A4", "10", "0"}});
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  EXPECT_EQ(numero("OFF80-70", "Ultimo Coste"), 1.2);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 1.125);
  EXPECT_EQ(numero("BOX-A4", "Coste Medio"), 0.5) << "a gift";
}

TEST_F(Pedidos, ACostStoredWithACommaIsShownWithThePointOfToday)
{
  cambiar(rar, "OFF80-70", {{"Ultimo Coste", "1,12"}});
  const QScopedValueRollback<QString> punto(separador_decimal, ".");
  EXPECT_EQ(CosteAInterfaz(PrepararPedido({"OFF80-70"}).pedido.lineas.at(0).precio, "Kg"), "1.12");
}

// The supplier has replaced damaged paper for nothing: the next delivery is not free, too.
TEST_F(Pedidos, AGiftIsNoPriceForTheNextOrder)
{
  ASSERT_EQ(AnotarEntrada({"OFF80-70", false, 500, {}, "0", {}}), "");
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 0.525);
  EXPECT_EQ(textoan(PrepararPedido({"OFF80-70"}).pedido.lineas.at(0).precio), 1.05) << "the last one paid";
  pedir("1", {{"OFF80-70", "1000", ""}});
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 0.7875);
  cambiar(rar, "OFF80-70", {{"Ultimo Coste", "0"}});  // typed on its card
  EXPECT_EQ(textoan(PrepararPedido({"OFF80-70"}).pedido.lineas.at(0).precio), 0.7875);
}

// 539 and 549 lb are 1088, though each is rounded to eight decimals of a kilogram.
TEST_F(Pedidos, PoundsThatCameInPartsLeaveNothingBehind)
{
  cambiar(rar, "OFF80-70", {{"Unidad Medida", "LIBRA"}, {"Stock", ""}});
  const auto kg = [](const char* libras) { return CantidadADisco(libras, "LIBRA"); };
  pedir("1", {{"OFF80-70", kg("1088"), "1.20"}});
  for (const char* libras : {"539", "549"}) {
    const TEntradaAlmacen entrada{"OFF80-70", false, textoan(kg(libras)), "1", "1.20", {}};
    EXPECT_EQ(ExcesoEntrada(entrada), 0);
    ASSERT_EQ(AnotarEntrada(entrada), "");
  }
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "");
  cambiar(rar, "OFF80-70", {{"Stock Minimo", kg("1088")}});
  EXPECT_EQ(NecesidadArticulo(TRegistro(rar, "Código", "OFF80-70").valor), 0);
  for (const char* libras : {"-544", "-544"})
    ASSERT_EQ(AnotarEntrada({"OFF80-70", false, textoan(kg(libras)), {}, "1.20", {}}), "");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 0);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 1.2);
  EXPECT_EQ(MotivoOtraUnidad(TRegistro(rar, "Código", "OFF80-70").valor, "HOJA"), "");
}

// Nothing that enters, and no percentage, makes a 0 of it, which would be a paper for nothing.
TEST_F(Pedidos, ACostThatNobodyHasSaidStaysOpenUntilAPurchaseSaysIt)
{
  cambiar(rar, "OFF80-70", {{"Coste Medio", ""}, {"Ultimo Coste", ""}});
  pedir("1", {{"OFF80-70", "100", ""}});
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  QStringList en_uso;
  EXPECT_EQ(CambiarCostes({"OFF80-70"}, {"5", 2, {}}, en_uso), "");
  EXPECT_EQ(articulo("OFF80-70", "Coste Medio"), "");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 600);
  pedir("2", {{"OFF80-70", "100", "1.20"}});
  ASSERT_EQ(CompletarPedido("2", true), TResultadoDocumento::HECHO);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 1.2);
}

TEST_F(Pedidos, LinesAreNotRounded)
{
  TDocumentoComercial d = documento("1", {{"BOX-A4", "1250", "0.0123"}, {"INK-PROC", "1250", "0.0123"}}, "E");
  d.gastos = "12.50";
  EXPECT_EQ(realat_total(d.Calcular().base), realat_total(43.25));
  EXPECT_EQ(realat_total(d.Calcular().iva), realat_total(9.08));
  EXPECT_EQ(realat_total(d.Calcular().total), realat_total(52.33));
  // More than was ordered counts at once, less when the order has been received.
  d = documento("1", {{"BOX-A4", "100", "1", "120"}, {"INK-PROC", "10", "1", "4"}}, "L");
  EXPECT_EQ(d.Calcular().suma, 130);
  d.estado = "P";
  EXPECT_EQ(d.Calcular().suma, 124);
}

TEST_F(Pedidos, AnArticleOnTwoLinesAndOrdersWithOddNames)
{
  pedir("PO 12", {{"BOX-A4", "100", "1"}, {"INK-PROC", "5", "14"}, {"BOX-A4", "200", "2"}});
  pedir("A(5) x", {{"BOX-A4", "10", "1"}});
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "310");
  const auto servidas = [] {
    return pedido("PO 12", "Cantidad Servida 1") + "/" + pedido("PO 12", "Cantidad Servida 3");
  };
  recibir("po 12", "box-a4", 150);
  EXPECT_EQ(servidas(), "100/50");
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "160");
  recibir("PO 12", "BOX-A4", -70);
  EXPECT_EQ(servidas(), "80/0");
  recibir("PO 12", "BOX-A4", 240);
  EXPECT_EQ(servidas(), "100/220");

  QStringList borrados;
  BorrarPedidos({"A(5) x"}, false, borrados);
  EXPECT_EQ(borrados.size(), 1);
  EXPECT_EQ(articulo("BOX-A4", "Pedidos"), "");
}

// An article's record has room for the names of a few dozen.
TEST_F(Pedidos, WhatIsOnOrderIsRightHoweverManyOrdersThereAre)
{
  QStringList codigos;
  for (int n = 10; n < 40; ++n) codigos << QStringLiteral("LONG-NUMBER-%1").arg(n);
  for (const QString& codigo : codigos) pedir(codigo, {{"BOX-A4", "10", "1"}});
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "300");
  const QString ultimo = codigos.takeLast();
  recibir(ultimo, "BOX-A4", 4);
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "296");
  QStringList borrados;
  BorrarPedidos(codigos, false, borrados);
  EXPECT_EQ(articulo("BOX-A4", "Pedidos"), ultimo + "(6)") << "there is room for it now";
}

TEST_F(Pedidos, APaidOrderBringsNothingMore)
{
  pedir("1", {{"BOX-A4", "100", "1"}});
  ASSERT_EQ(CompletarPedido("1", false), TResultadoDocumento::HECHO);
  const TDocumentoComercial completado = LeerDocumento(TRegistro(rpe, "Código", "1"));
  TDocumentoComercial otra_vez = completado;
  otra_vez.estado = "L";
  ASSERT_EQ(GuardarPedido(otra_vez, &completado), TResultadoDocumento::HECHO);
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "100");
  ASSERT_EQ(pagos_proveedores.Pagar({"1", "1/1"}, true), TResultadoDocumento::HECHO);
  EXPECT_EQ(pedido("1", "Estado"), "G");
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "");
}

TEST_F(Pedidos, ReceivesWhatHasNoCardOrNoStock)
{
  cambiar(rar, "INK-PROC", {{"Atributos", "V"}, {"Stock", ""}});
  pedir("1", {{"PLATES", "10", "5"}, {"INK-PROC", "2", "20"}}, "E");
  EXPECT_EQ(ArticulosSinFicha(documento("1", {{"PLATES", "10", "5"}, {"INK-PROC", "2", "20"}}, "E")),
            QStringList("PLATES"));
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  EXPECT_EQ(textoan(pedido("1", "Base Imponible")), 90);
  EXPECT_EQ(numero("INK-PROC", "Stock"), 0);
  EXPECT_EQ(numero("INK-PROC", "Ultimo Coste"), 20);
}

TEST_F(Pedidos, CompletedWithoutTheRestIsWorthWhatCame)
{
  pedir("1", {{"BOX-A4", "100", "1", "30"}});
  ASSERT_EQ(CompletarPedido("1", false), TResultadoDocumento::HECHO);
  EXPECT_EQ(numero("BOX-A4", "Stock"), 0);
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "");
  EXPECT_EQ(textoan(LeerParte(rpa, "1", "Importe", "Código Pedido")), 36.3);
}

// The card was open while goods came in.
TEST_F(Pedidos, StoringKeepsWhatOthersReceived)
{
  pedir("1", {{"BOX-A4", "100", "1"}, {"INK-PROC", "5", "14"}});
  const TDocumentoComercial leido = LeerDocumento(TRegistro(rpe, "Código", "1"));
  TDocumentoComercial cambiado = leido;
  recibir("1", "INK-PROC", 2);
  cambiado.lineas.erase(cambiado.lineas.begin());
  cambiado.observaciones = "Quick";
  ASSERT_EQ(GuardarPedido(cambiado, &leido), TResultadoDocumento::HECHO);
  EXPECT_EQ(pedido("1", "Codigo Articulo 1"), "INK-PROC");
  EXPECT_EQ(pedido("1", "Cantidad Servida 1"), "2");
  EXPECT_EQ(pedido("1", "Codigo Articulo 2"), "");
  EXPECT_EQ(pedido("1", "Observaciones"), "Quick");
  EXPECT_EQ(articulo("BOX-A4", "Stock Pedido"), "") << "it is not on the order any more";
  EXPECT_EQ(articulo("INK-PROC", "Stock Pedido"), "3");

  cambiado = LeerDocumento(TRegistro(rpe, "Código", "1"));
  const TDocumentoComercial antes = cambiado;
  cambiado.estado = "E";
  ASSERT_EQ(GuardarPedido(cambiado, &antes), TResultadoDocumento::HECHO);
  EXPECT_EQ(articulo("INK-PROC", "Stock Pedido"), "");
}

// Set back by hand and received again: the supplier is paid once.
TEST_F(Pedidos, PaymentsTakeThePlaceOfThoseBefore)
{
  const auto otra_vez = [](const char* precio) {
    TDocumentoComercial p = LeerDocumento(TRegistro(rpe, "Código", "1"));
    const TDocumentoComercial leido = p;
    p.estado = "L";
    p.lineas[0].precio = precio;
    ASSERT_EQ(GuardarPedido(p, &leido), TResultadoDocumento::HECHO);
    ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  };
  const auto importe = [] { return textoan(LeerParte(rpa, "1", "Importe", "Código Pedido")); };
  pedir("1", {{"BOX-A4", "100", "1"}});
  otra_vez("1");
  otra_vez("2");
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(importe(), 242);
  EXPECT_EQ(numero("BOX-A4", "Stock"), 100);
  ASSERT_EQ(PagarPedido("1"), TResultadoDocumento::HECHO);
  otra_vez("3");
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(importe(), 242);
}

TEST_F(Pedidos, WholePacks)
{
  cambiar(rar, "BOX-A4", {{"Stock Minimo", "100"}, {"Stock", "20"}, {"Lote", "20"}});
  const auto redondear = [](const char* articulo, double cantidad) {
    return RedondearAPaquetes(TRegistro(rar, "Código", articulo).valor, cantidad);
  };
  EXPECT_EQ(redondear("BOX-A4", 50), 60);
  EXPECT_EQ(redondear("BOX-A4", 40.1), 40.1);
  EXPECT_EQ(redondear("BOX-A4", 40), 40);
  cambiar(rar, "OFF80-70", {{"Lote", "500"}, {"Unidad Medida", "LIBRA"}});
  EXPECT_EQ(redondear("OFF80-70", 30), 56);
  cambiar(rar, "OFF80-70", {{"Lote", ""}});
  EXPECT_EQ(redondear("OFF80-70", 30), 30);
}

TEST_F(Pedidos, NumbersWithPaymentsAreNotProposedAgain)
{
  EXPECT_EQ(ProponerNumeroPedido(), "1");
  pedir("1", {{"BOX-A4", "1", "1"}});
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  QStringList borrados;
  BorrarPedidos({"1"}, false, borrados);
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(ProponerNumeroPedido(), "2");
}
