#include "admin/admin.h"
#include "reports/reports.h"
#include "support/tablas.h"

namespace
{
class Riesgo : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"cl", "rec", "ot", "cf"});
    riesgo_permitir = 'S';
    usuario_administrador = false;
    recibo("1", "E", "600", "100");
    recibo("1", "C", "5000", "5000");
    recibo("1", "A", "7000", "");  // cancelled
    recibo("2", "E", "9000", "");
    orden("1", "A", "300");
    orden("1", "L", "100");
    orden("1", "F", "4000");
  }
  void TearDown() override
  {
    riesgo_permitir = 'A';
    r_vaciar_tabla_relaciones();
  }

  static void anadir(trelacion r, std::initializer_list<std::pair<const char*, const char*>> partes)
  {
    tvalor v;
    for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << parte;
    bool ok;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static void recibo(const char* cliente, const char* estado, const char* importe, const char* cobrado)
  {
    anadir(rrec, {{"Código Cliente", cliente}, {"Estado", estado}, {"Importe", importe}, {"Importe Cobrado", cobrado}});
  }
  static void orden(const char* cliente, const char* estado, const char* neto)
  {
    anadir(rot, {{"Código Cliente", cliente}, {"Estado", estado}, {"TOTAL NETO", neto}});
  }
  static void limite(const QString& maximo)
  {
    bool ok;
    r_apuntar_por_valor_parte_igual(rcl, "Código", "1", ok);
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(rcl, v));
    r_evp_por_nombre(v, rcl, "Riesgo Maximo", maximo);
    r_reemplazar_valor_apuntado(rcl, v, ok);
  }
  static QStringList mensajes() { return std::exchange(dialogos_sin_ventanas.mensajes, {}); }
};
}

TEST_F(Riesgo, CountsWhatIsOwedAndNotYetBilled)
{
  EXPECT_EQ(RiesgoCliente("1"), 900);
  EXPECT_EQ(RiesgoCliente("2"), 9000);
  EXPECT_EQ(RiesgoCliente("3"), 0);
}

TEST_F(Riesgo, TheReportIsForThoseWhoMaySeeTheAmountsOfJobs)
{
  const QScopedValueRollback control(control_acceso, true);
  MostrarInformeRiesgo("1");
  EXPECT_EQ(mensajes(), QStringList(St(10217)));
}

TEST_F(Riesgo, AsksOnlyBeyondTheLimit)
{
  for (const char* sin_limite : {"", "none", "0,00"}) {
    limite(sin_limite);
    EXPECT_TRUE(RiesgoAceptable("1", 1e6)) << sin_limite;
  }
  EXPECT_TRUE(RiesgoAceptable("no such customer", 1e6));
  limite("1000");
  EXPECT_TRUE(RiesgoAceptable("1", 100)) << "equal is within";
  EXPECT_EQ(mensajes().size(), 0);

  dialogos_sin_ventanas.respuestas = {true, false};
  EXPECT_TRUE(RiesgoAceptable("1", 600));
  EXPECT_FALSE(RiesgoAceptable("1", 600));
  EXPECT_TRUE(mensajes().last().contains("(50%)"));
  limite("0");
  dialogos_sin_ventanas.respuestas = {false};
  EXPECT_FALSE(RiesgoAceptable("1", 1));
  EXPECT_FALSE(mensajes().last().contains('%'));
}

TEST_F(Riesgo, WhatCannotBeReadIsNoSmallRisk)
{
  limite("1000");
  const QString recibos = RutaReal("rec.vab");
  ASSERT_TRUE(QFile::rename(recibos, recibos + "x"));
  EXPECT_THROW(RiesgoAceptable("1", 600), ErrorES);
  ASSERT_TRUE(QFile::rename(recibos + "x", recibos));
}

TEST_F(Riesgo, WhoMayGoOn)
{
  limite("1000");
  for (const auto& [permitir, administrador, pregunta] :
       {std::tuple{'S', false, true}, {'A', true, true}, {'A', false, false}, {'N', true, false}}) {
    riesgo_permitir = QLatin1Char(permitir);
    usuario_administrador = administrador;
    dialogos_sin_ventanas.respuestas = {true};
    EXPECT_EQ(RiesgoAceptable("1", 200), pregunta) << permitir << administrador;
  }
  usuario_administrador = false;
}
