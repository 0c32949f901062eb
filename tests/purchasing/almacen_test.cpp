#include "admin/admin.h"
#include "almacen.h"
#include "purchasing/UnitArticulosLista.h"
#include "purchasing/UnitPapelesLista.h"
#include "purchasing/operaciones_almacen.h"
#include "support/ventanas.h"

// The windows of the store, as their user works with them.
namespace
{
class VentanasAlmacen : public Almacen
{
protected:
  void SetUp() override
  {
    Almacen::SetUp();
    FormPrincipal->CargarListas();
    medidas_pulgadas = medidas_usa = false;
    cambiar(rar, "OFF80-70", {{"Lote", "500"}});
  }
  void TearDown() override
  {
    medidas_pulgadas = medidas_usa = false;
    Almacen::TearDown();
  }
  static void pedir(const char* estado = "L")
  {
    TDocumentoComercial p = NuevoPedido();
    p.codigo = "PO 12";
    p.estado = estado;
    p.codigo_socio = "1";
    TLineaDocumento linea;
    linea.codigo = "OFF80-70";
    linea.cantidad = "112";
    linea.precio = "1.20";
    p.lineas.push_back(linea);
    ASSERT_EQ(GuardarPedido(p), TResultadoDocumento::HECHO);
  }
  // The list with that article selected.
  static void mostrar(TVentanaLista& lista, const QString& codigo)
  {
    bool ok;
    lista.RellenarLista(ok);
    ASSERT_TRUE(ok);
    lista.ListView->SeleccionarId(codigo);
  }
  TUsuario usuario;
};
}

TEST_F(VentanasAlmacen, GoodsComeInAgainstTheirOrder)
{
  pedir();
  TFormPapelesLista lista;
  mostrar(lista, "OFF80-70");
  usuario.AlAbrir("FormPapelesEntradaStock", [this](TVentana& v) {
    v.ComoUsuario("EditCantidad", "56");
    EXPECT_EQ(v.Texto("EditResmas"), "2");
    EXPECT_EQ(v.Texto("EditHojas"), "1000");
    v.ComoUsuario("EditCosteUnitario", "1.20");
    Fotografiar(v, "entrada");
    v.ComoUsuario("EditDocumento", "PO 13");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(usuario.mensajes().last(), St(10989) + "PO 13");
    v.ComoUsuario("EditDocumento", "po 12");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonEntrada");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 556);
  EXPECT_EQ(articulo("OFF80-70", "Stock Pedido"), "56");
  EXPECT_EQ(ultimo_movimiento("Documento"), "PO 12");
  const int fila = lista.ListView->Fila("OFF80-70");
  EXPECT_EQ(lista.ListView->Texto(fila, "Stock"), "556");
  EXPECT_EQ(lista.ListView->Texto(fila, "Balance"), "612");

  // More than was ordered is asked about; an order that is no longer listed takes nothing.
  usuario.Responder(false);
  usuario.AlAbrir("FormPapelesEntradaStock", [](TVentana& v) {
    v.ComoUsuario("EditCantidad", "57");
    v.ComoUsuario("EditDocumento", "PO 12");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonEntrada");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 556);
  // A colleague's delivery came between the question and the entry.
  EXPECT_NE(AnotarEntrada({"OFF80-70", false, 112, "PO 12", "1.20", {}}), "");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 556);
  ASSERT_EQ(CompletarPedido("PO 12", true), TResultadoDocumento::HECHO);
  EXPECT_TRUE(AnotarEntrada({"OFF80-70", false, 1, "PO 12", "1", {}}).contains(St(617)));
}

TEST_F(VentanasAlmacen, OwnProductionNamesItsWorkOrder)
{
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "C"}});
  TFormArticulosLista lista;
  mostrar(lista, "BOX-A4");
  usuario.AlAbrir("FormPapelesEntradaStock", [](TVentana& v) {
    v.ComoUsuario("EditCantidad", "4.000");  // boxes are counted
    v.ComoUsuario("EditCosteUnitario", "0.9");
    v.ComoUsuario("EditDocumento", "1201");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonProduccion");
  EXPECT_EQ(numero("BOX-A4", "Stock"), 4000);
  EXPECT_EQ(ultimo_movimiento("Tipo"), "F");
  EXPECT_EQ(MotivoEntrada({"BOX-A4", true, 1, "9999", {}, {}}), St(10040) + "[9999]");
}

TEST_F(VentanasAlmacen, ACountPostsTheDifference)
{
  TFormPapelesLista lista;
  mostrar(lista, "OFF80-70");
  const auto contar = [&](const QString& contado) {
    usuario.AlAbrir("FormPapelesRegularizarStock", [contado](TVentana& v) {
      Fotografiar(v, "recuento");
      v.ComoUsuario("EditStock", contado);
      v.ComoUsuario("ButtonAceptar");
    });
    lista.ComoUsuario("ButtonRegularizar");
  };
  contar("488");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 488);
  EXPECT_EQ(ultimo_movimiento("Cantidad"), "-12");
  const int movimientos = r_cardinal(rarm);
  contar("488,0");
  contar("few");
  contar("");
  EXPECT_EQ(r_cardinal(rarm), movimientos);
  EXPECT_EQ(AnotarRecuento("GONE", 5, {}), St(10120) + ": GONE.");  // deleted while it was counted
}

TEST_F(VentanasAlmacen, SeveralPapersBecomeDearer)
{
  TFormPapelesLista lista;
  mostrar(lista, "OFF80-70");
  lista.ListView->Seleccionar(lista.ListView->Fila("OFF80-64"), true);
  usuario.Responder(true);
  usuario.AlAbrir("FormPapelesModificarCoste", [](TVentana& v) {
    Fotografiar(v, "costes");
    v.ComoUsuario("ComboBoxPorcentaje", "5");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonModificarCoste");
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 1.1025);
  EXPECT_EQ(numero("OFF80-64", "Coste Medio"), 1.1025);
  EXPECT_EQ(numero("OFF80-64", "Ultimo Coste"), 1.05);
  EXPECT_EQ(ultimo_movimiento("Tipo"), "M");
  QStringList en_uso;
  EXPECT_EQ(CambiarCostes({"OFF80-70"}, {"-10", 2, {}}, en_uso), "");
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 0.99);
}

// A paper in pounds: the same figure in every window, kilograms in the records.
TEST_F(VentanasAlmacen, PoundsAreTypedAndShown)
{
  medidas_pulgadas = medidas_usa = true;
  cambiar(rar, "OFF80-70", {{"Unidad Medida", "LIBRA"}, {"Stock", ""}, {"Coste Medio", ""}, {"Ultimo Coste", ""}});
  TFormPapelesLista lista;
  mostrar(lista, "OFF80-70");
  usuario.AlAbrir("FormPapelesEntradaStock", [](TVentana& v) {
    v.ComoUsuario("EditCantidad", "100");
    v.ComoUsuario("EditCosteUnitario", "0.5");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonEntrada");
  EXPECT_NEAR(numero("OFF80-70", "Stock"), 45.3592, 1e-3);
  EXPECT_NEAR(numero("OFF80-70", "Coste Medio"), 1.10231, 1e-4);
  const auto celda = [&](const char* columna) {
    return textoan(lista.ListView->Texto(lista.ListView->Fila("OFF80-70"), columna));
  };
  EXPECT_EQ(celda("Stock"), 100);
  EXPECT_NEAR(celda("Coste Medio"), 0.5, 1e-6);
  EXPECT_EQ(celda("Valor"), 50);
  const QString guardado = articulo("OFF80-70", "Stock");
  usuario.AlAbrir("FormPapelesRegularizarStock", [](TVentana& v) {
    EXPECT_EQ(v.Texto("EditStock"), "100");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonRegularizar");
  EXPECT_EQ(articulo("OFF80-70", "Stock"), guardado);
  usuario.AlAbrir("FormPapeles", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxStock"), "100");
    v.ComoUsuario("ComboBoxStockMinimo", "200");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.EditarSeleccionado();
  EXPECT_NEAR(numero("OFF80-70", "Stock Minimo"), 90.7185, 1e-3);

  lista.ComoUsuario("LabelMaximosMinimos");
  EXPECT_EQ(lista.ListView->Texto(lista.ListView->Fila("OFF80-70"), "Necesidad"), "100");
  lista.show();
  lista.resize(1280, 690);
  QCoreApplication::processEvents();
  Fotografiar(lista, "papeles_libras");
  lista.resize(1280, 560);  // with a scroll bar beside the rows
  QCoreApplication::processEvents();
  EXPECT_LE(lista.ListView->header()->length(), lista.ListView->viewport()->width()) << "article and need at once";
  usuario.AlAbrir("FormGradosPapelLista", [](TVentana& v) { Fotografiar(v, "grados"); });
  lista.ComoUsuario("LabelGradosPapel");
}

TEST_F(VentanasAlmacen, LookingBack)
{
  TFormPapelesLista lista;
  mostrar(lista, "OFF80-70");
  EXPECT_EQ(AnotarEntrada({"OFF80-70", false, 100, {}, "2", "Roll"}), "");
  mostrar(lista, "OFF80-70");
  usuario.AlAbrir("FormArticulosCompararFechaConfigurar", [](TVentana& v) {
    Fotografiar(v, "comparar");
    v.PonerTexto("DateTimePickerFecha", QDate::currentDate().addDays(-1).toString("dd/MM/yyyy"));
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("LabelCompararInventario");
  const int fila = lista.ListView->Fila("OFF80-70");
  EXPECT_EQ(textoan(lista.ListView->Texto(fila, "stock_fecha")), 500);
  EXPECT_EQ(textoan(lista.ListView->Texto(fila, "stock_diferencia")), 100);

  // Given up, the window changes nothing; what moves now leaves the past as it was.
  usuario.AlAbrir("FormArticulosCompararFechaConfigurar", [](TVentana& v) { v.ComoUsuario("CheckBoxStock"); });
  lista.ComoUsuario("LabelCompararInventario");
  lista.ListView->SeleccionarId("OFF80-64");
  usuario.AlAbrir("FormPapelesEntradaStock", [](TVentana& v) {
    v.ComoUsuario("EditCantidad", "56");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("ButtonEntrada");
  EXPECT_EQ(textoan(lista.ListView->Texto(lista.ListView->Fila("OFF80-64"), "stock_fecha")), 500);
  cambiar(rar, "BOX-A4", {{"Atributos", "V"}, {"Stock", ""}});
  EXPECT_EQ(AnotarEntrada({"BOX-A4", false, 10, {}, "2", {}}), "");
  TExistencias antes;
  EXPECT_TRUE(TPasado().En("BOX-A4", 0, LeerExistencias(TRegistro(rar, "Código", "BOX-A4").valor), antes));
  EXPECT_EQ(antes.stock, 0) << "never kept in the store";
  lista.show();
  lista.resize(1280, 690);
  Fotografiar(lista, "papeles");

  lista.ListView->SeleccionarId("OFF80-70");
  usuario.AlAbrir("FormArticulosMovimientosConfigurar", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("RadioButtonSeleccionados"));
    Fotografiar(v, "elegir_movimientos");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormArticulosMovimientos", [](TVentana& v) {
    TLista& l = *static_cast<TVentanaLista&>(v).ListView;
    ASSERT_GE(l.Filas(), 1);
    EXPECT_EQ(l.Texto(0, "Stock"), "600") << "the newest first";
    Fotografiar(v, "movimientos");
  });
  lista.ComoUsuario("LabelExtraerMovimientos");
  usuario.AlAbrir("FormArticulosEvolucionStockConfigurar", [](TVentana& v) {
    Fotografiar(v, "elegir_evolucion");
    v.Marcar("RadioButtonSeleccionados");
    v.PonerTexto("ComboBoxPeriodos", "Current year");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormArticulosEvolucionStock", [](TVentana& v) {
    TLista& l = *static_cast<TVentanaLista&>(v).ListView;
    ASSERT_GE(l.Filas(), 1);
    EXPECT_EQ(textoan(l.Texto(0, "medio")), 725);
    if (l.Filas() > 1) EXPECT_EQ(textoan(l.Texto(1, "medio")), 525);
    EXPECT_EQ(l.Filas(), QDate::currentDate().dayOfYear());
    Fotografiar(v, "evolucion");
  });
  lista.ComoUsuario("LabelEvolucionInventario");
}
