#include "purchasing/pasado.h"

#include "almacen.h"
#include "estimation/pru.h"

// Days ago, as movements name them.
static QString hace(int dias)
{
  return QDate::currentDate().addDays(-dias).toString("d/M/yyyy") + " 10:00";
}

TEST_F(Almacen, EveryDayIsWorthWhatItWasWorthThen)
{
  r_rewrite(rarm);
  r_close(rarm);
  cambiar(rar, "BOX-A4", {{"Stock", ""}, {"Coste Medio", "0.85"}});
  const auto mover = [](int dias, const char* articulo, const char* tipo, double cantidad, const char* coste) {
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, articulo, hace(dias), tipo, cantidad, {}, {}, coste, {}, {}, ok);
    ASSERT_TRUE(ok);
  };
  mover(4, "BOX-A4", "C", 10, "1");
  mover(2, "BOX-A4", "C", 10, "2");
  cambiar(rar, "BOX-A4", {{"Coste Medio", "3"}});
  mover(1, "BOX-A4", "M", 0, "");
  mover(3, "INK-SCR", "C", 5, "20");
  TOperacion borrado({rar});
  TRegistro tinta(rar, "Código", "INK-SCR");
  borrado.quitar(tinta);
  borrado.confirmar();

  const TPasado pasado;
  const auto valor = [&](const QString& articulo) {
    QList<double> dias;
    for (const auto& dia :
         pasado.Evolucion([&](const QString& c) { return misma_clave(c, articulo); }, 0, tiempo_sistema_n_minutos()))
      dias << dia.entonces[0];
    return dias;
  };
  EXPECT_EQ(valor("BOX-A4"), QList<double>({60, 60, 30, 10, 10, 0})) << "the empty store of before is worth nothing";
  EXPECT_EQ(valor("INK-SCR"), QList<double>({0, 0, 0, 0, 0, 0}));

  const TExistencias ahora = LeerExistencias(TRegistro(rar, "Código", "BOX-A4").valor);
  TExistencias entonces;
  for (const auto& [dias, stock] : {std::pair{0, 20.0}, {3, 10.0}, {9, 0.0}}) {
    EXPECT_TRUE(pasado.En("box-a4", texto_fecha_hora_a_n(hace(dias)), ahora, entonces));
    EXPECT_EQ(entonces.stock, stock) << dias;
  }
  EXPECT_FALSE(pasado.En("EYELET", 0, ahora, entonces));
}

// Whether an article is inventoried may have changed since.
TEST_F(Almacen, BeforeItsFirstMovementAnArticleHadNoLackOfStock)
{
  const auto mover = [](const char* articulo, double cantidad) {
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, articulo, hace(1), "C", cantidad, {}, {}, "1", {}, {}, ok);
    ASSERT_TRUE(ok);
  };
  r_rewrite(rarm);
  r_close(rarm);
  cambiar(rar, "BOX-A4", {{"Stock", ""}, {"Atributos", "V"}});
  cambiar(rar, "INK-SCR", {{"Stock", ""}, {"Atributos", ""}});
  cambiar(rar, "INK-PROC", {{"Stock", "30"}, {"Atributos", ""}});
  for (const char* codigo : {"BOX-A4", "INK-SCR", "INK-PROC"}) mover(codigo, 100);
  cambiar(rar, "BOX-A4", {{"Atributos", ""}});
  cambiar(rar, "INK-SCR", {{"Atributos", "V"}});
  const TPasado pasado;
  for (const auto& [codigo, antes] : {std::pair("BOX-A4", 0.0), {"INK-SCR", 0.0}, {"INK-PROC", 30.0}}) {
    TExistencias entonces;
    ASSERT_TRUE(pasado.En(codigo, texto_fecha_hora_a_n(hace(9)),
                          LeerExistencias(TRegistro(rar, "Código", codigo).valor), entonces));
    EXPECT_EQ(entonces.stock, antes) << codigo;
  }
}

TEST_F(Almacen, AGradeWithoutAReadableSheetCountsLikeNone)
{
  medidas_usa = medidas_pulgadas = true;
  const QString sin_grado = GramajeDesdePeso("Nowhere", "60");
  anadir(rgp, {{"Código", "90"}, {"Nombre", "Nowhere"}, {"Dim. Resma Base", "big"}});
  EXPECT_EQ(GramajeDesdePeso("Nowhere", "60"), sin_grado);
  EXPECT_NE(sin_grado, "60");
  medidas_usa = medidas_pulgadas = false;
}
