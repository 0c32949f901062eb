#include "admin/admin.h"
#include "almacen.h"
#include "purchasing/UnitPapelesLista.h"
#include "purchasing/UnitPedidos.h"
#include "support/ventanas.h"

namespace
{
class FichaPedido : public Almacen
{
protected:
  void SetUp() override
  {
    Almacen::SetUp();
    FormPrincipal->CargarListas();
    medidas_pulgadas = medidas_usa = false;
    cambiar(rar, "OFF80-70", {{"Lote", "500"}, {"Stock Minimo", "600"}});
    cambiar(rpr, "1", {{"NC", "1111"}, {"% IVA", "21"}});
    cambiar(rpr, "2", {{"NC", "2222"}});
  }
  template <class F>
  void editar(const QString& codigo, F acciones)
  {
    ASSERT_TRUE(ApuntarPorParte(rpe, "Código", codigo));
    usuario.AlAbrir("FormPedidos", [acciones](TVentana& v) {
      acciones(v);
      v.ComoUsuario("ButtonAceptar");
    });
    ficha.EditarApuntado();
  }
  static QString pedido(const QString& parte, const QString& codigo = "1") { return LeerParte(rpe, codigo, parte); }
  TUsuario usuario;
  TFormPedidos ficha;
};
}

TEST_F(FichaPedido, WhatRunsShortBecomesAnOrder)
{
  TFormPapelesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  lista.ListView->SeleccionarId("OFF80-70");
  usuario.Escribir("1");
  usuario.AlAbrir("FormFacturasAlbaranesConcepto", [](TVentana& v) {
    v.ComoUsuario("EditPrecioUnitario", "1.20");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormPedidos", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxNombreProveedor"), "Riverside Paper");
    auto* lineas = v.Control<TLista>("ListViewLineas");
    ASSERT_EQ(lineas->Filas(), 1);
    EXPECT_EQ(lineas->Texto(0, "cantidad"), "112");
    lineas->Seleccionar(0);
    v.ComoUsuario("ButtonEditarConcepto");
    v.ComoUsuario("EditGastos", "1.250");
    EXPECT_EQ(v.Texto("EditGastos"), "1250,00");
    v.ComoUsuario("EditGastos", "12.50");
    EXPECT_EQ(textoan(v.Texto("EditImporteTotal")), 177.75);
    FotografiarPaginas(v, "PageControl");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonPedido");
  EXPECT_EQ(pedido("Estado"), "E");
  EXPECT_EQ(pedido("Codigo Articulo 1"), "OFF80-70");
  EXPECT_EQ(textoan(pedido("Importe Total")), 177.75);
  EXPECT_EQ(pedido("Cód. Forma Pago"), "2");
  EXPECT_EQ(pedido("Numero Cuenta"), "1111");
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "");

  // The state box books what it says, and only that.
  editar("1", [](TVentana& v) { v.ComoUsuario("ComboBoxEstado", "Listed"); });
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "112");
  editar("1", [](TVentana& v) { v.ComoUsuario("ComboBoxEstado", "Completed"); });
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 500);
  EXPECT_EQ(r_cardinal(rpa), 0);
}

TEST_F(FichaPedido, TypedTermsStayAndTheAccountFollowsTheSupplier)
{
  TDocumentoComercial p = NuevoPedido();
  p.codigo = "1";
  PonerProveedor(p, "1");
  ASSERT_EQ(GuardarPedido(p), TResultadoDocumento::HECHO);
  editar("1", [](TVentana& v) {
    v.ComoUsuario("ComboBoxVencimiento", "45");
    v.ComoUsuario("ComboBoxDiasPago", "5  20");
  });
  editar("1", [](TVentana& v) { v.ComoUsuario("EditReferencia", "DN 12"); });
  EXPECT_EQ(pedido("Vencimiento"), "45");
  EXPECT_EQ(pedido("Dias pago"), "5 20") << "two blanks would end the list";
  EXPECT_EQ(pedido("Referencia"), "DN 12");
  usuario_actual = "ANA";
  editar("1", [](TVentana& v) {
    v.ComoUsuario("ComboBoxNombreProveedor", "Print S");
    EXPECT_EQ(v.Texto("ComboBoxNombreProveedor"), "Print Supplies") << "its beginning was enough";
    EXPECT_EQ(v.Texto("ComboBoxCodigoProveedor"), "2");
  });
  usuario_actual.clear();
  EXPECT_EQ(pedido("Registro modificado por"), "ANA");
  EXPECT_EQ(pedido("Codigo Proveedor"), "2");
  EXPECT_EQ(pedido("Numero Cuenta"), "2222");
  cambiar(rpr, "1", {{"Cód. Forma Pago", ""}});
  editar("1", [](TVentana& v) { v.ComoUsuario("ComboBoxCodigoProveedor", "1"); });
  EXPECT_EQ(pedido("Codigo Proveedor"), "1");
  EXPECT_EQ(pedido("Cód. Forma Pago") + pedido("Vencimiento"), "") << "agreed with the other one";
  cambiar(rpr, "2", {{"Cód. Forma Pago", ""}});
  editar("1", [](TVentana& v) {
    v.ComoUsuario("ComboBoxVencimiento", "60");
    v.ComoUsuario("ComboBoxCodigoProveedor", "2");
  });
  EXPECT_EQ(pedido("Codigo Proveedor") + '/' + pedido("Vencimiento"), "2/60") << "typed, of no method";

  editar("1", [](TVentana& v) { v.ComoUsuario("EditGastos", "a few"); });
  EXPECT_FALSE(ficha.Aceptado);
}

TEST_F(FichaPedido, ACopyStartsAnewAndACancelledOneLeavesNothing)
{
  TDocumentoComercial p = NuevoPedido();
  p.codigo = "7";
  p.estado = "G";
  PonerProveedor(p, "1");
  TLineaDocumento linea;
  linea.codigo = "BOX-A4";
  linea.cantidad = linea.cantidad_servida = "5";
  linea.precio = "1";
  p.lineas.push_back(linea);
  p.anticipo = "2";
  ASSERT_EQ(GuardarPedido(p), TResultadoDocumento::HECHO);
  editar("7", [](TVentana& v) { EXPECT_FALSE(v.Control("ButtonAceptar")->isEnabled()); });
  EXPECT_FALSE(ficha.Aceptado);

  ApuntarPorParte(rpe, "Código", "7");
  usuario.Escribir("8");
  ficha.CrearNuevo(true);
  EXPECT_EQ(r_cardinal(rpe), 1);
  ApuntarPorParte(rpe, "Código", "7");
  usuario.Escribir("8");
  usuario.AlAbrir("FormPedidos", [](TVentana& v) { v.ComoUsuario("ButtonAceptar"); });
  ficha.CrearNuevo(true);
  EXPECT_EQ(pedido("Estado", "8"), "E");
  EXPECT_EQ(pedido("Cantidad Pedida 1", "8"), "5");
  EXPECT_EQ(pedido("Cantidad Servida 1", "8"), "");
  EXPECT_EQ(pedido("Anticipo", "8"), "") << "paid for the other one";

  usuario.AlAbrir("FormFacturasAlbaranesConcepto", [](TVentana& v) {
    Fotografiar(v, "linea_pedido");
    v.ComoUsuario("EditDescripcion", "Boxes, as agreed");
    v.ComoUsuario("ButtonAceptar");
  });
  editar("8", [&](TVentana& v) {
    v.Control<TLista>("ListViewLineas")->Seleccionar(0);
    v.ComoUsuario("ButtonEditarConcepto");
    usuario.Responder(true);
    v.reject();  // Escape asks, also when only a line has changed
    EXPECT_TRUE(v.isVisible());
  });
}
