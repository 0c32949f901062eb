#include "ui/impresora.h"

#include <QBuffer>
#include <QDialogButtonBox>
#include <QLibrary>
#include <QPdfWriter>
#include <QPrintDialog>
#include <QPrinterInfo>
#include <QPushButton>
#include <QStandardPaths>
#include <QStorageInfo>
#include <QTabWidget>

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/elegir.h"

namespace
{
bool pintar(QPagedPaintDevice& papel, const TPaginas& paginas, TCalidadImagen calidad, double escala = 1)
{
  QPainter pintor;
  if (!pintor.begin(&papel)) return false;
  bool ok = true;
  {
    TLienzo lienzo(pintor, escala * papel.logicalDpiX() / 25.4, calidad);
    for (int pagina = 1; ok && pagina <= paginas.Numero(); ++pagina) {
      if (pagina > 1) ok = papel.newPage();
      if (ok) paginas.Pintar(lienzo, pagina);
    }
  }
  return pintor.end() && ok;
}

// Qt hands the finished document over to CUPS and drops the answer: a queue that refuses the job, or is gone, or a
// server that does not answer would pass for printed.
bool tomado_por_la_cola()
{
  constexpr int ultimo_exito = 0x00ff;  // IPP: successful-ok and its kin
  static const auto ultimo = reinterpret_cast<int (*)()>(QLibrary::resolve(QStringLiteral("cups"), 2, "cupsLastError"));
  return !ultimo || ultimo() <= ultimo_exito;
}

// Why a file cannot be written; mostly another program has it open.
QString motivo(const QString& archivo)
{
  const QFileInfo carpeta(QFileInfo(RutaEscritura(archivo)).path());
  if (!carpeta.isDir()) return QStringLiteral(". The folder is not there.");
  if (!carpeta.isWritable()) return QStringLiteral(". You may not write into this folder.");
  constexpr qint64 poco = 1 << 20;
  return QStorageInfo(carpeta.filePath()).bytesAvailable() < poco ? QStringLiteral(". The disk is full.") : St(10079);
}
}

QPrinter& Impresora()
{
  static QPrinter* const impresora = [] {
    QPrinter* const nueva = new QPrinter(QPrinter::HighResolution);  // outlives the application object
    // Qt begins with A4, also where there is only Letter.
    const QPageSize hoja = QPrinterInfo(*nueva).defaultPageSize();
    if (hoja.isValid()) nueva->setPageSize(hoja);
    return nueva;
  }();
  return *impresora;
}

bool ElegirImpresora(QWidget* ventana)
{
  QPrinter& impresora = Impresora();
  const QString anterior = impresora.printerName(), archivo = impresora.outputFileName();
  const QPrinter::OutputFormat formato = impresora.outputFormat();
  QPrintDialog dialogo(&impresora, ventana);  // chooses a printer at once
  dialogo.setOptions(QAbstractPrintDialog::PrintToFile | QAbstractPrintDialog::PrintShowPageSize);
  // It sets the printer up, and what it sets lasts: "Even Pages" would print nothing of all later invoices.
  if (auto* const hojas = dialogo.findChild<QTabWidget*>(QStringLiteral("tabs"))) hojas->setTabVisible(0, false);
  for (auto* const botones : dialogo.findChildren<QDialogButtonBox*>())
    if (QPushButton* const ok = botones->button(QDialogButtonBox::Ok)) ok->setText(QStringLiteral("OK"));
  // It proposes the file of the document before; PrepararImpresora asks for that of each one.
  for (const char* control : {"lOutput", "filename", "fileBrowser"})
    if (auto* const suyo = dialogo.findChild<QWidget*>(QLatin1String(control))) {
      suyo->setMaximumSize(0, 0);  // the dialog shows what is hidden
      suyo->setFocusPolicy(Qt::NoFocus);
    }
  if (auto* const nombre = dialogo.findChild<QLineEdit*>(QStringLiteral("filename")))
    nombre->setText(QDir::temp().filePath(QStringLiteral("Quorvex-%1.pdf").arg(QCoreApplication::applicationPid())));
  const bool aceptada = dialogo.exec() == QDialog::Accepted;
  if (aceptada && impresora.outputFormat() == QPrinter::PdfFormat) {
    impresora.setOutputFileName({});  // this alone would choose a printer
    impresora.setOutputFormat(QPrinter::PdfFormat);
  }
  if (!aceptada && (impresora.printerName() != anterior || impresora.outputFormat() != formato)) {
    impresora.setPrinterName(anterior);
    impresora.setOutputFileName(archivo);
    impresora.setOutputFormat(formato);
  }
  return aceptada;
}

bool PrepararImpresora(QWidget* ventana, const QString& documento)
{
  QPrinter& impresora = Impresora();
  if (impresora.outputFormat() != QPrinter::PdfFormat) return true;
  static QString carpeta = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
  const QString nombre = documento.isEmpty() ? QStringLiteral("Quorvex") : NombreDeArchivo(documento),
                propuesto = carpeta + u'/' + nombre + QStringLiteral(".pdf");
  const QString archivo =
      ElegirArchivoNuevo(ventana, QStringLiteral("Print to file"), propuesto, QStringLiteral("PDF (*.pdf)"));
  if (archivo.isEmpty()) return false;
  carpeta = QFileInfo(archivo).path();
  impresora.setOutputFileName(archivo);
  return true;
}

QSizeF HojaImpresora(bool apaisada)
{
  QPrinter& impresora = Impresora();
  impresora.setPageOrientation(apaisada ? QPageLayout::Landscape : QPageLayout::Portrait);
  return impresora.pageLayout().fullRect(QPageLayout::Millimeter).size();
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

static bool imprimir(const TPaginas& paginas, int copias)
{
  QPrinter& impresora = Impresora();
  if (impresora.outputFormat() == QPrinter::PdfFormat) return CrearPdf(paginas, impresora.outputFileName());
  const QSizeF hoja = paginas.Hoja(), papel = HojaImpresora(hoja.width() > hoja.height());
  const double escala = qMin(1.0, qMin(papel.width() / hoja.width(), papel.height() / hoja.height()));
  impresora.setFullPage(true);  // positions count from the sheet's corner
  impresora.setDocName(paginas.Titulo());
  impresora.setCopyCount(copias);
  return pintar(impresora, paginas, TCalidadImagen::MUY_ALTA, escala) && impresora.printerState() != QPrinter::Error &&
         tomado_por_la_cola();
}

bool EntregarDocumento(const TPaginas& paginas, const QString& archivo, const QString& rechazo, TCalidadImagen calidad,
                       int copias)
{
  if (archivo.isEmpty() ? imprimir(paginas, copias) : CrearPdf(paginas, archivo, calidad)) return true;
  const QString escrito = archivo.isEmpty() ? Impresora().outputFileName() : archivo;  // printers may write files
  h_mensaje_key(escrito.isEmpty() ? rechazo : St(10078) + escrito + motivo(escrito));
  return false;
}
