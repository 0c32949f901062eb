#include "printing/archivos_pdf.h"

#include <QDesktopServices>
#include <QUrl>

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

QString ArchivoVistaPrevia()
{
  return u"Document%1.pdf"_s.arg(numero_sesion);
}

QString NombreDeArchivo(QString texto)
{
  for (QChar& c : texto)
    if (c < u' ' || u"/\\:*?\"<>|"_s.contains(c)) c = u'-';
  return texto.trimmed();
}

bool MostrarPdf(const QString& archivo)
{
  if (QDesktopServices::openUrl(QUrl::fromLocalFile(RutaReal(archivo)))) return true;
  h_mensaje_key(u"No program for PDF files answered."_s);
  return false;
}
