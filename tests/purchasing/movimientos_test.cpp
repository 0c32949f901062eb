#include "almacen.h"

namespace
{
class Movimientos : public Almacen
{
protected:
  struct TDatos {
    QString documento, socio, valor, comentario;
  };
  static bool mover(const QString& codigo, const QString& tipo, double cantidad, const TDatos& d = {})
  {
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, codigo, "5/3/2025 10:30", tipo, cantidad, d.documento, d.socio,
                                d.valor, {}, d.comentario, ok);
    return ok;
  }
};
}

TEST_F(Movimientos, StockAndCostsByKind)
{
  struct {
    const char* que;
    double stock, medio, ultimo;
    QString tipo;
    double cantidad;
    QString valor;
    double stock_despues, medio_despues, ultimo_despues;
  } casos[] = {
      {"purchase", 10, 1, 1, "C", 10, "2", 20, 1.5, 2},
      {"purchase onto nothing", 0, 7, 7, "C", 4, "2", 4, 2, 2},
      {"a gift onto nothing", 0, 7, 7, "C", 4, "0", 4, 7, 7},
      {"a gift, and only the average is known", 1, 8, 0, "C", 3, "0", 4, 2, 8},
      {"purchase up to nothing", -5, 1, 1, "C", 5, "3", 0, 3, 3},
      {"purchase that ends a lack", -1000, 0.05, 0.05, "C", 1100, "0.06", 100, 0.06, 0.06},
      {"more sent back than it ever cost", 10, 1, 2, "C", -9, "2", 1, 2, 2},
      {"a lot sent back that was replaced for nothing", 900, 0.561729, 1.123457, "C", -450, "1.123457", 450, 1.123457,
       1.123457},
      {"goods sent back at a mistyped price", 100, 1, 2, "C", -5, "200", 95, 2, 200},
      {"more sent back than there was", 10, 1, 2, "C", -11, "2", -1, 2, 2},
      {"goods sent back", 20, 1.5, 2, "C", -10, "2", 10, 1, 2},
      {"purchase of which nobody knows the price", 10, 1, 2, "C", 5, "", 15, 1, 2},
      {"own production, in small letters", 10, 1, 1, "f", 30, "3", 40, 2.5, 3},
      {"regularisation", 10, 1, 2, "R", -3, "", 7, 1, 2},
      {"issue to a work order", 10, 1, 2, "I", -2.5, "4", 7.5, 1, 2},
      {"change of cost", 10, 1, 2, "M", 0, "", 10, 1, 2},
  };
  for (const auto& c : casos) {
    SCOPED_TRACE(c.que);
    cambiar(rar, "BOX-A4",
            {{"Stock", realat_limpio(c.stock)},
             {"Coste Medio", realat_limpio(c.medio)},
             {"Ultimo Coste", realat_limpio(c.ultimo)}});
    const int antes = r_cardinal(rarm);
    EXPECT_TRUE(mover("BOX-A4", c.tipo, c.cantidad, {{}, {}, c.valor, {}}));
    EXPECT_EQ(r_cardinal(rarm), antes + 1);
    EXPECT_DOUBLE_EQ(numero("BOX-A4", "Stock"), c.stock_despues);
    EXPECT_DOUBLE_EQ(numero("BOX-A4", "Coste Medio"), c.medio_despues);
    EXPECT_DOUBLE_EQ(numero("BOX-A4", "Ultimo Coste"), c.ultimo_despues);
    EXPECT_DOUBLE_EQ(textoan(ultimo_movimiento("Stock")), c.stock_despues);
    EXPECT_DOUBLE_EQ(textoan(ultimo_movimiento("Ultimo Coste")), c.ultimo_despues) << "the past is told by it";
    EXPECT_DOUBLE_EQ(textoan(ultimo_movimiento("Cantidad")), c.cantidad);
  }
}

TEST_F(Movimientos, PurchaseServesItsOrderAndDatesTheSupplier)
{
  anadir(rpe, {{"Código", "1201"},
               {"Estado", "L"},
               {"Codigo Articulo 1", "INK-PROC"},
               {"Codigo Articulo 80", "box-a4"},
               {"Cantidad Pedida 80", "100"}});
  cambiar(rar, "BOX-A4", {{"Pedidos", "1201(100)"}});
  usuario_actual = "ana";
  EXPECT_TRUE(mover("BOX-A4", "C", 60, {"1201", "2", "0.9", "Roll"}));
  EXPECT_EQ(textoan(LeerParte(rpe, "1201", "Cantidad Servida 80")), 60);
  EXPECT_EQ(numero("BOX-A4", "Stock Pedido"), 40);
  EXPECT_EQ(articulo("BOX-A4", "Pedidos"), "1201(40)");
  EXPECT_EQ(articulo("BOX-A4", "Ultima Compra"), "5/3/2025");
  EXPECT_EQ(LeerParte(rpr, "2", "Ultima Compra"), "5/3/2025");
  EXPECT_EQ(ultimo_movimiento("Comentario"), "[ana] Roll Print Supplies");
}

TEST_F(Movimientos, SaleTakesFromStockAndDatesTheCustomer)
{
  cambiar(rar, "BOX-A4", {{"Stock", "10"}});
  EXPECT_TRUE(mover("BOX-A4", "V", -4, {"INV 1", "2", "1.5", {}}));
  EXPECT_EQ(numero("BOX-A4", "Stock"), 6);
  EXPECT_EQ(numero("BOX-A4", "Precio Venta"), 1.5);
  EXPECT_EQ(articulo("BOX-A4", "Ultima Salida"), "5/3/2025");
  EXPECT_EQ(LeerParte(rcl, "2", "Ultima Venta"), "5/3/2025");

  // What comes back is no sale.
  cambiar(rcl, "2", {{"Ultima Venta", "1/2/2025"}});
  cambiar(rar, "BOX-A4", {{"Ultima Salida", "1/2/2025"}, {"Precio Venta", "2"}});
  EXPECT_TRUE(mover("BOX-A4", "V", 1, {"INV 1", "2", "1.5", {}}));
  EXPECT_EQ(numero("BOX-A4", "Stock"), 7);
  EXPECT_EQ(numero("BOX-A4", "Precio Venta"), 2);
  EXPECT_EQ(articulo("BOX-A4", "Ultima Salida"), "1/2/2025");
  EXPECT_EQ(LeerParte(rcl, "2", "Ultima Venta"), "1/2/2025");

  // A price that was fixed on the card outlives gifts.
  cambiar(rar, "BOX-A4", {{"Atributos", "E"}});
  EXPECT_TRUE(mover("BOX-A4", "V", -1, {"INV 1", "2", "0", {}}));
  EXPECT_EQ(numero("BOX-A4", "Precio Venta"), 2);
  EXPECT_EQ(textoan(ultimo_movimiento("Precio Venta")), 0);
  EXPECT_TRUE(mover("BOX-A4", "V", 1, {"INV 1", "2", "0", {}}));

  // To somebody without a card too
  EXPECT_TRUE(mover("BOX-A4", "V", -1, {"INV 2", "999", "1.5", "Counter"}));
  EXPECT_EQ(numero("BOX-A4", "Stock"), 6);
  EXPECT_EQ(ultimo_movimiento("Comentario"), "Counter");
}

TEST_F(Movimientos, NothingIsWrittenForUnknownKindsAndArticles)
{
  const int antes = r_cardinal(rarm);
  EXPECT_FALSE(mover("BOX-A4", "X", 1));
  EXPECT_FALSE(mover("BOX-A4", "", 1));
  EXPECT_TRUE(mover("NONE", "R", 1));
  EXPECT_EQ(r_cardinal(rarm), antes);
  EXPECT_EQ(articulo("BOX-A4", "Stock"), "");
}

TEST_F(Movimientos, ACountChangesAnArticleWithoutMovementsToo)
{
  cambiar(rar, "BOX-A4", {{"Atributos", "V"}, {"Stock", "10"}});
  EXPECT_TRUE(mover("BOX-A4", "R", -3));
  EXPECT_EQ(numero("BOX-A4", "Stock"), 7);
}

// Orders and reservations that are over leave the article; more of them than one part holds are kept whole.
TEST_F(Movimientos, RecountKeepsWhatIsStillOpen)
{
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "R"}});
  anadir(rot, {{"Nº OT", "1202"}, {"Estado", "C"}});
  const auto recontar = [] {
    bool ok;
    r_apuntar_por_valor_parte_igual(rar, "Código", "OFF80-64", ok);
    ActualizarReservasPedidosArticuloApuntado();
  };
  cambiar(rar, "OFF80-64", {{"OTs Reservas", "1202(20)  1201(50) 120(7)"}, {"Pedidos", "9(5)"}, {"Stock Pedido", "5"}});
  recontar();
  EXPECT_EQ(articulo("OFF80-64", "OTs Reservas"), "1201(50)");
  EXPECT_EQ(articulo("OFF80-64", "Stock Reservado"), "50");
  EXPECT_EQ(articulo("OFF80-64", "Stock Pedido"), "");

  tvalor v;
  bool ok;
  r_apuntar_por_valor_parte_igual(rar, "Código", "OFF80-64", ok);
  ASSERT_TRUE(r_leer_valor_apuntado(rar, v));
  int puestos = 1;
  for (int ot = 2001; PonerReserva(v, QString::number(ot), 1000); ot++) {
    anadir(rot, {{"Nº OT", QString::number(ot)}, {"Estado", "R"}});
    puestos++;
  }
  EXPECT_GT(puestos, 50);
  EXPECT_EQ(LeerItemsArticulo(v, items_articulo::RESERVAS).size(), puestos);
  r_apuntar_por_valor_parte_igual(rar, "Código", "OFF80-64", ok);
  r_reemplazar_valor_apuntado(rar, v, ok);
  recontar();
  EXPECT_EQ(numero("OFF80-64", "Stock Reservado"), 50 + 1000 * (puestos - 1));
}
