#include "printing/archivos_pdf.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

QString ArchivoVistaPrevia()
{
  return u"Document%1.pdf"_s.arg(numero_sesion);
}

QImage LeerMembrete(const QString& archivo)
{
  if (archivo.isEmpty()) return {};
  const QImage membrete(RutaReal(archivo));
  if (membrete.isNull()) h_mensaje_key(St(10076) + archivo);
  return membrete;
}
