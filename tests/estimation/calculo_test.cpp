#include <gtest/gtest.h>

#include "casos.h"

using namespace casos;

namespace
{
struct TLineaEsperada {
  double unidades, preparacion, produccion, importe;
};
struct TEsperado {
  const char* nombre;
  TEntrada entrada;
  int impreso_de;
  double netos;
  int aumento, pasadas;
  double planchas, cantidad_papel;
  TLineaEsperada prensa;
  double papel, importe_planchas, tinta;
  std::vector<TLineaEsperada> operaciones;
  double total, total_neto, comision = 0;
};

void comprobar(const TLineaEsperada& esperada, const TResultadoLinea& l)
{
  EXPECT_DOUBLE_EQ(l.unidades, esperada.unidades);
  EXPECT_NEAR(l.preparacion, esperada.preparacion, 1e-9);
  EXPECT_NEAR(l.produccion, esperada.produccion, 1e-9);
  EXPECT_DOUBLE_EQ(l.importe, esperada.importe);
}

std::vector<TEsperado> trabajos()
{
  std::vector<TEsperado> t;
  t.push_back({"leaflet",
               folleto(),
               4,
               1250,
               88,
               2676,
               8,
               63.22,
               {2676, 1.05, 0.62, 112.60},
               60.06,
               72,
               64.22,
               {{1250, 0.08, 0.25, 9.90}, {5000, 0.33, 1.25, 55.30}},
               374.08,
               523.71});
  t.push_back({"work and turn",
               trabajo('G', 4000, {21, 29.7}, 2, 2, OFFSET2, {32, 44}, papel({64, 88}, 90, TUnidad::Hoja, 0.045), 10,
                       40, {&CORTE}),
               2,
               2000,
               70,
               4140,
               2,
               518,
               {8280, 22, 0.004, 55.12},
               23.31,
               10,
               5.33,
               {{2000, 0.08, 0.4, 14.40}},
               108.16,
               151.42});
  t.push_back({"cover",
               cubierta(),
               2,
               1000,
               80,
               2160,
               4,
               25.52,
               {2160, 0.65, 0.53, 81.40},
               24.24,
               36,
               34.56,
               {{2000, 15, 0.03, 75}},
               251.20,
               339.12});
  t.push_back({"inside",
               tripa(),
               8,
               4000,
               220,
               8440,
               16,
               199.40,
               {8440, 1.85, 1.65, 243},
               189.43,
               144,
               202.56,
               {{4000, 0.33, 1, 46.55}},
               825.54,
               1114.48});
  t.push_back(
      {"digital",
       trabajo('G', 300, {14.8, 21}, 4, 0, DIGI, {32, 45}, papel({32, 45}, 150, TUnidad::Hoja, 0.05), 10, 50, {&CORTE}),
       4,
       75,
       2,
       77,
       0,
       77,
       {75, 3, 0.12, 12},
       3.85,
       0,
       0,
       {{75, 0.08, 0.1, 5.40}},
       21.25,
       31.88});
  TPapel bobina = papel({0, 137}, 150, TUnidad::Metro, 2.4);
  bobina.bobina = true;
  t.push_back({"posters",
               trabajo('L', 20, {70, 100}, 4, 0, PLOTTER, {70, 100}, bobina, 10, 60, {}),
               1,
               20,
               0,
               20,
               0,
               14,
               {14, 2, 9, 128},
               33.60,
               0,
               0,
               {},
               161.60,
               258.56});
  TEntrada copiativo = trabajo('T', 40, {21, 14.8}, 1, 0, OFFSET2, {30.5, 43}, papel({43, 61}, 56, TUnidad::Hoja, 0.03),
                               10, 40, {&ENCOLADO});
  copiativo.hojas = 50;
  t.push_back({"carbonless, sheet 1",
               copiativo,
               2,
               1000,
               50,
               1050,
               1,
               525,
               {1050, 10, 0.004, 25},
               15.75,
               5,
               0.80,
               {{40, 5, 0.25, 15}},
               61.55,
               86.17});
  copiativo.planchas_compartidas = true;
  copiativo.papel = papel({43, 61}, 57, TUnidad::Hoja, 0.028);
  copiativo.lineas[0] = {};
  t.push_back({"carbonless, sheet 2",
               copiativo,
               2,
               1000,
               50,
               1050,
               0,
               525,
               {1050, 4, 0.004, 19},
               14.70,
               0,
               0.80,
               {},
               34.50,
               48.30});
  TEntrada laminado = folleto();
  laminado.lineas[2].tarjeta = &PLASTIFICADO;
  laminado.lineas[2].se_hace = true;
  laminado.comision = 5;
  t.push_back({"outside operation",
               laminado,
               4,
               1250,
               88,
               2676,
               8,
               63.22,
               {2676, 1.05, 0.62, 112.60},
               60.06,
               72,
               64.22,
               {{1250, 0.08, 0.25, 9.90}, {5000, 0.33, 1.25, 55.30}, {5000, 0, 0.04, 200}},
               574.08,
               753.71,
               37.69});
  TEntrada libro = trabajo('P', 1000, {29.7, 21}, 1, 1, OFFSET1, {64, 88}, papel({64, 88}, 80, TUnidad::Hoja, 0.05), 10,
                           40, {&PLEGADO});
  libro.hojas = 22;
  t.push_back({"book",
               libro,
               8,
               2750,
               175,
               5850,
               6,
               2925,
               {5850, 1.1, 1.17, 113.50},
               146.25,
               72,
               15.06,
               {{4000, 0.33, 1, 46.55}},
               393.36,
               550.70});
  // The leaflet with 2,500 units typed for folding where 5,000 had been proposed, now for 10,000 copies.
  TEntrada doble = folleto();
  doble.copias = 10000;
  doble.lineas[1].unidades = {true, 2500, 5000};
  t.push_back({"twice the copies",
               doble,
               4,
               2500,
               125,
               5250,
               8,
               124.08,
               {5250, 1.05, 0.93, 137.40},
               117.88,
               72,
               126,
               {{2500, 0.08, 0.5, 17.40}, {5000, 0.33, 1.25, 55.30}},
               525.98,
               736.37});
  return t;
}
}

TEST(Calculo, TypicalJobs)
{
  for (const TEsperado& t : trabajos()) {
    SCOPED_TRACE(t.nombre);
    const TResultado r = calcular(t.entrada);
    ASSERT_EQ(r.fallo, TFallo::Ninguno);
    EXPECT_EQ(r.impreso_de, t.impreso_de);
    EXPECT_EQ(r.pliegos_netos, t.netos);
    EXPECT_EQ(r.aumento, t.aumento);
    EXPECT_EQ(r.datos.pasadas, t.pasadas);
    EXPECT_EQ(r.planchas, t.planchas);
    EXPECT_DOUBLE_EQ(r.cantidad_papel, t.cantidad_papel);
    comprobar(t.prensa, r.prensa);
    EXPECT_DOUBLE_EQ(r.importe_papel, t.papel);
    EXPECT_DOUBLE_EQ(r.importe_planchas, t.importe_planchas);
    EXPECT_DOUBLE_EQ(r.importe_tinta, t.tinta);
    for (size_t i = 0; i < t.operaciones.size(); ++i) {
      SCOPED_TRACE(i);
      comprobar(t.operaciones[i], r.lineas[i]);
    }
    EXPECT_DOUBLE_EQ(r.total, t.total);
    EXPECT_DOUBLE_EQ(r.total_neto, t.total_neto);
    EXPECT_DOUBLE_EQ(r.comision, t.comision);
  }
}

TEST(Calculo, TheLeafletLineByLine)
{
  const TResultado r = calcular(folleto());
  EXPECT_EQ(r.datos.cortes, 2);
  EXPECT_EQ(r.datos.orientacion_precorte, QStringLiteral("N"));
  EXPECT_DOUBLE_EQ(r.material, 196.28);
  EXPECT_DOUBLE_EQ(r.interno, 177.80);
  EXPECT_DOUBLE_EQ(r.fijo, 148.95);
  EXPECT_DOUBLE_EQ(r.variable, 225.13);
}

TEST(Calculo, ATypedTotalGivesTheMargin)
{
  TEntrada e = folleto();
  e.lineas[2].tarjeta = &PLASTIFICADO;
  e.lineas[2].se_hace = true;
  const TResultado antes = calcular(e);
  EXPECT_DOUBLE_EQ(antes.margen_externo, 30);
  EXPECT_DOUBLE_EQ(antes.margen_interno, 149.63);
  e.precio = TModoPrecio::Escrito;
  e.total_neto = 800;
  const TResultado r = calcular(e);
  EXPECT_DOUBLE_EQ(r.total_neto, 800);
  EXPECT_NEAR(r.margen, 52.3738238, 1e-7);
  EXPECT_DOUBLE_EQ(r.margen_interno, 195.92);
  EXPECT_DOUBLE_EQ(r.margen_externo, 30);

  // A set: the margin is worked back over all, the last component takes the rest of the cents.
  TEntrada a = cubierta();
  a.margen = 39.3093969;
  EXPECT_DOUBLE_EQ(calcular(a).total_neto, 349.95);
  TEntrada b = tripa();
  b.margen = a.margen;
  b.precio = TModoPrecio::Forzado;
  b.total_neto = 1150.05;
  EXPECT_DOUBLE_EQ(calcular(b).total_neto, 1150.05);
  EXPECT_DOUBLE_EQ(calcular(b).margen, a.margen);
}

// Nothing but external work with a margin of its own, given away: the margin was infinite, and profits no number.
TEST(Calculo, APriceOfNothingHasAMargin)
{
  TEntrada e;
  e.tipo = 'C';
  e.copias = 1;
  e.decimales = 2;
  e.lineas[0].tarjeta = &PLASTIFICADO;
  e.lineas[0].se_hace = true;
  e.lineas[0].unidades = {true, 1000, 0};
  ASSERT_GT(calcular(e).total, 0);
  e.precio = TModoPrecio::Escrito;
  const TResultado r = calcular(e);
  EXPECT_EQ(r.total_neto, 0);
  EXPECT_TRUE(std::isfinite(r.margen));
  EXPECT_TRUE(std::isfinite(r.margen_externo));
}

TEST(Calculo, SheetsOfABook)
{
  TEntrada e =
      trabajo('P', 1000, {29.7, 21}, 1, 1, OFFSET1, {64, 88}, papel({64, 88}, 80, TUnidad::Hoja, 0.05), 10, 40, {});
  e.hojas = 22;
  const tdatos_planas p = calcular(e).datos.planas;
  EXPECT_EQ(p.completos[0].numero, 2);
  EXPECT_EQ(p.completos[0].tintas, QStringLiteral("1+1"));
  EXPECT_EQ(p.tr_medios[1], 1);
  EXPECT_EQ(p.tr_duplicados[1], 1);
  EXPECT_EQ(p.total_pliegos, 4);
  EXPECT_EQ(p.total.planchas, 6);
  EXPECT_EQ(p.total.pliegos_trabajo, 2750);

  // 36 pages: the 4 that are left over stand on one sheet, which is printed with them several times.
  e.hojas = 18;
  e.maquina = &DIGI;
  EXPECT_EQ(calcular(e).datos.planas.repeticiones, 4);

  // The user's own distribution stands.
  e.maquina = &OFFSET1;
  e.planas.automatico = false;
  e.planas.completos[0] = {3, QStringLiteral("1+0")};
  e.planas.planchas_adicionales = 2;
  const TResultado r = calcular(e);
  EXPECT_EQ(r.pliegos_netos, 3000);
  EXPECT_EQ(r.planchas, 5);
}

TEST(Calculo, PassesThroughThePress)
{
  struct {
    int antes, despues;
    std::array<int, 5> pasadas;  // 4+4, 4+0, 4+1, 2+2, 5+1
  } const maquinas[] = {
      {4, 0, {2, 1, 2, 2, 3}}, {2, 2, {2, 1, 2, 1, 2}}, {4, 4, {1, 1, 1, 1, 2}}, {2, 0, {4, 2, 3, 2, 4}}};
  const TTintas tintas[] = {{4, 4}, {4, 0}, {4, 1}, {2, 2}, {5, 1}};
  for (const auto& m : maquinas) {
    TTarjeta t = OFFSET4;
    t.cuerpos = m.antes;
    t.cuerpos_vuelta = m.despues;
    for (size_t i = 0; i < 5; ++i)
      EXPECT_EQ(pasadas_pliego(t, tintas[i].cara, tintas[i].dorso), m.pasadas[i])
          << m.antes << "+" << m.despues << " " << i;
  }
}

TEST(Calculo, ScalesOfCosts)
{
  TTarjeta t = por_unidad("U", 0, 0);
  escala(t, {{100, 5}, {1000, 3}, {0, 3}});
  EXPECT_DOUBLE_EQ(valor_segun_tabla(550, t), 3);
  t.letras.set('N');
  EXPECT_DOUBLE_EQ(valor_segun_tabla(50, t), 5);
  EXPECT_DOUBLE_EQ(valor_segun_tabla(550, t), 4);
  EXPECT_DOUBLE_EQ(valor_segun_tabla(5000, t), 3);
}

// Two posters, ten of each: twenty are laminated, not forty.
TEST(Calculo, CopiesOfSeveralOriginalsCountOnce)
{
  const TTarjeta laminado = por_unidad("U7", 1, 0);
  TEntrada e = trabajo('L', 20, {70, 100}, 4, 0, PLOTTER, {70, 100}, papel({70, 100}, 150, TUnidad::Hoja, 1), 10, 60,
                       {&laminado});
  e.originales = 2;
  EXPECT_DOUBLE_EQ(calcular(e).lineas[0].unidades, 14);
}

TEST(Calculo, WhatCannotBePriced)
{
  TEntrada e = folleto();
  e.acabado = {60, 80};
  EXPECT_EQ(calcular(e).fallo, TFallo::NoCabeAcabado);
  e = folleto();
  e.papel.medida = {45, 64};
  EXPECT_EQ(calcular(e).fallo, TFallo::NoCabePliego);

  TTarjeta parada = OFFSET4;
  parada.escala = {};
  e = folleto();
  e.maquina = &parada;
  EXPECT_EQ(calcular(e).prensa.aviso, TAviso::SinVelocidad);

  e = folleto();
  e.copias = 0;
  EXPECT_EQ(calcular(e).total, 0);
  e = folleto();
  e.margen_papel = -100;  // the customer's paper
  EXPECT_EQ(calcular(e).importe_papel, 0);
}
