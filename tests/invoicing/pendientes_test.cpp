#include "invoicing/fixture_libros.h"
#include "reports/reports.h"

TEST_F(Libros, WhatACustomerHasHadAndNotBeenBilledFor)
{
  orden("903", "10", {{"Estado", "R"}});
  orden("904", "20", {{"Estado", "L"}, {"Alb.", "5"}, {"Codigo Empresa", "1"}});
  orden("905", "40", {{"Estado", "F"}});
  anadir(rcl, {{"Código", "8"}, {"Nombre", "Town Museum"}});
  orden("906", "7", {{"Codigo Cliente", "8"}});  // another one of the same name
  anadir(ral, {{"Código", "1-00000005"},
               {"Código Cliente", "7"},
               {"Cliente", "Town Museum"},
               {"Tipo Linea 1", "O"},
               {"Codigo 1", "904"},
               {"Importe 1", "20"},
               {"Tipo Linea 3", "A"},
               {"Codigo 3", "BOX"},
               {"Importe 3", "5"},
               {"Tipo Linea 4", "L"},
               {"Atributos 4", "F N(1-00000001)"},
               {"Importe 4", "1000"}});
  const auto importe = [&](TClaseDocumento clase, bool en_curso) {
    const auto clientes = ClientesPendientes(clase, en_curso);
    const auto c = std::ranges::find(clientes, "7", &TClientePendiente::codigo);
    return c == clientes.end() ? -1 : c->importe;
  };
  EXPECT_DOUBLE_EQ(importe(ALBARAN, false), 150.50);
  EXPECT_DOUBLE_EQ(importe(ALBARAN, true), 160.50);
  EXPECT_DOUBLE_EQ(importe(FACTURA, false), 175.50);

  const auto lineas = PendientesDe(museo, FACTURA, false, false);
  ASSERT_EQ(lineas.size(), 3u);
  EXPECT_EQ(lineas[0].linea.codigo, "901");
  EXPECT_EQ(lineas[0].linea.importe, "150,50") << "the whole set";
  EXPECT_EQ(lineas[0].linea.cantidad, "500");
  EXPECT_EQ(lineas[0].linea.descripcion, "Guide");
  EXPECT_EQ(lineas[1].albaran, "1-00000005");
  EXPECT_EQ(lineas[2].linea.codigo, "BOX");
  EXPECT_EQ(lineas[2].linea.ranura, 3);
}

TEST_F(Libros, WhoIsRenamedIsBilledUnderHisNewNameWithAllThatHeHasOpen)
{
  cambiar(rcl, "Código", "7", {{"Nombre", "City Museum Ltd"}});
  cambiar(rcl, "Código", "4", {{"Nombre", "Harbour Theatre"}});
  orden("903", "10", {{"Codigo Cliente", ""}});
  orden("904", "5", {{"Codigo Cliente", ""}, {"Cliente", "City Museum Ltd"}});
  const auto clientes = ClientesPendientes(FACTURA, false);
  ASSERT_EQ(clientes.size(), 1u);
  EXPECT_EQ(clientes[0].nombre, "City Museum Ltd");
  EXPECT_DOUBLE_EQ(clientes[0].importe, 165.5);
  EXPECT_EQ(PendientesDe(clientes[0], FACTURA, false, false).size(), 3u);

  cambiar(rcl, "Código", "4", {{"Nombre", "Town Museum"}});  // another one has the old name now
  const auto ahora = ClientesPendientes(FACTURA, false);
  ASSERT_EQ(ahora.size(), 2u);
  EXPECT_DOUBLE_EQ(ahora[0].importe, 155.5);
  EXPECT_EQ(PendientesDe(ahora[0], FACTURA, false, false).size(), 2u);
  EXPECT_EQ(PendientesDe(ahora[1], FACTURA, false, false).size(), 1u);
}

TEST_F(Libros, WhatTheDeletedOneOfTwoCardsHadIsBilledByTheOtherAndIsHisRisk)
{
  cambiar(rcl, "Código", "7", {{"Nombre", "City Museum"}});
  orden("903", "10", {{"Codigo Cliente", "9"}, {"Cliente", "City Museum"}});
  anadir(rrec, {{"Código Cliente", "9"}, {"Cliente", "City Museum"}, {"Estado", "E"}, {"Importe", "1000"}});
  anadir(rcl, {{"Código", "9"}, {"Nombre", "City Museum"}});
  EXPECT_EQ(ClientesPendientes(FACTURA, false).size(), 2u);
  EXPECT_DOUBLE_EQ(RiesgoCliente("7"), 150.5);
  bool ok = ApuntarPorParte(rcl, "Código", "9");
  r_eliminar_valor_apuntado(rcl, ok);
  const auto clientes = ClientesPendientes(FACTURA, false);
  ASSERT_EQ(clientes.size(), 1u);
  EXPECT_EQ(clientes[0].codigo, "7");
  EXPECT_DOUBLE_EQ(clientes[0].importe, 160.5);
  EXPECT_EQ(PendientesDe(clientes[0], FACTURA, false, false).size(), 2u);
  EXPECT_DOUBLE_EQ(RiesgoCliente("7"), 1160.5);
}
