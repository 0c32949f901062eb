#include "printing/archivos_pdf.h"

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
