// The sketches show the same number of pieces as the costing counts.
#include "estimation/casos.h"
#include "printing/printing.h"
#include <gtest/gtest.h>

namespace
{
tdatos_impresion datos(double papel_alto, double papel_ancho, double pliego_alto, double pliego_ancho)
{
  tdatos_impresion d;
  d.papel_alto = papel_alto;
  d.papel_ancho = papel_ancho;
  d.pliego_alto = pliego_alto;
  d.pliego_ancho = pliego_ancho;
  return d;
}
}

TEST(Croquis, PressSheetHoldsThePiecesThatWereCosted)
{
  for (const TMedida& acabado : {TMedida{29.7, 21}, {21, 29.7}, {8.5, 5.5}, {10, 21}, {14.8, 10.5}, {50, 35}})
    for (const TMedida& pliego : {TMedida{50, 70}, {70, 50}, {35, 50}, {64, 45}}) {
      tdatos_impresion d = datos(70, 100, pliego.alto, pliego.ancho);
      d.margenes = {1, 0.5, 0.5, 0.5, 0.4, 0};
      const TEncaje encaje = encajar(pliego.alto - 1.5 + 0.4, pliego.ancho - 1 + 0.4, acabado, 0.4, ENCAJE_LIBRE);
      d.pieza_alto = d.acabado_alto = acabado.alto;
      d.pieza_ancho = d.acabado_ancho = acabado.ancho;
      d.orientacion_pliego = QChar(encaje.orientacion);
      d.imposicion[0] = encaje.arreglo;
      d.imposicion[1] = encaje.cuenta1;
      d.imposicion[2] = encaje.cuenta2;
      const TCroquis c = CroquisPliego(d);
      EXPECT_EQ(c.piezas.size(), encaje.piezas) << acabado.alto << " on " << pliego.alto << " x " << pliego.ancho;
      EXPECT_GE(c.hoja.width(), c.hoja.height());
      EXPECT_TRUE(c.plegados.isEmpty());
      for (const QRectF& p : c.piezas)
        EXPECT_TRUE(QRectF(QPointF(), c.hoja).adjusted(-1e-6, -1e-6, 1e-6, 1e-6).contains(p));
    }
}

TEST(Croquis, PaperTurnsWithItsPressSheets)
{
  tdatos_impresion d = datos(90, 65, 64, 45);
  EXPECT_EQ(CroquisPrecorte(d).piezas.size(), 1);
  d.orientacion_precorte = "N";
  EXPECT_EQ(CroquisPrecorte(d).piezas.size(), 2);
  EXPECT_EQ(CroquisPrecorte(d).hoja, QSizeF(90, 65));
  d.orientacion_precorte = "M";  // with one band only it is no mixture
  d.precorte[1] = 0;
  d.precorte[2] = 2;
  EXPECT_FALSE(CroquisPrecorte(d).mixto);
  EXPECT_TRUE(CroquisPrecorte(datos(64, 45, 45, 64)).sin_cortes);
  EXPECT_TRUE(CroquisPrecorte(datos(0, 65, 64, 45)).hoja.isEmpty());
}

TEST(Croquis, PagesAreFolded)
{
  tdatos_impresion d = datos(70, 100, 45, 64);
  d.pieza_alto = 42;
  d.pieza_ancho = 59.4;
  d.acabado_alto = 29.7;
  d.acabado_ancho = 21;
  EXPECT_EQ(CroquisPliego(d).plegados.size(), 2);  // one fold each way
}

// A mistyped size once filled the memory with pieces.
TEST(Croquis, SizesThatNobodyMeansShowTheBareSheet)
{
  tdatos_impresion d = datos(70, 100, 45, 64);
  d.pieza_alto = d.pieza_ancho = 0.001;
  EXPECT_TRUE(CroquisPliego(d).piezas.isEmpty());
  d.pieza_alto = d.pieza_ancho = 40;
  d.acabado_alto = d.acabado_ancho = 1e-12;
  EXPECT_TRUE(CroquisPliego(d).plegados.isEmpty());
}
