#include "printing/archivos_pdf.h"

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/impresora.h"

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

bool EntregarDocumento(const TPaginas& paginas, const QString& archivo, const QString& rechazo, TCalidadImagen calidad)
{
  if (archivo.isEmpty() ? Imprimir(paginas) : CrearPdf(paginas, archivo, calidad)) return true;
  const QString escrito = archivo.isEmpty() ? Impresora().outputFileName() : archivo;  // printers may write files
  h_mensaje_key(escrito.isEmpty() ? rechazo : St(10078) + escrito + St(10079));
  return false;
}
