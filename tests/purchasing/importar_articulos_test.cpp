#include "almacen.h"
#include "documents/documento.h"
#include "estimation/pru.h"
#include "purchasing/operaciones_almacen.h"
#include "purchasing/pasado.h"
#include "tables/exchange/delimitados.h"

// A count that was made in a file comes back into a store that has worked on meanwhile.
namespace
{
class ArticulosDeArchivo : public Almacen
{
protected:
  void TearDown() override
  {
    separador_decimal = ",", separador_millares = ".";
    Almacen::TearDown();
  }
  void importar(const QStringList& lineas, int modo = IMPORTAR_NUEVOS_Y_EXISTENTES)
  {
    ASSERT_TRUE(ReemplazarArchivo("articulos.csv", TextoABytes(lineas.join("\r\n"))));
    detalle = {};
    desconocidos.clear();
    bool ok;
    ImportarArticulos("articulos.csv", modo, escritos, desconocidos, ok, detalle);
    ASSERT_TRUE(ok);
  }
  static QStringList exportados()
  {
    bool ok;
    r_exportar_a_texto_delimitado(rar, "exportados.csv", 0, ";", ok);
    EXPECT_TRUE(ok);
    return LeerLineas("exportados.csv", ok);
  }
  static double ayer(const QString& codigo)
  {
    TExistencias entonces;
    const TExistencias ahora = LeerExistencias(TRegistro(rar, "Código", codigo).valor);
    return TPasado().En(codigo, tiempo_sistema_n_minutos() - 24 * 60, ahora, entonces) ? entonces.stock : ahora.stock;
  }
  int escritos = 0;
  QStringList desconocidos;
  TDetalleImportacion detalle;
};
}

TEST_F(ArticulosDeArchivo, ACountFromAFileLeavesOrdersReservationsAndThePastAlone)
{
  QStringList archivo = exportados();
  const int antes = r_cardinal(rarm);
  importar(archivo);
  EXPECT_EQ(escritos, 0) << "a fresh export changes nothing";
  EXPECT_EQ(r_cardinal(rarm), antes);

  // Meanwhile paper is ordered, partly comes in, and a job is launched.
  anadir(rot, {{"Nº OT", "1201"}, {"Estado", "R"}});
  TDocumentoComercial pedido = NuevoPedido();
  pedido.codigo = "1";
  pedido.estado = "L";
  TLineaDocumento linea;
  linea.codigo = "OFF80-70", linea.cantidad = "400", linea.precio = "1,05";
  pedido.lineas.push_back(linea);
  ASSERT_EQ(GuardarPedido(pedido), TResultadoDocumento::HECHO);
  ASSERT_EQ(AnotarEntrada({"OFF80-70", false, 100, "1", "1,05", {}}), "");
  TRegistro papel(rar, "Código", "OFF80-70");
  ASSERT_TRUE(PonerReserva(papel.valor, "1201", 250));
  RecontarArticulo(papel.valor);
  TOperacion reserva({rar});
  reserva.escribir(papel);
  reserva.confirmar();

  const double cajas_ayer = ayer("BOX-A4");
  const int movimientos = r_cardinal(rarm);
  importar(archivo);
  EXPECT_EQ(numero("OFF80-70", "Stock Pedido"), 300);
  EXPECT_EQ(numero("OFF80-70", "Stock Reservado"), 250);
  EXPECT_EQ(articulo("OFF80-70", "OTs Reservas"), "1201(250)");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 500) << "as it was when the file was made";
  EXPECT_EQ(r_cardinal(rarm), movimientos + 1);
  EXPECT_EQ(ultimo_movimiento("Tipo") + ultimo_movimiento("Cantidad"), "R-100");
  EXPECT_TRUE(detalle.aviso.startsWith("Stocks changed: 1.")) << detalle.aviso.toStdString();

  importar({"Código;Stock", "BOX-A4;480"});
  EXPECT_EQ(numero("BOX-A4", "Stock"), 480);
  EXPECT_EQ(ayer("BOX-A4"), cajas_ayer);
  importar({"Código;Coste Medio", "BOX-A4;7,5"}, IMPORTAR_SOLO_EXISTENTES);
  EXPECT_EQ(ultimo_movimiento("Tipo") + ultimo_movimiento("Coste Medio"), "M7,5");
  EXPECT_EQ(numero("BOX-A4", "Stock"), 480);
  importar({"Código;Stock;Coste Medio", "BOX-A5;40;2"});
  EXPECT_EQ(numero("BOX-A5", "Stock"), 40);
  EXPECT_EQ(ayer("BOX-A5"), 0) << "there was none";
}

TEST_F(ArticulosDeArchivo, AFigureIsReadAsTheStoreReadsItOrNamed)
{
  separador_decimal = ".", separador_millares = ",";
  cambiar(rar, "BOX-A4", {{"Stock", "4.125"}});
  const struct {
    const char *articulo, *escrito;
    double stock;
    bool admitido;
  } casos[] = {{"BOX-A4", "4.800", 4.125, false}, {"BOX-A4", "4.1250", 4.125, true}, {"BOX-A4", "4125", 4.125, false},
               {"BOX-A4", "few", 4.125, false},   {"BOX-A4", "", 4.125, true},       {"BOX-A4", "4,800", 4800, true},
               {"OFF80-70", "1,250", 500, false}, {"OFF80-70", "1.250", 1.25, true}, {"NEW", "4.800", 0, false},
               {"NEW2", "4,800", 4800, true}};
  for (const auto& c : casos) {
    SCOPED_TRACE(c.escrito);
    importar({"Stock;Código", QString(c.escrito) + ';' + c.articulo});
    EXPECT_EQ(numero(c.articulo, "Stock"), c.stock);
    EXPECT_EQ(detalle.aviso.contains(QString(c.articulo) + " (" + c.escrito + ')') ||
                  desconocidos.contains(QString(c.articulo) + ", Stock: " + c.escrito),
              !c.admitido)
        << detalle.aviso.toStdString();
  }
}

TEST_F(ArticulosDeArchivo, AListOfPapersIsReadAsItsWriterMeansIt)
{
  for (const bool sin_movimientos : {false, true}) {
    SCOPED_TRACE(sin_movimientos);
    if (sin_movimientos) {
      r_rewrite(rarm);
      r_close(rarm);
    }
    const QString n = sin_movimientos ? "2" : "";
    importar({"Código;Dim. Soporte;Unidad Medida;Stock Minimo;Stock;Lote;Coste Medio",
              "KGS" + n + ";70x100;Kgs;1.000;1,5;500 sheets / pack",
              "SHEET" + n + ";70x100;sheets;10.000;12.500;1 000 sheets", "MM" + n + ";700x1000;Sheet;;;",
              "PACK" + n + ";;Bundle;;40;;1,25", "HEAP" + n + ";;Kg;;1.250;;"});
    EXPECT_EQ(articulo("KGS" + n, "Lote") + articulo("SHEET" + n, "Lote"), "5001000");
    EXPECT_EQ(articulo("KGS" + n, "Unidad Medida") + articulo("SHEET" + n, "Unidad Medida"), "KGHOJA");
    EXPECT_EQ(numero("KGS" + n, "Stock Minimo") + numero("SHEET" + n, "Stock Minimo"), 11000);
    EXPECT_EQ(numero("KGS" + n, "Stock"), 1.5);
    EXPECT_EQ(numero("SHEET" + n, "Stock"), 12500);
    EXPECT_EQ(articulo("MM" + n, "Dim. Soporte"), "") << "seven by ten metres";
    EXPECT_EQ(articulo("PACK" + n, "Coste Medio"), "") << "1,25 a bundle is no price of a piece";
    EXPECT_EQ(numero("PACK" + n, "Stock"), 0);
    EXPECT_TRUE(detalle.aviso.contains("MM" + n + " (700x1000), PACK" + n + " (Bundle), HEAP" + n + " (1.250)"))
        << detalle.aviso.toStdString();
  }
}

TEST_F(ArticulosDeArchivo, AnArticleOnTwoShelvesIsNotCountedByOneOfThem)
{
  importar({"Código;Stock", "OFF80-70;1200", "OFF80-70;500"});
  EXPECT_EQ(numero("OFF80-70", "Stock"), 500);
  EXPECT_TRUE(detalle.aviso.contains("OFF80-70")) << "one shelf has what the card says";
  importar({"Código;Stock;Coste Medio", "OFF80-70;1200;", "BOX-A4;480;", "OFF80-70;300;"});
  EXPECT_EQ(numero("OFF80-70", "Stock"), 500);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), 1.05) << "an empty cell takes nothing away";
  EXPECT_EQ(numero("BOX-A4", "Stock"), 480);
  EXPECT_TRUE(detalle.aviso.contains("OFF80-70")) << detalle.aviso.toStdString();
  r_rewrite(rarm);
  r_close(rarm);
  importar({"Código;Stock;Coste Medio", "FIRST;1200;1,35", "FIRST;300;"});
  EXPECT_EQ(numero("FIRST", "Coste Medio"), 1.35);
  EXPECT_TRUE(detalle.aviso.contains("FIRST")) << "a new company's list: " << detalle.aviso.toStdString();
}

TEST_F(ArticulosDeArchivo, AnotherUnitComesInOnlyWhileNothingIsThere)
{
  const double coste = numero("OFF80-70", "Coste Medio");
  const QStringList archivo{"Código;Stock;Coste Medio;Unidad Medida", "OFF80-70;4000;0,09;HOJA"};
  importar(archivo);
  EXPECT_EQ(articulo("OFF80-70", "Unidad Medida"), "KG");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 500);
  EXPECT_EQ(numero("OFF80-70", "Coste Medio"), coste);
  EXPECT_TRUE(detalle.aviso.contains("OFF80-70"));
  ASSERT_EQ(AnotarRecuento("OFF80-70", -500, {}), "");
  importar(archivo);
  EXPECT_EQ(articulo("OFF80-70", "Unidad Medida"), "HOJA");
  EXPECT_EQ(numero("OFF80-70", "Stock"), 4000);
}

TEST_F(ArticulosDeArchivo, ACompanyWithoutMovementsTakesItsStockWhole)
{
  const QStringList archivo = exportados();
  for (const trelacion r : {rar, rarm}) {
    r_rewrite(r);
    r_close(r);
  }
  importar(archivo);
  EXPECT_EQ(r_cardinal(rarm), 0);
  EXPECT_EQ(exportados(), archivo);
  importar({"Código;Stock;Stock Pedido", "BOX-A4;12;7"});
  EXPECT_EQ(numero("BOX-A4", "Stock Pedido"), 7);
  EXPECT_EQ(r_cardinal(rarm), 0);
}
