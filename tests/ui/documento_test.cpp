/*
 * Checks how text is broken into lines, how a document is divided into pages, and how it reaches a
 * PDF, a printer or a file. The page tests fill the flow of a TDocumento, let TPaginas divide it
 * and read the written texts back page by page. Several of them give the body a height of some
 * lines and a half, so that the expected pages follow from counting lines. Where a dialog is
 * involved, a timer is set before the call that opens it, since that call returns only after the
 * dialog is closed.
 */
#include <gtest/gtest.h>

#include <QPrintDialog>

#include "common/Txt.h"
#include "support/entorno.h"
#include "support/papel.h"
#include "ui/elegir.h"
#include "ui/impresora.h"
#include "ui/texto_marcado.h"

namespace
{
// Puts bold pieces between asterisks, so that a plain list of strings shows both where the lines
// break and where bold begins and ends.
QStringList lineas(const QString& texto, double ancho, bool con_marcas = true)
{
  QStringList lista;
  for (const TLineaTexto& linea : PartirEnLineas(texto, {}, ancho, con_marcas)) {
    QString t;
    for (const TTramo& tramo : linea.tramos) t += tramo.letra.negrita ? u'*' + tramo.texto + u'*' : tramo.texto;
    lista << t;
  }
  return lista;
}

// The little extra keeps a text that fits exactly from being broken by rounding.
double ancho(const char* texto)
{
  return AnchoTexto(texto, {}) + 0.01;
}
}

TEST(texto_impreso, TextsBreakWhereTheyReadWell)
{
  // A width of 100 leaves the line breaks to the text itself. The other widths end inside a word
  // or figure: room for "costs 1.250" does not split 1.250,00, which goes down whole, while
  // "abcdefghij" offers no better place and is cut where the width ends.
  const struct {
    const char* texto;
    double ancho;
    QStringList lineas;
  } casos[] = {
      {"Total <b>free</b> delivery", 100, {"Total *free* delivery"}},
      {"a <x> b", 100, {"a <x> b"}},
      {"<B>a</B> <x> b", 100, {"*a* <x> b"}},
      {"<B>bold\nstill</B> no", 100, {"*bold*", "*still* no"}},
      {"self-service", ancho("self-serv"), {"self-", "service"}},
      {"costs 1.250,00 euros", ancho("costs 1.250"), {"costs", "1.250,00", "euros"}},
      {"paper 90 g/m2", ancho("paper 90 g/m"), {"paper 90", "g/m2"}},
      {"abcdefghij", ancho("abcde"), {"abcde", "fghij"}},
      {"one   two", ancho("one "), {"one", "two"}},
      {"", 10, {""}},
  };
  for (const auto& caso : casos) EXPECT_EQ(lineas(caso.texto, caso.ancho), caso.lineas) << caso.texto;

  // Bold is wider: what fits in regular letters breaks in bold ones.
  EXPECT_EQ(lineas("wide moments", ancho("wide moments")).size(), 1);
  EXPECT_EQ(lineas("<b>wide moments</b>", ancho("wide moments")).size(), 2);
  // With the marks switched off the tags are ordinary characters and are kept.
  EXPECT_EQ(lineas("<b>x</b>", 100, false), QStringList{"<b>x</b>"});
  EXPECT_EQ(TextoSinMarcas("<b><B>x</b>"), "x");
}

TEST(documento, BlocksAreSpreadOverPages)
{
  const TLetra letra;
  TDocumento d;
  // The half line is slack against rounding. Page 1 takes 8 lines; the block of three would make
  // 11, so it goes to page 2 as a whole.
  d.cuerpo = QRectF(20, 30, 100, 10.5 * AltoLetra(letra));  // ten lines
  d.marco = [letra](TLienzo& lienzo, int pagina, int paginas) {
    lienzo.Texto({20, 10}, QStringLiteral("%1/%2").arg(pagina).arg(paginas), letra);
  };
  d.flujo.interlineado = 1;
  d.flujo.Texto("1\n2\n3\n4\n5\n6\n7\n8", letra);
  TFlujo entero;
  entero.interlineado = 1;
  entero.Texto("a\nb\nc", letra);
  d.flujo.Espacio(1);
  d.flujo.Entero(entero);
  d.flujo.Texto("Heading", letra);
  // Ties the heading to the table: both must appear on page 2, the heading directly above the
  // column titles.
  d.flujo.ConSiguiente();
  TTablaImpresa tabla;
  tabla.columnas = {{"Qty", 1}, {"Amount", 1, TAlineacion::DERECHA}};
  tabla.filas = 9;
  // Rows count from 0, so the nine rows end with 8 and 800, and "800" must be the last text of
  // page 3. The column titles are repeated there.
  tabla.celda = [](int fila, int columna) { return QString::number(fila * (columna ? 100 : 1)); };
  d.flujo.Tabla(tabla);
  const TPaginas paginas(d);

  ASSERT_EQ(paginas.Numero(), 3);
  EXPECT_EQ(TextosPagina(paginas, 1), QStringList({"1/3", "1", "2", "3", "4", "5", "6", "7", "8"}));
  EXPECT_EQ(TextosPagina(paginas, 2).mid(0, 7), QStringList({"2/3", "a", "b", "c", "Heading", "Qty", "Amount"}));
  EXPECT_EQ(TextosPagina(paginas, 3).mid(0, 3), QStringList({"3/3", "Qty", "Amount"}));
  EXPECT_EQ(TextosPagina(paginas, 3).last(), "800");
  // The body starts at 20 and is 100 wide, so a right-aligned last column ends at 120.
  for (const TEscrito& e : LeerPagina(paginas, 3))
    if (e.texto == "800") EXPECT_NEAR(e.derecha(), 120, 0.01);
  // Entry 0 is the page number from the frame, entry 1 is "a". It stands on the first line of the
  // body, so the space put before the block was dropped at the page break.
  EXPECT_NEAR(LeerPagina(paginas, 2)[1].y, 30 + SubidaLetra(letra), 0.01) << "no space at a page's head";
}

// "100.000" on two lines would read as 100.
TEST(documento, ANumberInATableIsNeverBroken)
{
  TDocumento d;
  d.cuerpo = QRectF(10, 10, 40, 100);
  TTablaImpresa tabla;
  tabla.columnas = {{"Copies", 1, TAlineacion::DERECHA}, {"Amount", 1, TAlineacion::DERECHA}};
  tabla.filas = 2;
  tabla.celda = [](int fila, int) { return fila ? QStringLiteral("1.018.986,56 €") : QStringLiteral("12"); };
  d.flujo.Tabla(tabla);
  const TPaginas paginas(d);
  // Two column titles are skipped. A broken amount would give more than these four texts; the next
  // check makes sure that amounts left whole do not run into each other.
  EXPECT_EQ(TextosPagina(paginas, 1).mid(2), QStringList({"12", "12", "1.018.986,56 €", "1.018.986,56 €"}));
  EXPECT_TRUE(TextosEncimados(paginas, 1).isEmpty());
}

TEST(documento, WhatDoesNotFitOnAPageIsBroken)
{
  const TLetra letra;
  TDocumento d;
  // Five of the six lines would fit, but that leaves "6" alone on page 2, so "5" goes along with
  // it. The page break at the very end must not add an empty third page.
  d.cuerpo = QRectF(20, 30, 100, 5.5 * AltoLetra(letra));
  TFlujo largo;
  largo.interlineado = 1;
  largo.Texto("1\n2\n3\n4\n5\n6", letra);
  d.flujo.Entero(largo);
  d.flujo.PaginaNueva();
  const TPaginas paginas(d);
  ASSERT_EQ(paginas.Numero(), 2);
  EXPECT_EQ(TextosPagina(paginas, 2), QStringList({"5", "6"})) << "the last line does not stand alone";
}

// A price and what it is for, higher together than a page: the page ends between them, never after a heading.
TEST(documento, WhatFollowsEachOtherBreaksBetweenBlocks)
{
  const TLetra letra;
  TDocumento d;
  d.cuerpo = QRectF(20, 30, 100, 5.5 * AltoLetra(letra));
  const auto bloque = [&](const char* texto) {
    // The block sits in a flow within a flow, so the rules for keeping lines together have to work
    // through both levels.
    TFlujo dentro, fuera;
    dentro.interlineado = fuera.interlineado = 1;
    dentro.Texto(texto, letra);
    fuera.Entero(dentro);
    return fuera;
  };
  d.flujo.interlineado = 1;
  d.flujo.Texto("Heading", letra);
  d.flujo.ConSiguiente();
  // The heading and these three lines fill 4 of the 5 lines. The next four would make 8, so the
  // page ends here, and "1" to "4" with "end" fill page 2 exactly.
  d.flujo.Entero(bloque("a\nb\nc"));
  d.flujo.SeguidoDe();
  d.flujo.Entero(bloque("1\n2\n3\n4"));
  d.flujo.SeguidoDe();
  d.flujo.Entero(bloque("end"));
  const TPaginas paginas(d);
  ASSERT_EQ(paginas.Numero(), 2);
  EXPECT_EQ(TextosPagina(paginas, 1), QStringList({"Heading", "a", "b", "c"}));
  EXPECT_EQ(TextosPagina(paginas, 2), QStringList({"1", "2", "3", "4", "end"}));
}

// Another document is another frame: a job sheet says where it goes on.
TEST(documento, AFrameThatGoesOn)
{
  const TLetra letra{.puntos = 10};
  TDocumento d;
  d.cuerpo = QRectF(15, 15, 170, 255);
  // From page 2 on the body starts 15 lower, at 30, and still ends at 270. That leaves room for
  // the order line at 15, while the note about the next page stands below the body at 275.
  d.cuerpo_siguientes = d.cuerpo.adjusted(0, 15, 0, 0);
  d.marco = [letra](TLienzo& lienzo, int pagina, int paginas) {
    if (pagina < paginas) lienzo.Texto({185, 275}, St(10060), letra.Negrita(), TAlineacion::DERECHA);
    if (pagina > 1) lienzo.Texto({15, 15}, "Order 7" + St(10061) + QString::number(pagina) + ")", letra.De(16));
  };
  d.flujo.Texto(QString("line\n").repeated(80), letra);
  const TPaginas paginas(d);
  ASSERT_EQ(paginas.Numero(), 2);
  EXPECT_EQ(TextosPagina(paginas, 1).first(), St(10060));
  EXPECT_EQ(TextosPagina(paginas, 2).first(), "Order 7 (Page 2)");
}

TEST(documento, APdfTakesThePlaceOfTheFormerOnceItIsWhole)
{
  const QString carpeta = CarpetaPuestoNueva(), archivo = carpeta + "/oferta.pdf";
  TDocumento d;
  d.cuerpo = QRectF(20, 30, 100, 200);
  QImage foto(800, 400, QImage::Format_RGB32);
  // Pixels that keep changing stop the picture from shrinking to almost nothing, so that it, and
  // not the text, decides the file sizes compared below.
  for (int y = 0; y < 400; ++y)
    for (int x = 0; x < 800; ++x) foto.setPixel(x, y, QRgb(x * y * 77));
  d.marco = [foto](TLienzo& lienzo, int, int) { lienzo.Imagen({0, 0, 100, 50}, foto); };
  d.flujo.Texto("a", {});
  ASSERT_TRUE(CrearPdf(TPaginas(d), archivo));
  const qint64 una = QFileInfo(archivo).size();
  d.flujo.PaginaNueva();
  d.flujo.Texto("b", {});
  ASSERT_TRUE(CrearPdf(TPaginas(d), archivo));
  // A second copy of the picture would bring the file near twice the size, far above the 1.2
  // allowed.
  EXPECT_LT(QFileInfo(archivo).size(), una * 1.2) << "a letterhead is held once, however many pages";
  ASSERT_TRUE(CrearPdf(TPaginas(d), archivo, TCalidadImagen::BAJA));
  EXPECT_LT(QFileInfo(archivo).size(), una / 2);

  EXPECT_FALSE(CrearPdf(TPaginas(d), carpeta + "/missing/oferta.pdf"));
}

// The dialog proposes the file of the document before, in the user's folder.
TEST(impresora, PrintToFileAsksForTheFileOfEachDocument)
{
  // An older name that must not come back in the proposals below.
  Impresora().setDocName("Invoice 2");
  QTimer::singleShot(0, qApp, [] {
    auto* const dialogo = qobject_cast<QPrintDialog*>(QApplication::activeModalWidget());
    ASSERT_TRUE(dialogo);
    auto* const impresoras = dialogo->findChild<QComboBox*>("printers");
    impresoras->setCurrentIndex(impresoras->findText("Print to File (PDF)"));
    dialogo->accept();
  });
  ASSERT_TRUE(ElegirImpresora(nullptr));
  EXPECT_EQ(Impresora().outputFormat(), QPrinter::PdfFormat);
  const QString carpeta = CarpetaPuestoNueva();
  QStringList propuestos;
  // The function that asks for a file is a variable, replaced here by one that notes the proposal
  // and answers at once. The rollback restores it, as the next test calls the real one.
  const QScopedValueRollback elegir(
      ElegirArchivoNuevo,
      decltype(ElegirArchivoNuevo)([&](QWidget*, const QString&, const QString& propuesto, const QString&) {
        propuestos << QFileInfo(propuesto).fileName();
        return carpeta + "/chosen.pdf";
      }));
  for (const char* documento : {"Invoice 3", "Invoice 4"}) EXPECT_TRUE(PrepararImpresora(nullptr, documento));
  EXPECT_EQ(propuestos, QStringList({"Invoice 3.pdf", "Invoice 4.pdf"}));
}

TEST(Elegir, ANewFileGetsItsExtensionAlsoWhereItsNameHoldsADate)
{
  const QTemporaryDir carpeta;
  // The "2026" after the last dot is no extension, so ".pdf" is added. An extension in capitals is
  // left as written, and a whole path is not put behind the folder again.
  for (const auto& [escrito, archivo] : {std::pair(QString("Prices 26.12.2026"), "Prices 26.12.2026.pdf"),
                                         {"Prices", "Prices.pdf"},
                                         {"Prices.PDF", "Prices.PDF"},
                                         {carpeta.filePath("Whole path.pdf"), "Whole path.pdf"}}) {
    QTimer::singleShot(0, [texto = escrito] {
      auto* const dialogo = qobject_cast<QDialog*>(QApplication::activeModalWidget());
      ASSERT_TRUE(dialogo);
      dialogo->findChild<QLineEdit*>("fileNameEdit")->setText(texto);
      dialogo->accept();
    });
    EXPECT_EQ(ElegirArchivoNuevo(nullptr, {}, carpeta.filePath("List.pdf"), "PDF (*.pdf)"), carpeta.filePath(archivo));
  }
}
