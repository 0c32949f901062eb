/*
 * Checks how many pieces fit on a sheet and how many pages make a foldable grid, by calling
 * encajar and rejilla_paginas with plain numbers. Ordinary sizes have counts worked out by hand;
 * extreme ones must just give a sane sign.
 */
#include <gtest/gtest.h>

#include "estimation/geometria.h"

TEST(Geometria, PiecesOnASheet)
{
  // For 30x40 on 70x100, upright gives 2 x 2 = 4 and turned 1 x 3 = 3, but an upright row of 2
  // above a turned row of 3 uses 30 + 40 = 70 and gives 5. The last case needs tolerance, since
  // 0.3 / 0.1 falls just under 3 in floating point.
  struct {
    TMedida hoja, pieza;
    int derechas, giradas, mejor;
    char orientacion;
    int arreglo;
  } const casos[] = {{{70, 100}, {50, 70}, 1, 2, 2, 'N', 1},
                     {{70, 100}, {30, 40}, 4, 3, 5, 'M', 1},
                     {{100, 70}, {30, 40}, 3, 4, 5, 'M', 2},
                     {{64, 88}, {21, 29.7}, 6, 8, 8, 'N', 1},
                     {{0.3, 1}, {0.1, 1}, 3, 0, 3, 'S', 1}};
  for (const auto& c : casos) {
    SCOPED_TRACE(c.pieza.ancho);
    EXPECT_EQ(encajar(c.hoja.alto, c.hoja.ancho, c.pieza, 0, ENCAJE_DERECHO).piezas, c.derechas);
    EXPECT_EQ(encajar(c.hoja.alto, c.hoja.ancho, c.pieza, 0, ENCAJE_GIRADO).piezas, c.giradas);
    const TEncaje mejor = encajar(c.hoja.alto, c.hoja.ancho, c.pieza, 0, ENCAJE_LIBRE);
    EXPECT_EQ(mejor.piezas, c.mejor);
    EXPECT_EQ(mejor.orientacion, c.orientacion);
    if (mejor.orientacion != 'M') continue;
    EXPECT_EQ(mejor.arreglo, c.arreglo);
    EXPECT_EQ(mejor.cuenta1, 1);
    EXPECT_EQ(mejor.cuenta2, 1);
  }
}

TEST(Geometria, PagesThatCanBeFolded)
{
  // Turned pages would fit 3 x 3 = 9, yet the answer is the 2 x 4 = 8 that folds.
  EXPECT_EQ(rejilla_paginas(48.9, 69.4, {21, 14.8}, 0.4, PLEGADOS_USUALES).paginas, 8);
  EXPECT_EQ(rejilla_paginas(48.9, 69.4, {21, 14.8}, 0.4, bit_paginas(4)).paginas, 4);
  EXPECT_EQ(rejilla_paginas(21, 16, {21, 14.8}, 0, PLEGADOS_USUALES).paginas, 1);
  EXPECT_EQ(rejilla_paginas(20, 14, {21, 14.8}, 0, PLEGADOS_USUALES).paginas, 0);
}

// What nobody prints, but somebody may type: neither for ever nor below zero.
TEST(Geometria, HairsBreadths)
{
  const TMedida pelo{1e-7, 1e-7};
  const TEncaje encaje = encajar(70, 100, pelo, 0, ENCAJE_LIBRE);
  EXPECT_GT(encaje.piezas, 0);
  EXPECT_GT(rejilla_paginas(70, 100, pelo, 0, PLEGADOS_USUALES).paginas, 0);
  EXPECT_GT(encajar(1e12, 1e12, {1, 1}, 0, ENCAJE_LIBRE).piezas, 0);
  // Here -10 cancels the side of 10, leaving no step to divide by.
  EXPECT_EQ(encajar(70, 100, {10, 10}, -10, ENCAJE_LIBRE).piezas, 0);
  EXPECT_EQ(rejilla_paginas(70, 100, {10, 10}, -10, PLEGADOS_USUALES).paginas, 0);
}
