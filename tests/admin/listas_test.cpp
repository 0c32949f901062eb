#include <QPrinter>
#include "admin/listado_impreso.h"
#include "support/papel.h"

#include "empresa_prueba.h"
#include "ui/elegir.h"
#include "ui/impresora.h"
#include "ui/lista.h"
#include "ui/servicios.h"

namespace
{

class listas : public empresa
{
protected:
  void SetUp() override
  {
    empresa::SetUp();
    lista.PonerColumnas({{"Código", "ID", 60, TColumna::ENTERO},
                         {"Nombre", "Name", 200},
                         {"Oculta", "Secret", 80},
                         {"Fecha", "Date", 80, TColumna::FECHA},
                         {"Total", "Total", 80, TColumna::NUMERO}});
    lista.PonerSeleccion(TLista::VARIAS);
    lista.Ocultar("Oculta");
    lista.Empezar();
    for (int i = 1; i <= 200; ++i)
      lista.Anadir(QString::number(i),
                   {QString::number(i), QString("Papel \"%1\"; año").arg(i), "x", "3/4/2026", "12,5"});
    lista.Terminar();
    lista.resize(700, 300);
    ElegirArchivoNuevo = [this](QWidget*, const QString&, const QString&, const QString&) { return archivo; };
  }
  TLista lista;
  QString archivo;
};

}

TEST_F(listas, ExportRemembersTheColumnsOfEachList)
{
  archivo = carpeta + "/todo.csv";
  usuario.AlAbrir("FormExportarListViewConfigurar", [](TVentana& v) {
    auto* columnas = v.Control<TLista>("ListViewColumnas");
    EXPECT_EQ(columnas->Filas(), 4);
    columnas->Seleccionar(1);
    v.ComoUsuario("ButtonSubir");
    columnas->Marcar(2, false);
    v.ComoUsuario("ButtonAceptar");
  });
  bool ok;
  ExportarListView(&lista, "Papers", 0, ok);
  ASSERT_TRUE(ok);
  const QStringList lineas = LeerLineas(archivo, ok);
  ASSERT_EQ(lineas.size(), 201);
  EXPECT_EQ(lineas[0], "\"Name\";\"ID\";\"Total\"");
  EXPECT_EQ(lineas[1], "\"Papel \"\"1\"\"; año\";\"1\";\"12,5\"");

  lista.Seleccionar(3);
  lista.Seleccionar(9, true);
  usuario.AlAbrir("FormExportarListViewConfigurar", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("RadioButtonSeleccionados"));
    EXPECT_EQ(v.Control<TLista>("ListViewColumnas")->Id(0), "Name");
    v.ComoUsuario("ButtonAceptar");
  });
  ExportarListView(&lista, "Papers", 0, ok);
  EXPECT_EQ(LeerLineas(archivo, ok).size(), 3);
}

TEST_F(listas, AListIsPrintedIntoAFile)
{
  archivo = carpeta + "/lista.pdf";
  Impresora().setOutputFormat(QPrinter::PdfFormat);
  for (int vez = 0; vez < 2; ++vez) {
    usuario.AlAbrir("FormListarListView", [](TVentana& v) { v.ComoUsuario("ButtonAceptar"); });
    bool ok;
    TListado listado;
    listado.nombre = "Papers";
    listado.totales = "Total: 2500";
    ListarListView(&lista, listado, ok);
    ASSERT_TRUE(ok);
    EXPECT_GT(QFileInfo(archivo).size(), 5000);
    archivo = carpeta + "/otra.pdf";
  }
  archivo = carpeta + "/gone/list.pdf";
  usuario.AlAbrir("FormListarListView", [](TVentana& v) { v.ComoUsuario("ButtonAceptar"); });
  bool ok;
  ListarListView(&lista, {.nombre = "Papers"}, ok);
  EXPECT_FALSE(ok);
  EXPECT_EQ(usuario.mensajes(), QStringList{St(10078) + archivo + ". The folder is not there."});
}

TEST_F(listas, ALongListRepeatsItsHeadings)
{
  TListadoImpreso listado{
      .titulo = "List of papers", .explicacion = "Those bought this year", .totales = "Total: 2500"};
  listado.columnas = {{"Name", 200}, {"Supplier", 120}, {"Amount", 60, true}};
  listado.filas = 120;
  listado.celda = [](int fila, int columna) {
    return columna == 2 ? QString::number(fila) + ",50"
                        : QStringLiteral("Coated paper of the best kind, glossy ").repeated(2);
  };
  listado.grafico = [](TLienzo& lienzo, const QRectF& lugar) { lienzo.Texto(lugar.topLeft(), "The chart", {}); };
  const TPaginas paginas(DocumentoListado(listado, {210, 297}));
  FotografiarPapel(paginas, "listado");
  ASSERT_EQ(paginas.Numero(), 2);
  const QStringList primera = TextosPagina(paginas, 1);
  EXPECT_LT(primera.indexOf("Those bought this year"), primera.indexOf("The chart"));
  EXPECT_LT(primera.indexOf("The chart"), primera.indexOf("Supplier"));
  EXPECT_TRUE(TextosPagina(paginas, 2).contains("Amount"));
  EXPECT_EQ(TextosPagina(paginas, 2).last(), "Total: 2500");
}

TEST_F(listas, InLargeLettersPaperAlsoSaysWhichRecordsItHolds)
{
  TListadoImpreso listado{.titulo = "Listing of invoices - Northfield School - State: Charged"};
  listado.letra = 12;
  listado.columnas = {{"Customer", 200}};
  const TPaginas paginas(DocumentoListado(listado, {210, 297}));
  FotografiarPapel(paginas, "listado_grande");
  EXPECT_TRUE(TextosPagina(paginas, 1).contains(listado.titulo));
}

// However many columns there are, and however narrow one is on screen, a number that has lost its end would be another.
TEST_F(listas, OnPaperNamesAreCutAndNumbersNever)
{
  for (const int columnas : {3, 12, 26}) {
    TListadoImpreso listado{.titulo = "List of quotes"};
    for (int c = 0; c < columnas; ++c) listado.columnas.append({"Amount", c % 2 ? 30 : 200, c % 2 == 1});
    listado.filas = 600;
    listado.celda = [](int fila, int columna) {
      return columna % 2 == 0 ? QStringLiteral("International Association ").repeated(3)
                              : QString(fila == 599 ? "1.234.567,89" : "12,50");
    };
    const TPaginas paginas(DocumentoListado(listado, {297, 210}));
    FotografiarPapel(paginas, "listado_" + QString::number(columnas));
    EXPECT_EQ(TextosPagina(paginas, paginas.Numero()).filter("1.234.567,89").size(), columnas / 2) << columnas;
  }
}

TEST_F(listas, ColumnsTellWhatKindTheyAre)
{
  EXPECT_EQ(DeterminarTipoColumna(&lista, 0), 0);
  EXPECT_EQ(DeterminarTipoColumna(&lista, 1), 1);
  EXPECT_EQ(DeterminarTipoColumna(&lista, 3), 2);
  EXPECT_EQ(DeterminarTipoColumna(&lista, 4), 0);
  lista.Seleccionar(0);
  lista.Seleccionar(1, true);
  EXPECT_DOUBLE_EQ(SumaSubitemItemsSelectedListView(&lista, "Total"), 25);
}
