/*
 * Checks the sums, counts, extremes, value lists and free numbers drawn from a table against
 * results worked out by hand. Each test loads its tables through mesa, adds a few records as text
 * and compares the answer. The splitting functions hand theirs over as a new table in x, which is
 * removed with r_eliminar after each successful call that made one.
 */
#include "mesa_indices.h"

namespace
{
class agregaciones : public mesa
{
protected:
  static void factura(trelacion r, const QString& codigo, const QString& fecha, const QString& base,
                      const QString& total = {})
  {
    anadir(r, {{"Código", codigo}, {"Fecha Emisión", fecha}, {"Base Imponible", base}, {"Importe Total", total}});
  }
};
}

TEST_F(agregaciones, SumsAndCounts)
{
  const trelacion r = cargar("fa");
  bool ok;
  trelacion x;
  r_apl_partir_y_sumar_por_periodo(x, r, "Fecha Emisión", "Base Imponible", 2, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(x, 0) << "nothing to sum";

  factura(r, "1-1", "15/12/2023", "10,50", "1");
  factura(r, "1-2", "20/3/2024", "7.0");
  factura(r, "1-3", "3/12/2023", "0.25", "2");
  factura(r, "1-4", "", "1000");
  factura(r, "1-5", "unknown", "1000");
  // The columns to sum are separated by a slash. The answer has one row a month from the first to
  // the last, so January and February 2024 appear though empty; the invoices with no date or an
  // unreadable one are left out. December gives 10,50 + 0.25 = 10,75.
  r_apl_partir_y_sumar_por_periodo(x, r, "Fecha Emisión", "Base Imponible/Importe Total", 2, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(columna(x, "Fecha Emisión"), QStringList({"12/2023", "1/2024", "2/2024", "3/2024"}));
  EXPECT_EQ(columna(x, "Base Imponible"), QStringList({"10,75", "", "", "7.0"}));
  EXPECT_EQ(columna(x, "Importe Total"), QStringList({"3", "", "", ""}));
  r_eliminar(x);

  // Records without a total form a group of their own: 7.0 + 1000 + 1000 = 2007.
  r_apl_partir_y_sumar_por_valor_parte(x, r, "Importe Total", "Base Imponible", ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(columna(x, "Importe Total"), QStringList({"1", "", "2"}));
  EXPECT_EQ(columna(x, "Base Imponible"), QStringList({"10,50", "2007", "0.25"}));
  r_eliminar(x);
  r_apl_partir_y_sumar_por_valor_parte(x, r, "Importe Total", "Código", ok);
  EXPECT_FALSE(ok) << "a text cannot be summed";

  // Groups by base and puts the count in the other column; only 1000 occurs twice.
  r_apl_partir_y_contar_por_valor_parte(x, r, "Base Imponible", "Código", ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(columna(x, "Código"), QStringList({"1", "1", "1", "2"}));
  r_eliminar(x);

  // No record is left out here, dated or not: 10.5 + 7 + 0.25 + 1000 + 1000.
  EXPECT_DOUBLE_EQ(r_suma_parte(r, "Base Imponible"), 2017.75);
  EXPECT_EQ(r_suma_parte(r, "Nothing"), 0);
}

TEST_F(agregaciones, ExtremesCompareByTheTypeOfThePart)
{
  const trelacion r = cargar("fa");
  QString minimo, maximo;
  r_minimo_parte(r, "Código", minimo);
  r_maximo_parte(r, "Código", maximo);
  // With no records the minimum is a high character and the maximum a low one, so callers must not
  // take them for values.
  EXPECT_EQ(minimo, QString(QChar(255)));
  EXPECT_EQ(maximo, QString(QChar(0)));
  factura(r, "b", "9/2/2024", "9");
  factura(r, "C", "10/1/2024", "10");
  factura(r, "a", "1/12/2023", "-2,5");
  const struct {
    const char *parte, *minimo, *maximo;
  } casos[] = {{"Código", "C", "b"}, {"Fecha Emisión", "1/12/2023", "9/2/2024"}, {"Base Imponible", "-2,5", "10"}};
  for (const auto& caso : casos) {
    r_minimo_parte(r, caso.parte, minimo);
    r_maximo_parte(r, caso.parte, maximo);
    EXPECT_EQ(minimo, caso.minimo);
    EXPECT_EQ(maximo, caso.maximo);
  }
}

TEST_F(agregaciones, ListsOfValues)
{
  const trelacion r = cargar("ag");
  for (const char* nombre : {"Zoe", "ána", "Luis", "luis", "Ana"})
    anadir(r, {{"Código", QString::number(r_cardinal(r))}, {"Nombre", nombre}});
  EXPECT_EQ(ListaValoresParte(r, "Nombre", false, 0, false, false), QStringList({"Zoe", "ána", "Luis", "luis", "Ana"}));
  // Sorting without repeats ignores case, so luis falls to Luis, but an accent makes a different
  // value.
  EXPECT_EQ(ListaValoresParte(r, "Nombre", true, 0, true, false), QStringList({"Ana", "ána", "Luis", "Zoe"}));
  EXPECT_EQ(ListaValoresParte(r, "Nothing", true, 0, true, false), QStringList());

  // 22 values, two of them often: they stand on top once more.
  for (int i = 0; i < 18; ++i)
    for (int k = 0; k < (i < 2 ? 6 : 1); ++k)
      anadir(r, {{"Código", "x"}, {"Nombre", QString("V%1").arg(i, 2, 10, QChar('0'))}});
  const QStringList lista = ListaValoresParte(r, "Nombre", true, 1, true, false);
  EXPECT_EQ(lista.mid(0, 4), QStringList({"V00", "V01", "-------------", "Ana"}));
  // 4 names and 18 V values make 22; the two frequent ones repeated and the dividing line make 25.
  EXPECT_EQ(lista.size(), 25);
  QStringList corta = {"a", "b"};
  DestacarFrecuentes(corta, {{"a", 50}}, 5);
  EXPECT_EQ(corta, QStringList({"a", "b"}));
}

TEST_F(agregaciones, FreeNumbers)
{
  const trelacion r = cargar("pr1"), al = cargar("al");
  EXPECT_EQ(ListaHuecosParteEntero(r, "Número"), QStringList("1"));
  for (const char* numero : {"8", "1", "2", "3", "3", "7", "", "99800011"}) anadir(r, {{"Número", numero}});
  // Only the first number of each gap is listed: 4 for 4 to 6, then 9 after the last one. The
  // repeated 3 and the empty number change nothing.
  EXPECT_EQ(ListaHuecosParteEntero(r, "Número"), QStringList({"4", "9"})) << "working copies do not count";
  for (const char* codigo : {"1-00000001", "1-00000002", "11-00000007", "2-00000009"}) anadir(al, {{"Código", codigo}});
  // The series is the whole text before the hyphen, so 11-00000007 does not count for series 1. A
  // series with no records starts at 1.
  EXPECT_EQ(ListaHuecosParteFacturaAlbaran(al, "Código", "1"), QStringList("3"));
  EXPECT_EQ(ListaHuecosParteFacturaAlbaran(al, "Código", "3"), QStringList("1"));
}
