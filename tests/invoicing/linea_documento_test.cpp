// The window of one line of a document.
#include <QTest>

#include "common/Txt.h"
#include "estimation/medidas.h"
#include "fixture_libros.h"
#include "invoicing/ventanas.h"
#include "support/otra_sesion.h"
#include "support/ventanas.h"

namespace
{
class LineaDocumento : public Libros
{
protected:
  void SetUp() override
  {
    Libros::SetUp();
    anadir(rar, {{"Código", "OFF80"},
                 {"Unidad Medida", "KG"},
                 {"Tipo Soporte", "Offset"},
                 {"Gramaje", "80"},
                 {"Dim. Soporte", "70x100"},
                 {"Lote", "500"},
                 {"Coste Medio", "1.2"},
                 {"Cód. Proveedor", "3"}});
    cambiar(rar, "Código", "BOX", {{"Atributos", "E"}, {"Precio Venta", "2.5"}, {"Descripción", "Postal box"}});
    documento.codigo_socio = "7";
    documento.socio = "Town Museum";
  }

  // What the user makes of a line; nothing: he did not get away with it.
  std::optional<TLineaDocumento> editar(const TLineaDocumento& l, const std::function<void(TVentana&)>& acciones)
  {
    usuario.AlAbrir("FormFacturasAlbaranesConcepto", [&](TVentana& v) {
      acciones(v);
      v.ComoUsuario("ButtonAceptar");
    });
    return EditarLineaDocumento(documento, l);
  }
  std::optional<TLineaDocumento> nueva(const std::function<void(TVentana&)>& acciones)
  {
    return editar(linea("L", "", "", "", ""), acciones);
  }

  TDocumentoComercial documento;
  TUsuario usuario;
};
}

TEST_F(LineaDocumento, WhatIsTypedForALineStays)
{
  struct {
    const char *cantidad, *precio, *importe, *da_precio, *da_importe;
  } const casos[] = {{"1000", "0.0125", "", "0,0125", "12,5"},
                     {"100000", "", "1234.56", "0,0123", "1234,56"},
                     {"3", "", "100", "33,3333", "100,00"},
                     {"-2", "20", "", "20", "-40"},
                     {"", "", "1.250,00", "", "1250,00"}};
  for (const auto& c : casos) {
    SCOPED_TRACE(std::string(c.cantidad) + '/' + c.precio + '/' + c.importe);
    const auto l = nueva([&](TVentana& v) {
      v.ComoUsuario("EditDescripcion", "Posters");
      v.ComoUsuario("EditCantidad", c.cantidad);
      if (*c.precio) v.ComoUsuario("EditPrecioUnitario", c.precio);
      if (*c.importe) v.ComoUsuario("EditImporte", c.importe);
    });
    ASSERT_TRUE(l);
    EXPECT_EQ(l->precio, c.da_precio);
    EXPECT_EQ(l->importe, c.da_importe);
  }
  // The price that is only what one label is rounded to becomes the price, once it is typed.
  const auto por_precio = nueva([&](TVentana& v) {
    v.ComoUsuario("EditDescripcion", "Labels");
    v.ComoUsuario("EditCantidad", "7");
    v.ComoUsuario("EditPrecioUnitario", "1.005");
  });
  ASSERT_TRUE(por_precio);
  EXPECT_EQ(por_precio->importe, "7,04") << "7.035";
  TLineaDocumento acordada = linea("L", "", "Labels", "100000", "1234,56");
  acordada.precio = "0,0123";
  const auto otro = editar(acordada, [&](TVentana& v) { v.ComoUsuario("EditPrecioUnitario", "0.0123"); });
  ASSERT_TRUE(otro);
  EXPECT_EQ(otro->importe, "1230");
  decimales_totales = 0;  // yen: three lines of 12.35 would be printed as 12 each, and 37 below
  const auto yenes = nueva([&](TVentana& v) {
    v.ComoUsuario("EditDescripcion", "Labels");
    v.ComoUsuario("EditCantidad", "1000");
    v.ComoUsuario("EditPrecioUnitario", "0.01235");
  });
  decimales_totales = 2;
  ASSERT_TRUE(yenes);
  EXPECT_EQ(yenes->importe, "12");
  EXPECT_FALSE(nueva([&](TVentana& v) {
    v.ComoUsuario("EditDescripcion", "Posters");
    v.ComoUsuario("EditImporte", "abc");
  }));
  EXPECT_EQ(usuario.mensajes().size(), 1);
}

// Its record has four parts of 100 characters, and breaks no word.
TEST_F(LineaDocumento, NoWordOfADescriptionIsLost)
{
  const QString palabras = QString("unbreakable" + QString(20, 'x') + ' ').repeated(12).trimmed();  // 383, 3 in a part
  const auto con = [](const QString& texto) {
    return [texto](TVentana& v) {
      v.ComoUsuario("EditDescripcion", texto);
      v.ComoUsuario("EditImporte", "10");
    };
  };
  const auto cabe = nueva(con(palabras));
  ASSERT_TRUE(cabe);
  EXPECT_EQ(DescripcionQueCabe(cabe->descripcion), palabras);
  EXPECT_FALSE(nueva(con(palabras + " and one")));
  EXPECT_EQ(usuario.mensajes().size(), 1);
}

TEST_F(LineaDocumento, ALineTakesItsWorkOrArticle)
{
  const auto trabajo = nueva([](TVentana& v) {
    v.ComoUsuario("EditOT", "901");
    Fotografiar(v, "line_work_order");
    v.show();
  });
  ASSERT_TRUE(trabajo);
  EXPECT_EQ(trabajo->tipo + trabajo->codigo + '/' + trabajo->cantidad + '/' + trabajo->importe, "O901/500/150,50")
      << "the whole set";

  const auto articulo = nueva([](TVentana& v) {
    v.ComoUsuario("ComboBoxArticulo", "BOX");
    v.ComoUsuario("EditCantidad", "4");
  });
  ASSERT_TRUE(articulo);
  EXPECT_EQ(articulo->tipo + articulo->codigo + '/' + articulo->descripcion + '/' + articulo->importe,
            "ABOX/Postal box/10");

  // A part of the work, and after a second thought all of it; 0.0123 is only what one label is rounded to.
  cambiar(rot, "Nº OT", "902", {{"TOTAL NETO", "1134.56"}, {"Cant. Acabado", "100000"}});
  cambiar(rot, "Nº OT", "901", {{"Cant. Acabado", "100000"}});
  const auto parte = nueva([](TVentana& v) {
    v.ComoUsuario("EditOT", "901");
    v.ComoUsuario("EditCantidad", "50000");
    EXPECT_EQ(v.Texto("EditImporte"), "617,28");
    v.ComoUsuario("EditCantidad", "100000");
  });
  ASSERT_TRUE(parte);
  EXPECT_EQ(parte->importe, "1234,56");
  TLineaDocumento tarjetas = linea("L", "", "Cards", "1250", "15,38");
  tarjetas.precio = "0,0123";
  const auto doble = editar(tarjetas, [](TVentana& v) { v.ComoUsuario("EditCantidad", "2500"); });
  ASSERT_TRUE(doble);
  EXPECT_EQ(doble->importe, "30,75") << "by its price";

  const auto papel = nueva([](TVentana& v) {
    v.ComoUsuario("ComboBoxArticulo", "OFF80");
    v.ComoUsuario("EditHojas", "1000");
    EXPECT_EQ(v.Texto("EditKgs") + '/' + v.Texto("EditResmas"), "56/2");
    v.ComoUsuario("ButtonCopiarKgs");
    EXPECT_EQ(v.Texto("EditCantidad"), "56");
    Fotografiar(v, "line_paper");
    v.show();
    v.ComoUsuario("EditHojas", "2000");
    QTest::keyClick(v.Control("EditHojas"), Qt::Key_Return);
  });
  ASSERT_TRUE(papel);
  EXPECT_EQ(papel->cantidad, "112") << "Enter takes what was typed there";

  // OK waits for nobody to leave the box first.
  const auto escrito = nueva([](TVentana& v) { QTest::keyClicks(v.Control("EditOT"), "901"); });
  ASSERT_TRUE(escrito);
  EXPECT_EQ(escrito->tipo + escrito->codigo + '/' + escrito->cantidad, "O901/100000");

  EXPECT_EQ(usuario.mensajes(), QStringList());
  // No such work, somebody else's work, no such article.
  cambiar(rot, "Nº OT", "902", {{"Codigo Cliente", "8"}});
  for (const auto& mal : {std::pair{"EditOT", "999"}, {"EditOT", "902"}, {"ComboBoxArticulo", "BOXES"}})
    EXPECT_FALSE(nueva([&](TVentana& v) {
      v.ComoUsuario(mal.first, mal.second);
      v.ComoUsuario("EditDescripcion", "Posters");
      v.ComoUsuario("EditImporte", "10");
    })) << mal.second;
  EXPECT_EQ(usuario.mensajes().size(), 3) << usuario.mensajes().join('|').toStdString();
}

// A price of 0 would be a gift.
TEST_F(LineaDocumento, AnArticleWhoseCostNobodyKnowsHasNoPriceYet)
{
  anadir(rar, {{"Código", "NEW"}, {"Descripción", "Folder"}});
  const auto sin_precio = [](TVentana& v) {
    v.ComoUsuario("ComboBoxArticulo", "NEW");
    v.ComoUsuario("EditCantidad", "500");
    EXPECT_EQ(v.Texto("EditPrecioUnitario") + v.Texto("EditImporte"), "");
  };
  EXPECT_FALSE(nueva(sin_precio));
  documento.clase = TClaseDocumento::PEDIDO;
  const auto pedida = nueva(sin_precio);
  ASSERT_TRUE(pedida) << "the supplier says it";
  EXPECT_EQ(pedida->cantidad + '/' + pedida->precio, "500/");

  TLineaDocumento guardada = *pedida;
  guardada.importe = "0,00";  // as it is read again
  const auto otra_cantidad = editar(guardada, [](TVentana& v) { v.ComoUsuario("EditCantidad", "800"); });
  ASSERT_TRUE(otra_cantidad);
  EXPECT_EQ(otra_cantidad->cantidad + '/' + otra_cantidad->precio, "800/");
}

TEST_F(LineaDocumento, AJobInProductionWaitsForTheColleagueWhoHasItOpen)
{
  orden("903", "80", {{"Estado", "R"}});
  TOtraSesion marta;
  const auto suya = [](TVentana& v) { v.ComoUsuario("EditOT", "903"); };
  TRegistro(rot, "Nº OT", "903").apuntar();
  marta.Abrir(rot);
  EXPECT_FALSE(nueva(suya));
  EXPECT_EQ(usuario.mensajes().size(), 1);
  TRegistro(rot, "Nº OT", "903").apuntar();
  marta.Cerrar(rot);
  EXPECT_TRUE(nueva(suya));
}

TEST_F(LineaDocumento, AnOrderCountsWhatHasCome)
{
  documento = {};
  documento.clase = TClaseDocumento::PEDIDO;
  documento.codigo_socio = "3";
  cambiar(rar, "Código", "OFF80", {{"Coste Medio", "0.12"}, {"Ultimo Coste", "1.2"}});  // most of it came for nothing
  const auto l = editar(linea("A", "", "", "", ""), [](TVentana& v) {
    EXPECT_FALSE(v.Control("EditCantidad")->isEnabled());
    v.ComoUsuario("ComboBoxArticulo", "OFF80");
    EXPECT_EQ(v.Texto("EditPrecioUnitario"), "1,2");
    v.ComoUsuario("EditCantidad", "56");
    v.ComoUsuario("EditCantidadServida", "60");
    Fotografiar(v, "line_order");
    v.show();
  });
  ASSERT_TRUE(l);
  EXPECT_EQ(l->codigo + '/' + l->cantidad + '/' + l->cantidad_servida + '/' + l->precio + '/' + l->importe,
            "OFF80/56/60/1,2/72");

  // What is counted in pounds is stored in kilograms, and shown as it was typed.
  cambiar(rar, "Código", "BOX", {{"Unidad Medida", "LIBRA"}, {"Ultimo Coste", CosteADisco("0.5", "LIBRA")}});
  const auto libras = editar(linea("A", "", "", "", ""), [](TVentana& v) {
    v.ComoUsuario("ComboBoxArticulo", "BOX");
    EXPECT_EQ(v.Texto("EditPrecioUnitario"), "0,5");
    v.ComoUsuario("EditCantidad", "100");
    v.ComoUsuario("EditPrecioUnitario", "0,5");
  });
  ASSERT_TRUE(libras);
  EXPECT_EQ(libras->cantidad + '/' + libras->importe, "45,35923704/50");
  const auto igual = editar(*libras, [](TVentana& v) {
    EXPECT_EQ(v.Texto("EditCantidad") + '/' + v.Texto("EditPrecioUnitario"), "100/0,5");
  });
  ASSERT_TRUE(igual);
  EXPECT_EQ(igual->cantidad + '/' + igual->precio, libras->cantidad + '/' + libras->precio);
  const auto sin_precio = editar(*libras, [](TVentana& v) { v.ComoUsuario("EditPrecioUnitario", ""); });
  ASSERT_TRUE(sin_precio);
  EXPECT_EQ(sin_precio->importe, "") << "the supplier will say it";
}

TEST_F(LineaDocumento, AWorkIsBilledOnceAndWhole)
{
  orden("903", "80", {{"Estado", "R"}, {"Fact.", "1-00000004"}});
  anadir(rfa, {{"Código", "1-00000004"}, {"Estado", "L"}});
  documento.lineas = {linea("O", "902", "Guide", "500", "150.50")};
  orden("904", "100");
  orden("905", "100", {{"Estado", "F"}});  // by hand
  const struct {
    const char *ot, *copias, *aviso;
  } casos[] = {{"901", "500", "The work order 901 is on this document already."},
               {"903", "1000", "The work order 903 has been billed already, on the invoice 1-00000004."},
               {"905", "1000", "The work order 905 has been billed already. Do you"},
               {"904", "400", "Its other 600 copies (60,00) will not be offered again"},
               {"904", "950", ""},
               {"904", "1000", ""}};
  for (const auto& c : casos) {
    const qsizetype dichos = usuario.mensajes().size();
    if (*c.aviso) usuario.Responder(false);
    const auto l = nueva([&](TVentana& v) {
      v.ComoUsuario("EditOT", c.ot);
      v.ComoUsuario("EditCantidad", c.copias);
    });
    EXPECT_EQ(bool(l), !*c.aviso) << c.ot;
    EXPECT_TRUE(usuario.mensajes().mid(dichos).join('|').contains(c.aviso)) << usuario.mensajes().last().toStdString();
    EXPECT_EQ(usuario.mensajes().size() - dichos, *c.aviso ? 1 : 0);
  }
}
