#include "ui/impresora.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QPrintDialog>
#include <QPrinterInfo>
#include <QStandardPaths>

#include "common/Txt.h"
#include "ui/elegir.h"

namespace
{
bool pintar(QPagedPaintDevice& papel, const TPaginas& paginas, TCalidadImagen calidad)
{
  QPainter pintor;
  if (!pintor.begin(&papel)) return false;
  bool ok = true;
  {
    TLienzo lienzo(pintor, papel.logicalDpiX() / 25.4, calidad);
    for (int pagina = 1; ok && pagina <= paginas.Numero(); ++pagina) {
      if (pagina > 1) ok = papel.newPage();
      if (ok) paginas.Pintar(lienzo, pagina);
    }
  }
  return pintor.end() && ok;
}
}

QPrinter& Impresora()
{
  static QPrinter* const impresora = new QPrinter(QPrinter::HighResolution);  // outlives the application object
  return *impresora;
}

bool ElegirImpresora(QWidget* ventana)
{
  QPrintDialog dialogo(&Impresora(), ventana);
  dialogo.setOptions(QAbstractPrintDialog::PrintToFile | QAbstractPrintDialog::PrintShowPageSize);
  return dialogo.exec() == QDialog::Accepted;
}

bool PrepararImpresora(QWidget* ventana, const QString& documento)
{
  QPrinter& impresora = Impresora();
  if (impresora.outputFormat() != QPrinter::PdfFormat) return true;
  // A name chosen in the printer dialog serves once: the next document must not replace this one unasked.
  static QString usado;
  if (impresora.outputFileName().isEmpty() || impresora.outputFileName() == usado) {
    const QString carpeta =
        usado.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) : QFileInfo(usado).path();
    const QString nombre = documento.isEmpty() ? QStringLiteral("Quorvex") : NombreDeArchivo(documento),
                  propuesto = carpeta + u'/' + nombre + QStringLiteral(".pdf");
    const QString archivo =
        ElegirArchivoNuevo(ventana, QStringLiteral("Print to file"), propuesto, QStringLiteral("PDF (*.pdf)"));
    if (archivo.isEmpty()) return false;
    impresora.setOutputFileName(archivo);
  }
  usado = impresora.outputFileName();
  return true;
}

QSizeF HojaImpresora(bool apaisada)
{
  QPrinter& impresora = Impresora();
  impresora.setPageOrientation(apaisada ? QPageLayout::Landscape : QPageLayout::Portrait);
  return impresora.pageLayout().fullRect(QPageLayout::Millimeter).size();
}

bool Imprimir(const TPaginas& paginas, int copias)
{
  QPrinter& impresora = Impresora();
  if (impresora.outputFormat() == QPrinter::PdfFormat) return CrearPdf(paginas, impresora.outputFileName());
  HojaImpresora(paginas.Hoja().width() > paginas.Hoja().height());
  impresora.setFullPage(true);  // positions count from the sheet's corner
  impresora.setDocName(paginas.Titulo());
  impresora.setCopyCount(copias);
  return pintar(impresora, paginas, TCalidadImagen::MUY_ALTA) && impresora.printerState() != QPrinter::Error;
}

// In memory first: on a full disk the writer would report success.
bool CrearPdf(const TPaginas& paginas, const QString& archivo, TCalidadImagen calidad)
{
  QBuffer memoria;
  memoria.open(QIODevice::WriteOnly);
  {
    QPdfWriter pdf(&memoria);
    pdf.setPageSize(QPageSize(paginas.Hoja(), QPageSize::Millimeter));
    pdf.setPageMargins(QMarginsF());
    pdf.setTitle(paginas.Titulo());
    pdf.setCreator(QStringLiteral("Quorvex"));
    if (!pintar(pdf, paginas, calidad)) return false;
  }
  return ReemplazarArchivo(archivo, memoria.data());
}
