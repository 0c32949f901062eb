/*
 * Checks which paper and press sheet are proposed for a job, then puts the proposal back into the
 * job and costs it. The proposal names its paper by position in the list it was given.
 */
#include <gtest/gtest.h>

#include "casos.h"
#include "estimation/propuesta.h"

using namespace casos;

TEST(Propuesta, OffsetOrDigitalByTheRun)
{
  const std::vector<TPapel> papeles = {papel({70, 100}, 135, TUnidad::Kg, 0.95),
                                       papel({64, 88}, 135, TUnidad::Kg, 0.95),
                                       papel({32, 45}, 135, TUnidad::Hoja, 0.05)};
  struct {
    // Digital is cheaper at 500 and 1000 copies and offset at 2000, so the changeover lies between
    // the last two.
    double copias, digital, offset;
  } const casos[] = {{500, 58.66, 96.70}, {1000, 92.10, 110.02}, {2000, 181.13, 139.66}};
  for (const auto& c : casos) {
    for (const TTarjeta* maquina : {&DIGI, &OFFSET4}) {
      SCOPED_TRACE(c.copias);
      TEntrada e = trabajo('G', c.copias, {21, 29.7}, 4, 4, *maquina, {}, {}, 30, 40, {});
      const TPropuesta p = proponer_papel_y_pliego(e, papeles);
      // Must stop here if nothing was proposed, because p.papel is used as an index below.
      ASSERT_TRUE(p.hay);
      EXPECT_EQ(p.papel, 1);
      // Both sheets are cut from 64x88: 44x64 is half of it and 32x44 a quarter.
      EXPECT_TRUE(misma_medida(p.impresion, maquina == &DIGI ? TMedida{32, 44} : TMedida{44, 64}));
      e.impresion = p.impresion;
      e.papel = papeles[size_t(p.papel)];
      EXPECT_DOUBLE_EQ(calcular(e).total, maquina == &DIGI ? c.digital : c.offset);
    }
  }
}

TEST(Propuesta, APosterTakesTheRollThatHoldsItWhole)
{
  TPapel estrecha = papel({0, 60}, 150, TUnidad::Metro, 0.5), ancha = papel({0, 137}, 150, TUnidad::Metro, 2.4);
  estrecha.bobina = ancha.bobina = true;
  const TEntrada e = trabajo('L', 20, {70, 100}, 4, 0, PLOTTER, {}, {}, 10, 60, {});
  // A 70x100 poster can't lie whole across 60 either way round, so the 137 roll wins though it
  // costs more.
  EXPECT_EQ(proponer_papel_y_pliego(e, {estrecha, ancha}).papel, 1);
  const TPropuesta tiras = proponer_papel_y_pliego(e, {estrecha});
  EXPECT_TRUE(tiras.hay);
  EXPECT_EQ(tiras.papel, 0);
}
