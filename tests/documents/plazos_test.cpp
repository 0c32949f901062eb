#include <gtest/gtest.h>

#include "documents/importes.h"
#include "documents/plazos.h"

TEST(Importes, EachFigureIsRoundedBeforeTheNext)
{
  const struct {
    std::vector<double> lineas;
    TPorcentajesDocumento p;
    double suma, descuento, base, iva, irpf, total;
  } casos[] = {
      {{100, 50}, {10, 21, -15}, 150, 15, 135, 28.35, -20.25, 143.10},
      {{15.38, 15.38}, {0, 21, 0}, 30.76, 0, 30.76, 6.46, 0, 37.22},
      {{10.50}, {5, 21, 0}, 10.50, 0.53, 9.97, 2.09, 0, 12.06},
      {{90.10}, {0, 21, -15}, 90.10, 0, 90.10, 18.92, -13.52, 95.50},
      {{-40}, {0, 21, 0}, -40, 0, -40, -8.40, 0, -48.40},
      {{10.004, 10.004}, {}, 20.008, 0, 20.01, 0, 0, 20.01},
      // Half a cent, which no binary number holds: 0.735, 1.575, 1.005.
      {{3.50}, {0, 21, 0}, 3.50, 0, 3.50, 0.74, 0, 4.24},
      {{-10.50}, {0, 21, 15}, -10.50, 0, -10.50, -2.21, -1.58, -14.29},
      {{1.005}, {}, 1.005, 0, 1.01, 0, 0, 1.01},
  };
  for (const auto& c : casos) {
    const TImportesDocumento i = CalcularImportes(c.lineas, c.p);
    EXPECT_NEAR(i.suma, c.suma, 1e-9);
    EXPECT_NEAR(i.descuento, c.descuento, 1e-9);
    EXPECT_NEAR(i.base, c.base, 1e-9);
    EXPECT_NEAR(i.iva, c.iva, 1e-9);
    EXPECT_NEAR(i.irpf, c.irpf, 1e-9);
    EXPECT_NEAR(i.total, c.total, 1e-9);
  }
}

TEST(Plazos, DueDatesFallWhereTheCustomerPays)
{
  const struct {
    const char *emision, *vencimiento, *dias, *fechas;
  } casos[] = {
      {"31/1/2024", "30", "", "29/2/2024"},
      {"10/3/2024", "45", "", "25/4/2024"},
      {"20/1/2024", "15", "", "5/2/2024"},
      {"10/1/2024", "10", "", "20/1/2024"},
      {"10/1/2024", "30 60", "5 20", "20/2/2024 20/3/2024"},
      {"10/1/2024", "30/60", "5 20", "20/2/2024 20/3/2024"},
      {"31/1/2024", "30  60", "", "29/2/2024"},
      {"25/1/2024", "30", "5 20", "5/3/2024"},
      {"10/1/2024", "10", "5", "5/2/2024"},
      {"10/1/2024", "10", "10", "20/1/2024"},
      {"20/1/2024", "10", "20", "30/1/2024"},
      {"5/1/2026", "10", "5", "5/2/2026"},
      {"28/2/2026", "10", "31", "31/3/2026"},
      {"10/1/2024", "15", "20", "20/2/2024"},
      {"10/1/2024", "", "", "10/1/2024"},
  };
  for (const auto& c : casos) {
    const auto plazos = CalcularPlazos({QDate::fromString(c.emision, "d/M/yyyy"), c.vencimiento, c.dias, 100, 0});
    ASSERT_TRUE(plazos);
    QStringList fechas;
    for (const TPlazoPago& p : *plazos) fechas << p.fecha.toString("d/M/yyyy");
    EXPECT_EQ(fechas.join(' ').toStdString(), c.fechas) << c.emision << " " << c.vencimiento;
  }
  EXPECT_FALSE(CalcularPlazos({QDate(2024, 1, 1), QString("30 ").repeated(25), "", 100, 0}));
}

// Such a number had the program count months without end.
TEST(Plazos, DaysThatNobodyMeansAreRefused)
{
  for (const char* dias : {"", "30", "0", "30 60 90", "30/60", "30, 60 and 90 days", "3650"})
    EXPECT_TRUE(SeLeenDias(dias, maximo_dias_plazo)) << dias;
  for (const char* dias : {"abc", "30-60-90", "90d", "3651", "2147483647", "30 99999999999"})
    EXPECT_FALSE(SeLeenDias(dias, maximo_dias_plazo)) << dias;
  EXPECT_FALSE(SeLeenDias("5 32", 31));
  const auto plazos = CalcularPlazos({QDate(2024, 1, 10), "2147483647", "5", 100, 0});
  ASSERT_TRUE(plazos);
  EXPECT_LT(plazos->front().fecha, QDate(2035, 1, 1));
}

TEST(Plazos, InstalmentsAddUpToTheCent)
{
  const auto importes = [](double total, double anticipo, const char* vencimiento) {
    QStringList lista;
    const auto plazos = CalcularPlazos({QDate(2024, 1, 1), vencimiento, "", total, anticipo});
    for (const TPlazoPago& p : *plazos) lista << QString::number(p.importe, 'f', 2);
    return lista.join(' ').toStdString();
  };
  EXPECT_EQ(importes(100, 0, "30 60 90"), "33.33 33.33 33.34");
  EXPECT_EQ(importes(95.50, 20, "30 60"), "37.75 37.75");
}
