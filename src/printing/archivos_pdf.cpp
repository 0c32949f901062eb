#include "printing/archivos_pdf.h"

#include <QStorageInfo>

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/impresora.h"

using namespace Qt::StringLiterals;

QString ArchivoVistaPrevia()
{
  return u"Document%1.pdf"_s.arg(numero_sesion);
}

namespace
{
// Why a file cannot be written; mostly another program has it open.
QString motivo(const QString& archivo)
{
  const QFileInfo carpeta(QFileInfo(RutaEscritura(archivo)).path());
  if (!carpeta.isDir()) return u". The folder is not there."_s;
  if (!carpeta.isWritable()) return u". You may not write into this folder."_s;
  constexpr qint64 poco = 1 << 20;
  return QStorageInfo(carpeta.filePath()).bytesAvailable() < poco ? u". The disk is full."_s : St(10079);
}
}

bool EntregarDocumento(const TPaginas& paginas, const QString& archivo, const QString& rechazo, TCalidadImagen calidad,
                       int copias)
{
  if (archivo.isEmpty() ? Imprimir(paginas, copias) : CrearPdf(paginas, archivo, calidad)) return true;
  const QString escrito = archivo.isEmpty() ? Impresora().outputFileName() : archivo;  // printers may write files
  h_mensaje_key(escrito.isEmpty() ? rechazo : St(10078) + escrito + motivo(escrito));
  return false;
}

QImage LeerMembrete(const QString& archivo)
{
  if (archivo.isEmpty()) return {};
  const QImage membrete(RutaReal(archivo));
  if (membrete.isNull()) h_mensaje_key(St(10076) + archivo);
  return membrete;
}
