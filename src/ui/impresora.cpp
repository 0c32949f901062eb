#include "ui/impresora.h"

#include <QPrintDialog>
#include <QPrinterInfo>
#include <QStandardPaths>

#include "ui/elegir.h"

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

bool PrepararImpresora(QWidget* ventana)
{
  QPrinter& impresora = Impresora();
  if (impresora.outputFormat() != QPrinter::PdfFormat) return true;
  // A name chosen in the printer dialog serves once: the next document must not replace this one unasked.
  static QString usado;
  if (impresora.outputFileName().isEmpty() || impresora.outputFileName() == usado) {
    QString propuesto = usado;
    if (propuesto.isEmpty())
      propuesto = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + QStringLiteral("/Quorvex.pdf");
    const QString archivo =
        ElegirArchivoNuevo(ventana, QStringLiteral("Print to file"), propuesto, QStringLiteral("PDF (*.pdf)"));
    if (archivo.isEmpty()) return false;
    impresora.setOutputFileName(archivo);
  }
  usado = impresora.outputFileName();
  return true;
}
