#include <QtTest>

#include "admin/admin.h"
#include "almacen.h"
#include "estimation/pru.h"
#include "purchasing/UnitArticulosLista.h"
#include "purchasing/UnitPapelesLista.h"
#include "support/ventanas.h"

namespace
{
class Papeles : public Almacen
{
protected:
  void SetUp() override
  {
    Almacen::SetUp();
    FormPrincipal->CargarListas();
    medidas_pulgadas = medidas_usa = false;
    porcentaje_beneficio_articulos = "40";
  }
  void TearDown() override
  {
    medidas_pulgadas = medidas_usa = false;
    Almacen::TearDown();
  }
  // Opens the article's card, lets the user work in it and presses OK.
  template <class F>
  void editar(TFicha& ficha, const QString& codigo, F acciones)
  {
    ASSERT_TRUE(ApuntarPorParte(rar, "Código", codigo));
    usuario.AlAbrir(ficha.objectName(), [acciones](TVentana& v) {
      acciones(v);
      v.ComoUsuario("ButtonAceptar");
    });
    ficha.EditarApuntado();
  }
  TUsuario usuario;
};
}

// What is opened and left alone must be stored as it was, whatever units it is shown in.
TEST_F(Papeles, UntouchedRecordsStayAsTheyWere)
{
  TFormPapeles papel;
  TFormArticulos otro;
  for (const bool pulgadas : {false, true}) {
    medidas_pulgadas = medidas_usa = pulgadas;
    for (const char* codigo : {"OFF80-64", "NCR-MID", "WEB70-56", "ENV-C5", "COPY80-A4", "INK-PROC"}) {
      SCOPED_TRACE(codigo);
      tvalor antes, despues;
      ApuntarPorParte(rar, "Código", codigo);
      r_leer_valor_apuntado(rar, antes);
      const int movimientos = r_cardinal(rarm);
      TFicha& ficha = codigo == QString("INK-PROC") ? static_cast<TFicha&>(otro) : papel;
      editar(ficha, codigo, [](TVentana&) {});
      EXPECT_TRUE(ficha.Aceptado) << usuario.mensajes().join("|").toStdString();
      ApuntarPorParte(rar, "Código", codigo);
      r_leer_valor_apuntado(rar, despues);
      for (int i = 1; i <= r_descriptor(rar)->numero_partes(); i++)
        if (const QString parte = r_descriptor(rar)->parte(i).nombre; !parte.startsWith("Registro")) {
          EXPECT_EQ(despues.texto(i), antes.texto(i)) << parte.toStdString();
        }
      EXPECT_EQ(r_cardinal(rarm), movimientos);
    }
  }
}

TEST_F(Papeles, ChangedCostIsPostedAndPurchasesOfOthersSurvive)
{
  TFormPapeles papel;
  const auto recibe_un_colega = [] {
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, 0, rpr, "OFF80-64", "5/3/2025 10:30", "C", 500, {}, {}, "2.05", {}, {}, ok);
    ASSERT_TRUE(ok);
  };
  editar(papel, "OFF80-64", [&](TVentana& v) {
    recibe_un_colega();
    v.ComoUsuario("ComboBoxStockMaximo", "5000");
  });
  EXPECT_TRUE(papel.Aceptado);
  EXPECT_EQ(numero("OFF80-64", "Stock Maximo"), 5000);
  EXPECT_EQ(numero("OFF80-64", "Stock"), 1000);
  EXPECT_DOUBLE_EQ(numero("OFF80-64", "Coste Medio"), 1.55);

  editar(papel, "OFF80-64", [](TVentana& v) { v.ComoUsuario("ComboBoxUltimoCoste", "2.5"); });
  EXPECT_EQ(numero("OFF80-64", "Ultimo Coste"), 2.5);
  editar(papel, "OFF80-64", [&](TVentana& v) {
    recibe_un_colega();
    v.ComoUsuario("ComboBoxUltimoCoste", "3");
  });
  EXPECT_FALSE(papel.Aceptado) << "the cost of the purchase stays until the user has seen it";
  EXPECT_EQ(numero("OFF80-64", "Ultimo Coste"), 2.05);
  editar(papel, "OFF80-64", [](TVentana& v) { v.ComoUsuario("ComboBoxUltimoCoste", "3"); });
  EXPECT_EQ(numero("OFF80-64", "Ultimo Coste"), 3);
  EXPECT_EQ(ultimo_movimiento("Tipo"), "M");
  EXPECT_EQ(textoan(ultimo_movimiento("Ultimo Coste")), 3);
}

TEST_F(Papeles, CostsPerReamAndPerSquareMetre)
{
  TFormPapeles papel;
  editar(papel, "COPY80-A4", [](TVentana& v) {
    EXPECT_TRUE(v.Visible("EditCosteResma"));
    EXPECT_FALSE(v.Visible("EditCosteM2"));
    v.ComoUsuario("EditCosteResma", "5000");
    EXPECT_EQ(v.Texto("ComboBoxUltimoCoste"), "10");
  });
  EXPECT_EQ(numero("COPY80-A4", "Coste Medio"), 10);
  editar(papel, "PHOTO200-152", [](TVentana& v) {
    v.ComoUsuario("ComboBoxDimensiones", "90");
    v.ComoUsuario("ComboBoxCosteMedio", "0.45");
    EXPECT_EQ(textoan(v.Texto("EditCosteM2")), 0.5);
  });
  // The same figure per pound is another cost.
  medidas_usa = true;
  TFormPapeles en_libras;
  editar(en_libras, "OFF80-70", [](TVentana& v) { v.ComoUsuario("ComboBoxUnidad", "Pound"); });
  EXPECT_NEAR(numero("OFF80-70", "Coste Medio"), 1.05 * 2.20462, 1e-4);
}

// Orders and launched jobs hold bare figures.
TEST_F(Papeles, AnotherUnitWaitsUntilNothingIsThereToBeCounted)
{
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "R"}});
  cambiar(rar, "OFF80-70", {{"OTs Reservas", "1201(50)"}});
  TFormPapeles papel;
  const auto cambiar_a = [&](const char* palabra) {
    editar(papel, "OFF80-70", [&](TVentana& v) { v.ComoUsuario("ComboBoxUnidad", palabra); });
    return papel.Aceptado;
  };
  EXPECT_FALSE(cambiar_a("Sheet"));
  EXPECT_TRUE(usuario.mensajes().last().startsWith("500 Kgs are in stock, 50 reserved and 0 on order."))
      << usuario.mensajes().last().toStdString();
  EXPECT_EQ(articulo("OFF80-70", "Unidad Medida"), "KG");
  cambiar(rar, "OFF80-70", {{"Stock", "0"}});
  EXPECT_FALSE(cambiar_a("Sheet"));
  cambiar(rot, "1201", {{"Estado", "C"}}, "Nº OT");
  // Goods come in while the card is open.
  editar(papel, "OFF80-70", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxUnidad", "Sheet");
    cambiar(rar, "OFF80-70", {{"Stock", "5"}});
  });
  EXPECT_FALSE(papel.Aceptado);
  cambiar(rar, "OFF80-70", {{"Stock", ""}});
  anadir(rpe, {{"Código", "1"}, {"Estado", "E"}, {"Codigo Articulo 1", "OFF80-70"}, {"Cantidad Pedida 1", "30"}});
  EXPECT_FALSE(cambiar_a("Sheet")) << "an order that is not sent yet";
  cambiar(rpe, "1", {{"Estado", "P"}});
  EXPECT_TRUE(cambiar_a("Sheet"));
  cambiar(rar, "OFF80-70", {{"Stock", "5"}});
  EXPECT_TRUE(cambiar_a("Unit")) << "they count alike";
  EXPECT_FALSE(cambiar_a("L/M"));
  // A delivery note says 100 pounds, which leave when it is printed.
  medidas_usa = true;
  cambiar(rar, "OFF80-70", {{"Unidad Medida", "LIBRA"}});
  anadir(ral, {{"Código", "1-00000007"}, {"Estado", "E"}, {"Tipo Linea 1", "A"}, {"Codigo 1", "OFF80-70"}});
  EXPECT_FALSE(cambiar_a("Kg"));
  EXPECT_TRUE(usuario.mensajes().last().contains("1-00000007")) << usuario.mensajes().last().toStdString();
  cambiar(ral, "1-00000007", {{"Estado", "L"}});
  EXPECT_TRUE(cambiar_a("Kg"));
}

// Five hundred feet on a reel, wherever the lot is typed, shown or reckoned with.
TEST_F(Papeles, ReelsAreCountedInFeetLikeTheirArticle)
{
  medidas_pulgadas = true;
  cambiar(rar, "WEB70-56", {{"Unidad Medida", "PIE"}, {"Stock", ""}, {"Lote", ""}});
  const auto lote = [this](const char* escrito, const char* mostrado) {
    TFormPapeles papel;
    editar(papel, "WEB70-56", [&](TVentana& v) {
      EXPECT_EQ(v.Texto("ComboBoxLote"), mostrado);
      EXPECT_GE(v.ElCombo("ComboBoxLote")->findText("500 feet / reel"), 0);
      if (*escrito) v.ComoUsuario("ComboBoxLote", escrito);
      v.Foco("ComboBoxLote");
      Fotografiar(v, "lote_pies");
    });
    EXPECT_TRUE(papel.Aceptado);
    return numero("WEB70-56", "Lote");
  };
  EXPECT_NEAR(lote("500", ""), 152.4, 1e-3);
  EXPECT_NEAR(lote("", "500"), 152.4, 1e-3);
  EXPECT_EQ(TextoLote(TRegistro(rar, "Código", "WEB70-56")), "Lot / Package of 500 Lin Ft");
  EXPECT_NEAR(textoan(UnidadesAInterfaz(realat_limpio(RedondearAPaquetes(TRegistro(rar, "Código", "WEB70-56").valor,
                                                                         textoan(CantidadADisco("500", "PIE")))),
                                        "PIE")),
              500, 0.01);
  EXPECT_NEAR(lote("1000 feet / reel", "500"), 304.8, 1e-3);
  TFormPapeles papel;
  editar(papel, "WEB70-56", [](TVentana& v) { v.ComoUsuario("ComboBoxLote", "1,000 feet / reel"); });
  EXPECT_FALSE(papel.Aceptado) << "one foot, or a thousand?";
}

TEST_F(Papeles, RefusesWhatCannotBeAPaper)
{
  struct {
    const char *control, *texto;
    int mensaje;
  } casos[] = {{"ComboBoxTipoSoporte", "", 10964}, {"ComboBoxDimensiones", "64", 10965},
               {"ComboBoxDimensiones", "", 10965}, {"ComboBoxCosteMedio", "0,00", 982},
               {"ComboBoxGramaje", "heavy", 982},  {"ComboBoxStockMinimo", "few", 1012}};
  TFormPapeles papel;
  for (const auto& c : casos) {
    SCOPED_TRACE(c.texto);
    editar(papel, "OFF80-64", [&](TVentana& v) { v.ComoUsuario(c.control, c.texto); });
    EXPECT_FALSE(papel.Aceptado);
    ASSERT_FALSE(usuario.mensajes().isEmpty());
    EXPECT_TRUE(usuario.mensajes().last().contains(St(c.mensaje))) << usuario.mensajes().last().toStdString();
  }
  editar(papel, "OFF80-64", [](TVentana& v) {
    v.ComoUsuario("ComboBoxStockMaximo", "5");
    v.ComoUsuario("ComboBoxStockMinimo", "10");
  });
  EXPECT_EQ(usuario.mensajes().last(), "10 > 5.");
  editar(papel, "OFF80-64", [](TVentana& v) { v.ComoUsuario("ComboBoxStockMinimo", "10"); });
  EXPECT_TRUE(papel.Aceptado);
  EXPECT_EQ(articulo("OFF80-64", "Stock Maximo"), "");
}

// By weight, the grade tells the grammage: a mistyped one would give another.
TEST_F(Papeles, InPoundsTheGradeIsChosen)
{
  anadir(rgp, {{"Código", "91"}, {"Nombre", "Bond"}, {"Dim. Resma Base", "17x22"}});
  anadir(rgp, {{"Código", "92"}, {"Nombre", "Cover"}, {"Dim. Resma Base", "20x26"}});
  FormPrincipal->CargarListaGradosPapel();
  medidas_usa = true;
  TFormPapeles papel;
  for (int vez = 0; vez < 2; ++vez)
    editar(papel, "OFF80-64", [](TVentana& v) {
      const TCombo* grado = v.ElCombo("ComboBoxTipoSoporte");
      EXPECT_FALSE(grado->isEditable());
      EXPECT_EQ(grado->currentText(), "Offset") << "its own, though there is no such grade";
      EXPECT_GE(grado->findText("Bond"), 0);
      v.ComoUsuario("RadioButtonUnidades", "S");
      EXPECT_TRUE(grado->isEditable());
      v.ComoUsuario("ComboBoxTipoSoporte", "Bnd");
      v.ComoUsuario("RadioButtonPliego", "S");
      EXPECT_EQ(v.Texto("ComboBoxTipoSoporte"), "");
      v.ComoUsuario("ComboBoxTipoSoporte", "Offset");
    });
  EXPECT_EQ(articulo("OFF80-64", "Tipo Soporte"), "Offset");
}

// "ty" stands in "City Bindery", but also in the next supplier.
TEST_F(Papeles, MakersNameTellsTheSupplierWhenLongEnough)
{
  const QString otro = LeerParte(rpr, "2", "Nombre");
  const QPair<QString, QString> casos[] = {
      {otro.mid(1, 2), ""}, {otro.mid(1, 5), ""}, {otro.mid(1, 6), "2"}, {otro.toUpper(), "2"}};
  TFormPapeles papel;
  for (const auto& caso : casos) {
    const auto& [nombre, codigo] = caso;
    SCOPED_TRACE(nombre.toStdString());
    editar(papel, "OFF80-64", [&](TVentana& v) { v.ComoUsuario("ComboBoxNombreProveedor", caso.first); });
    EXPECT_EQ(articulo("OFF80-64", "Proveedor"), nombre);
    EXPECT_EQ(articulo("OFF80-64", "Cód. Proveedor"), codigo);
  }
}

TEST_F(Papeles, NewPaperStartsFromWhatWasProposed)
{
  TFormPapelesLista lista;
  usuario.Escribir("GLOSS90");
  usuario.AlAbrir("FormPapeles", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxTipoSoporte"), "Gloss");
    EXPECT_EQ(v.Texto("ComboBoxCodigoProveedor"), "2");
    EXPECT_TRUE(v.Marcado("RadioButtonContinuo"));
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(lista.ficha_papel.CrearPropuesto({"GLOSS90", "Gloss", "90", "152", "Print Supplies", true}));
  EXPECT_EQ(articulo("GLOSS90", "Dim. Soporte"), "152");
  EXPECT_EQ(articulo("GLOSS90", "Gramaje"), "90");
  EXPECT_TRUE(articulo("GLOSS90", "Atributos").contains('C'));
  EXPECT_TRUE(FormPrincipal->ListaTiposBobina.contains("Gloss"));

  // A second size: the ID that is proposed is free.
  QString propuesto;
  const auto antes = std::exchange(dialogos.input, [&](auto&&, auto&&, auto&&, auto&&, auto&&, QString& valor, int) {
    propuesto = valor;
    return false;
  });
  EXPECT_FALSE(lista.ficha_papel.CrearPropuesto({"GLOSS90", "Gloss", "90", "130", "Print Supplies", true}));
  dialogos.input = antes;
  EXPECT_EQ(propuesto, "GLOSS90-2");

  usuario.Escribir("OTHER");  // given up on the card
  EXPECT_FALSE(lista.ficha_papel.CrearPropuesto({}));
  EXPECT_TRUE(articulo("OTHER", "Código").isNull());
}

TEST_F(Papeles, CopyStartsWithoutStock)
{
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "R"}});
  cambiar(rar, "OFF80-64", {{"OTs Reservas", "1201(50)"}});
  TFormPapelesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  lista.ListView->SeleccionarId("OFF80-64");
  usuario.Escribir("COPY");
  usuario.AlAbrir("FormPapeles", [](TVentana& v) { v.ComoUsuario("ButtonAceptar"); });
  lista.LabelCopiarClick();
  EXPECT_EQ(articulo("COPY", "Tipo Soporte"), "Offset");
  for (const char* parte : {"Stock", "Stock Reservado", "OTs Reservas"})
    EXPECT_EQ(articulo("COPY", parte), "") << parte;
  EXPECT_EQ(lista.ListView->IdSeleccionada(), "COPY");
}

TEST_F(Papeles, CarbonlessPaperKeepsColourAndPlaceInItsName)
{
  TFormPapeles papel;
  editar(papel, "OFF80-64", [](TVentana& v) {
    EXPECT_FALSE(v.Visible("ComboBoxColor"));
    const int alto = v.sizeHint().height();
    v.Marcar("CheckBoxCopiativo");
    v.ComoUsuario("CheckBoxCopiativo", "S");
    EXPECT_EQ(v.sizeHint().height(), alto) << "the boxes below move away from the mouse";
    v.ComoUsuario("ComboBoxTipoSoporte", "Offset White Bottom");  // as the list offers it
    EXPECT_EQ(v.Texto("ComboBoxTipoSoporte"), "Offset");
    v.ComoUsuario("ComboBoxColor", "Pink");
    v.ComoUsuario("ComboBoxTipoHojaCopiativo", "Top");
  });
  EXPECT_EQ(articulo("OFF80-64", "Tipo Soporte"), "Offset Pink Top");
  var_write("config.cfg", "COPIATIVOS_COLOR_6", "Violet");  // offered from the next opening on
  editar(papel, "OFF80-64", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxTipoSoporte"), "Offset");
    EXPECT_EQ(v.Texto("ComboBoxColor"), "Pink");
    EXPECT_GE(v.ElCombo("ComboBoxColor")->findText("Violet"), 0);
  });
  EXPECT_EQ(articulo("OFF80-64", "Tipo Soporte"), "Offset Pink Top");
}

TEST_F(Papeles, ListShowsBalanceNeedsAndTheSumOfValues)
{
  cambiar(rar, "OFF80-64", {{"Stock Minimo", "600"}});
  TFormPapelesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  TLista& l = *lista.ListView;
  EXPECT_EQ(l.Fila("INK-PROC"), -1);
  EXPECT_EQ(textoan(l.Texto(l.Fila("OFF80-64"), "Valor")), 525);
  const QString suma = lista.Texto("LabelTotales");
  lista.ComoUsuario("LabelMaximosMinimos");
  EXPECT_EQ(l.Id(0), "OFF80-64");
  EXPECT_EQ(l.Texto(0, "Necesidad"), "100");
  lista.ComoUsuario("CheckBoxIncluirOtrosArticulos", "S");
  usuario.AlAbrir("FormColumnasAdicionales", [](TVentana& v) {
    v.Marcar("CheckBoxColumnasDirectas");
    v.Marcar("CheckBoxColumnasIndirectas");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.ComoUsuario("LabelColumnasAdicionales");
  EXPECT_EQ(l.Texto(l.Fila("BOX-A4"), "Descripción"), "Box for A4");
  EXPECT_EQ(l.Texto(l.Fila("BOX-A4"), "Categoria"), "Materials");
  EXPECT_EQ(textoan(l.Texto(l.Fila("BOX-A4"), "Precio Venta")), 1.19);
  EXPECT_EQ(lista.Texto("LabelTotales"), suma);

  // The card changes its row and the sum.
  l.SeleccionarId("OFF80-64");
  usuario.AlAbrir("FormPapeles", [](TVentana& v) {
    v.ComoUsuario("ComboBoxCosteMedio", "2.05");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.EditarSeleccionado();
  EXPECT_EQ(textoan(l.Texto(l.Fila("OFF80-64"), "Valor")), 1025);
  EXPECT_NE(lista.Texto("LabelTotales"), suma);
}

TEST_F(Papeles, OtherArticlePricesFollowCostPercentageAndFixedPrice)
{
  TFormArticulos ficha;
  cambiar(rar, "BOX-A4", {{"Coste Medio", "2"}});
  editar(ficha, "BOX-A4", [](TVentana& v) {
    EXPECT_EQ(textoan(v.Texto("ComboBoxPrecioVenta")), 2.8);
    EXPECT_EQ(textoan(v.Texto("ComboBoxVenta")), 28.57);
    v.ComoUsuario("ComboBoxVenta", "4o");
    v.ComoUsuario("BitBtnCalculadora");
    EXPECT_EQ(v.Texto("ComboBoxPorcentajeBeneficio"), "<General>") << "not 0";
    v.ComoUsuario("ComboBoxVenta", "50");
    EXPECT_EQ(v.Texto("ComboBoxCoste"), "100");
    v.Foco("ComboBoxVenta");
    QTest::keyClick(v.focusWidget(), Qt::Key_Return);  // as the button beside it
  });
  EXPECT_EQ(articulo("BOX-A4", "% Beneficio"), "100");
  EXPECT_EQ(articulo("BOX-A4", "Precio Venta"), "");
  editar(ficha, "BOX-A4", [](TVentana& v) {
    v.Marcar("RadioButtonFijarPrecioVenta");
    v.ComoUsuario("RadioButtonFijarPrecioVenta", "S");
    v.ComoUsuario("ComboBoxPrecioVenta", "3");
    EXPECT_EQ(v.Texto("ComboBoxPorcentajeBeneficio"), "50");
  });
  EXPECT_EQ(articulo("BOX-A4", "% Beneficio"), "100");
  EXPECT_EQ(articulo("BOX-A4", "Precio Venta"), "3");
  EXPECT_TRUE(articulo("BOX-A4", "Atributos").contains('E'));
}

TEST_F(Papeles, EveryPageFitsASmallScreen)
{
  TFormPapeles papel;
  TFormArticulos otro;
  editar(papel, "NCR-MID", [](TVentana& v) { FotografiarPaginas(v, "PageControl"); });
  editar(otro, "INK-PROC", [](TVentana& v) { FotografiarPaginas(v, "PageControl"); });
}

TEST_F(Papeles, OtherArticlesListHasNoPapersAndKeepsWhatTemplatesUse)
{
  TFormArticulosLista lista;
  bool ok;
  lista.RellenarLista(ok);
  const int otros = lista.ListView->Filas();
  EXPECT_GE(lista.ListView->Fila("INK-PROC"), 0);
  EXPECT_EQ(lista.ListView->Fila("OFF80-64"), -1);
  cambiar(rti, "GENERAL", {{"Variable 4", "eyelet"}}, "Tipo");
  lista.ListView->SeleccionarId("EYELET");
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(usuario.mensajes().last(), St(10380));
  lista.ListView->SeleccionarId("BOX-A4");
  lista.ButtonBorrarClick();
  EXPECT_TRUE(articulo("BOX-A4", "Código").isNull());
  EXPECT_EQ(lista.ListView->Filas(), otros - 1);
}

TEST_F(Papeles, WhoeverDeletesAPaperLearnsWhatIsThere)
{
  cambiar(rar, "OFF80-70", {{"Stock Pedido", "400"}});
  cambiar(rar, "OFF80-64", {{"Stock", "-350"}});
  TFormPapelesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  for (const auto& [codigo, aviso] :
       {std::pair{"OFF80-70", "\n\n500 Kgs are in stock, 0 reserved and 400 on order."}, std::pair{"OFF80-64", ""}}) {
    lista.ListView->SeleccionarId(codigo);
    usuario.Responder(false);
    lista.ButtonBorrarClick();
    EXPECT_EQ(usuario.mensajes().last(), St(11029) + aviso);
  }
}

TEST_F(Papeles, ANewTabCountsWhatWasOrderedAndReservedBefore)
{
  anadir(rpe, {{"Código", "1"}, {"Estado", "L"}, {"Codigo Articulo 1", "PLATES"}, {"Cantidad Pedida 1", "40"}});
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "R"}, {"Variable 1", "PLATES"}, {"Cantidad 1", "3"}});
  TFormArticulosLista lista;
  bool ok;
  lista.RellenarLista(ok);
  usuario.Escribir("PLATES");
  usuario.AlAbrir("FormArticulos", [](TVentana& v) { v.ComoUsuario("ButtonAceptar"); });
  lista.LabelNuevoClick();
  EXPECT_EQ(articulo("PLATES", "Stock Pedido"), "40");
  EXPECT_EQ(articulo("PLATES", "OTs Reservas"), "1201(3)");
}
