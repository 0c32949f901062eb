#include "purchasing/UnitPedidosLista.h"

#include "admin/admin.h"
#include "almacen.h"
#include "purchasing/operaciones_almacen.h"
#include "support/otra_sesion.h"
#include "support/ventanas.h"

namespace
{
class ListaPedidos : public Almacen
{
protected:
  void SetUp() override
  {
    Almacen::SetUp();
    FormPrincipal->CargarListas();
    poner("1", "1", "L", "10");
    poner("2", "2", "E", "20");
    poner("3", "1", "G", "30");
  }
  static void poner(const QString& codigo, const QString& proveedor, const char* estado, const QString& cantidad)
  {
    TDocumentoComercial p = NuevoPedido();
    p.codigo = codigo;
    p.estado = estado;
    PonerProveedor(p, proveedor);
    p.p_iva = "0";
    TLineaDocumento linea;
    linea.codigo = "BOX-A4";
    linea.descripcion = "Box for A4";
    linea.cantidad = cantidad;
    if (*estado == 'G') linea.cantidad_servida = cantidad;
    linea.precio = "2";
    p.lineas.push_back(linea);
    ASSERT_EQ(GuardarPedido(p), TResultadoDocumento::HECHO);
  }
  static QStringList filas(const TVentanaLista& lista)
  {
    QStringList ids;
    for (int i = 0; i < lista.ListView->Filas(); ++i) ids << lista.ListView->Id(i);
    return ids;
  }
  TUsuario usuario;
};
}

TEST_F(ListaPedidos, ShowsSumsAndFilters)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  EXPECT_EQ(filas(lista), QStringList({"1", "2", "3"}));
  EXPECT_EQ(lista.ListView->Texto(0, "Suma Pedido"), "20,00");
  EXPECT_EQ(lista.ListView->Texto(0, "diferencia"), "-20,00");
  EXPECT_EQ(lista.ListView->Texto(0, "p_diferencia"), "-100");
  EXPECT_TRUE(lista.Texto("LabelTotales").contains("120,00"));
  lista.MostrarColumnas(true, true);
  EXPECT_EQ(lista.ListView->Texto(0, "Descripcion 1 1"), "Box for A4");
  EXPECT_EQ(lista.ListView->Texto(0, "Categoria"), "Paper");
  EXPECT_EQ(lista.ListView->Texto(0, "sin_cp"), "Riverside");
  lista.ListView->Ordenar("Estado", 1);
  EXPECT_EQ(filas(lista), QStringList({"2", "1", "3"}));
  lista.MostrarColumnas(false, false);
  lista.resize(1280, 690);
  lista.ListView->SeleccionarId("1");
  Fotografiar(lista, "pedidos");
  lista.PonerTexto("ComboBoxEstado", "Not paid");
  lista.PonerTexto("ComboBoxBuscar", "riverside");
  lista.Buscar("riverside");
  EXPECT_EQ(filas(lista), QStringList({"1"}));
}

TEST_F(ListaPedidos, ReceivedPaidAndDeleted)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  lista.ListView->SeleccionarId("1");
  EXPECT_FALSE(lista.Control("ButtonPagado")->isEnabled());
  usuario.Responder(true);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCompletado");
  EXPECT_EQ(numero("BOX-A4", "Stock"), 10);
  const auto estado = [&] { return lista.ListView->Texto(lista.ListView->Fila("1"), "Estado"); };
  EXPECT_EQ(estado(), St(617));
  EXPECT_FALSE(lista.Control("ButtonCompletado")->isEnabled());
  usuario.Responder(true);
  lista.ComoUsuario("ButtonPagado");
  EXPECT_EQ(estado(), St(618));

  lista.ListView->SeleccionarTodas();
  EXPECT_FALSE(lista.Control("ButtonBorrar")->isEnabled()) << "one at a time";

  // Its payments go with a received order when the user wants it.
  lista.ListView->SeleccionarId("2");
  usuario.Responder(true);
  usuario.Responder(false);
  lista.ComoUsuario("ButtonCompletado");
  EXPECT_EQ(numero("BOX-A4", "Stock"), 10);
  EXPECT_EQ(r_cardinal(rpa), 2);
  usuario.Responder(true);
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(filas(lista), QStringList({"1", "3"}));
}

TEST_F(ListaPedidos, WhatWasPaidStaysAndTheUserLearnsWhatIsMissing)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  lista.ListView->SeleccionarId("1");
  const auto completar = [&](const char* servida) {
    TDocumentoComercial p = LeerDocumento(TRegistro(rpe, "Código", "1"));
    const TDocumentoComercial leido = p;
    p.estado = "L", p.lineas[0].cantidad_servida = servida;
    ASSERT_EQ(GuardarPedido(p, &leido), TResultadoDocumento::HECHO);
    lista.RefrescarLista();
    usuario.Responder(true), usuario.Responder(false);
    lista.ComoUsuario("ButtonCompletado");
  };
  completar("6");
  EXPECT_NE(usuario.mensajes().last(), "") << "a question, and no more";
  TRegistro pago(rpa, "Código Pedido", "1");
  pago.poner("Importe Pagado", "5,00");
  TOperacion cambio({rpa});
  cambio.escribir(pago);
  cambio.confirmar();
  completar("9");
  EXPECT_EQ(usuario.mensajes().last().toStdString(),
            "5,00 has been paid, so the payments stay at 12,00 of 18,00. Correct them on their cards.");
  usuario.Responder(true), usuario.Responder(false);
  lista.ButtonBorrarClick();
  EXPECT_TRUE(usuario.mensajes().last().endsWith(" 5,00 of it has been paid."));
}

TEST_F(ListaPedidos, ASearchForAMonthFindsWhatIsDatedInIt)
{
  TOperacion cambio({rpe});
  TRegistro antiguo(rpe, "Código", "1");  // entered today
  antiguo.poner("Fecha Pedido", "01/01/2000");
  cambio.escribir(antiguo);
  cambio.confirmar();
  TFormPedidosLista lista;
  lista.MostrarModal();
  lista.Marcar("CheckBoxBusquedaRapida", false);
  for (const QString& mes : {QDate::currentDate().toString("MM/yyyy"), QString("01/2000")}) {
    lista.PonerTexto("ComboBoxBuscar", mes);
    lista.Buscar(mes);
    EXPECT_EQ(filas(lista).contains("1"), mes == "01/2000") << mes.toStdString();
  }
}

// Paper and delivery notes say "00001".
TEST_F(ListaPedidos, TheNumberOnThePaperFindsTheOrder)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  const auto buscar = [&](const char* numero) {
    lista.PonerTexto("ComboBoxBuscar", numero);
    lista.Buscar(numero);
    return filas(lista);
  };
  EXPECT_EQ(buscar("00001"), QStringList("1"));
  EXPECT_EQ(AnotarEntrada({"BOX-A4", false, 4, "00001", "2", {}}), "");
  EXPECT_EQ(ultimo_movimiento("Documento"), "1");
  EXPECT_EQ(numero("BOX-A4", "Stock Pedido"), 6);
  EXPECT_EQ(MotivoEntrada({"BOX-A4", false, 4, "00009", "2", {}}), St(10989) + "00009");
  poner("00001", "1", "L", "5");
  EXPECT_EQ(buscar("00001"), QStringList("00001"));
  EXPECT_EQ(buscar("0002"), QStringList("2"));
}

TEST_F(ListaPedidos, DeletingTellsOfGoodsThatCameAndAsksForEveryPayment)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  ASSERT_EQ(AnotarEntrada({"BOX-A4", false, 4, "1", "2", {}}), "");
  lista.ListView->SeleccionarId("1");
  usuario.Responder(false);
  lista.ButtonBorrarClick();
  EXPECT_TRUE(usuario.mensajes().last().contains("Goods for 8,00 have come in"));

  // Received, and set back by hand.
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  TDocumentoComercial p = LeerDocumento(TRegistro(rpe, "Código", "1"));
  const TDocumentoComercial leido = p;
  p.estado = "L";
  ASSERT_EQ(GuardarPedido(p, &leido), TResultadoDocumento::HECHO);
  lista.RefrescarLista();
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(filas(lista).size(), 3) << "the question about its payments was closed without an answer";
  usuario.Responder(true), usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(filas(lista), QStringList({"2", "3"}));
  EXPECT_EQ(r_cardinal(rpa), 0);
}

// A colleague was faster: nothing comes in twice, and the row tells what has become of the order.
TEST_F(ListaPedidos, AnotherWorkstationReceivesItFirst)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  lista.ListView->SeleccionarId("1");
  ASSERT_EQ(CompletarPedido("1", true), TResultadoDocumento::HECHO);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCompletado");
  EXPECT_FALSE(usuario.mensajes().isEmpty());
  EXPECT_EQ(numero("BOX-A4", "Stock"), 10);
  EXPECT_EQ(r_cardinal(rpa), 1);
  EXPECT_EQ(lista.ListView->Texto(lista.ListView->Fila("1"), "Estado"), St(617));
}

TEST_F(ListaPedidos, WhatSomebodyHasOpenStaysAsItIs)
{
  ASSERT_TRUE(ApuntarPorParte(rpe, "Código", "1"));
  TOtraSesion marta;
  marta.Abrir(rpe);
  EXPECT_EQ(CompletarPedido("1", true), TResultadoDocumento::EN_USO);
  EXPECT_EQ(AnotarEntrada({"BOX-A4", false, 1, "1", "2", {}}), St(11058));
  QStringList borrados;
  BorrarPedidos({"1", "2"}, false, borrados);
  EXPECT_EQ(borrados, QStringList("2"));
  EXPECT_EQ(numero("BOX-A4", "Stock"), 0);
  EXPECT_EQ(r_cardinal(rpa), 0);
}

TEST_F(ListaPedidos, AnOldRowDoesNothingToTheOrderThatHasItsNumberNow)
{
  TFormPedidosLista lista;
  lista.MostrarModal();
  for (const char* orden : {"ButtonCompletado", "ButtonPagado", "ButtonBorrar", "ButtonImprimir"}) {
    SCOPED_TRACE(orden);
    const char* estado = QString(orden) == "ButtonPagado" ? "P" : "L";
    QStringList borrados;
    BorrarPedidos({"2"}, false, borrados);
    poner("2", "2", estado, "20");
    lista.RefrescarLista();
    lista.ListView->SeleccionarId("2");
    const auto fila = [&] {
      const int i = lista.ListView->Seleccionada();
      return lista.ListView->Texto(i, "Nombre Proveedor") + lista.ListView->Texto(i, "Importe Total");
    };
    const QString antes = fila();
    BorrarPedidos({"2"}, false, borrados);
    poner("2", QString(orden) == "ButtonImprimir" ? "2" : "1", estado, "40");  // the same supplier, or another

    usuario.Responder(true);
    usuario.Responder(true);
    lista.ComoUsuario(orden);
    EXPECT_TRUE(usuario.mensajes().last().contains("not the one that the list showed"));
    EXPECT_EQ(TRegistro(rpe, "Código", "2").texto("Estado"), estado);
    EXPECT_TRUE(TRegistro::todos(rpa, "Código Pedido", "2").isEmpty());
    EXPECT_NE(fila(), antes);
  }
}
