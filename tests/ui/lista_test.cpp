/*
 * Checks the sorting, filling, selection and column widths of a list. The tests share four rows, a
 * to d, with empty cells, a number that is none, and towns that differ only in case. Orders are
 * compared as the row ids in one string, such as "dbac".
 */
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/mostrar.h"
#include "support/ventanas.h"
#include "ui/lista.h"

namespace
{
class Lista : public testing::Test
{
protected:
  void SetUp() override
  {
    lista.PonerColumnas({{"n", "Nº", 64, TColumna::ENTERO},
                         {"f", "Date", 70, TColumna::FECHA},
                         TColumna("t", "Town", 160).Desempata("c"),
                         {"c", "Customer", 160},
                         {"i", "Amount", 80, TColumna::NUMERO}});
    lista.Empezar();
    lista.Anadir("a", {"10", "2/1/2016", "Bilbao", "Zorro", "5,5"});
    lista.Anadir("b", {"9", "15/12/2015", "Ávila", "Pérez", "100"});
    lista.Anadir("c", {"100", "1/2/2016", "bilbao", "alba", ""});
    lista.Anadir("d", {"X1", "", "", "", "-3"});
    lista.Terminar();
  }
  QString orden() const
  {
    QString ids;
    for (int i = 0; i < lista.Filas(); i++) ids += lista.Id(i);
    return ids;
  }
  // Asking for the same column again turns the direction round, so what a call gives depends on
  // the calls before it.
  QString ordenada(const char* columna)
  {
    lista.Ordenar(columna);
    return orden();
  }
  TLista lista;
};
}

TEST_F(Lista, SortsEachKindOfColumnBothWays)
{
  // "X1" is no number and comes before 9, 10 and 100.
  EXPECT_EQ(ordenada("n"), "dbac");
  EXPECT_EQ(ordenada("n"), "cabd");
  EXPECT_EQ(ordenada("f"), "cabd") << "newest first";
  // Amounts start with the largest: 100, 5,5, the empty cell and then -3.
  EXPECT_EQ(ordenada("i"), "bacd");
  EXPECT_EQ(ordenada("t"), "dbca") << "accents and case do not count, the customer decides between equal towns";
  EXPECT_EQ(ordenada("t"), "acbd");
  lista.Anadir("e", {"10", "", "", "", "8"});
  lista.Anadir("f", {"10", "", "", "", "7"});
  EXPECT_EQ(ordenada("n"), "dbaefc") << "equal rows stay in their order";
  EXPECT_EQ(ordenada("n"), "caefbd") << "also when all others turn round";
  EXPECT_EQ(ordenada("n"), "dbaefc");
  lista.Borrar(QStringList{"e", "f"});
  // From here on the customer column sorts by the number. By name the order would be "dcba".
  lista.PonerCriterios("c", {"n"});
  EXPECT_EQ(ordenada("c"), "dbac");
}

TEST_F(Lista, RowsStayWhenTheNewOnesCannotBeRead)
{
  ordenada("n");
  try {
    // The guard ends the filling while the exception is on its way out, as a caller would. Two
    // starts without an end between them must not make the half-filled rows pass for the former
    // ones.
    const auto terminar = qScopeGuard([this] { lista.Terminar(); });
    for (int pasada = 0; pasada < 2; ++pasada) {
      lista.Empezar();
      lista.Anadir("e", {"1"});
    }
    throw ErrorES("The disk is away");
  } catch (const ErrorES&) {
  }
  EXPECT_EQ(orden(), "dbac");
  EXPECT_EQ(lista.Texto(3, "c"), "alba");
  lista.Vaciar();
  EXPECT_EQ(orden(), "");
}

TEST_F(Lista, RowsAreFoundWhileItIsFilled)
{
  // With false the present rows stay, so "d" is still at 3 and "e" comes after it. A row inserted
  // at the top must move "e" to 5 at once, before Terminar().
  lista.Empezar(false);
  EXPECT_EQ(lista.Fila("d"), 3);
  lista.Anadir("e", {"1"});
  EXPECT_EQ(lista.Fila("e"), 4);
  lista.Insertar(0, "f", {"2"});
  EXPECT_EQ(lista.Fila("e"), 5);
  lista.Terminar();
}

TEST_F(Lista, SelectionBelongsToTheRowsNotToTheirPlaces)
{
  int cambios = 0;
  QObject::connect(&lista, &TLista::SeleccionCambiada, &lista, [&] { cambios++; });
  lista.SeleccionarId("a");
  lista.Seleccionar(lista.Fila("d"), true);
  EXPECT_EQ(cambios, 2);
  // Sorting moves both selected rows but changes no selection, so the signal must stay silent.
  lista.Ordenar("n", -1);
  EXPECT_EQ(lista.IdsSeleccionadas(), QStringList({"a", "d"}));
  EXPECT_EQ(cambios, 2);
  lista.Borrar(QStringList{"a", "c"});
  EXPECT_EQ(lista.IdsSeleccionadas(), QStringList{"d"});
  EXPECT_EQ(orden(), "bd");
  lista.PonerTexto(lista.Fila("b"), "n", "7");
  EXPECT_EQ(lista.Texto(0, "n"), "7");
}

TEST_F(Lista, NamesGiveWayToCodesAndFigures)
{
  // The names of 60 letters ask for more than the 700 points of the window. Only they may be cut:
  // codes, figures and the long title stay whole, and the columns together do not exceed the
  // visible width.
  lista.Insertar(0, "e", {"1-00000123-4567", "", QString(60, 'n'), QString(60, 'n'), "1.234.567.890,12"});
  lista.PonerTitulo("f", "Stock 25/12/2026");
  lista.resize(700, 300);
  lista.show();
  const auto cabe = [this](int columna, const QString& texto) {
    return lista.columnWidth(columna) > lista.fontMetrics().horizontalAdvance(texto) + 4;
  };
  EXPECT_TRUE(cabe(0, lista.Texto(0, 0)));
  EXPECT_TRUE(cabe(1, "Stock 25/12/2026"));
  EXPECT_TRUE(cabe(4, lista.Texto(0, 4)));
  EXPECT_LE(lista.header()->length(), lista.viewport()->width());
}

TEST_F(Lista, Pictures)
{
  lista.aspecto = [this](int fila) {
    TFilaAspecto a;
    if (lista.Texto(fila, "i").startsWith('-')) a.texto = Qt::darkRed;
    return a;
  };
  lista.Ordenar("i");
  lista.Seleccionar(1);
  Fotografiar(lista, "lista", QSize(900, 220));
}
