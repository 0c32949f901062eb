#include "printing/documents/factura_albaran.h"

#include "common/Txt.h"
#include "printing/archivos_pdf.h"
#include "printing/carta_oferta.h"
#include "printing/documents/documento_impreso.h"
#include "printing/oferta.h"
#include "ui/impresora.h"

using namespace Qt::StringLiterals;

QString NombreDocumento(trelacion r, const QString& codigo)
{
  return St(r == rfa ? 10131 : r == ral ? 616 : 188).trimmed() + u' ' + codigo;
}

bool ImprimirFacturaAlbaran(const TImpresionDocumento& impresion)
{
  if (impresion.archivo.isEmpty() &&
      !PrepararImpresora(QApplication::activeWindow(), NombreDocumento(impresion.relacion, impresion.codigo)))
    return false;
  const TEspera cursor;
  TDatosDocumento datos;
  if (!LeerDatosDocumento(impresion.relacion, impresion.codigo, datos)) {
    h_mensaje_key(St(10120) + impresion.codigo);
    return false;
  }
  const int tipo = TipoImpresoDocumento(datos.documento);
  topciones_factura_albaran opciones;
  LeerOpcionesFacturaAlbaran(tipo, impresion.version.isEmpty() ? VersionImpresoPorDefecto(tipo) : impresion.version,
                             opciones);
  datos.membrete = LeerMembrete(opciones.ARCHIVO_MEMBRETE);
  QSizeF hoja = HojaDeSalida(opciones.FORMATO_PAGINA, impresion.archivo);
  if (hoja.width() < opciones.X_IMPORTE) hoja = HojaDeFormato(opciones.FORMATO_PAGINA);  // printed smaller, but whole
  TDocumento documento = DocumentoFacturaAlbaran(ComponerContenido(datos, tipo, opciones), opciones, hoja);
  if (impresion.archivo.isEmpty()) documento.titulo.prepend(u"Quorvex - "_s);  // the printer's queue shows it
  return EntregarDocumento(TPaginas(documento), impresion.archivo, u"The printer did not take the document."_s,
                           impresion.calidad, qMax(1, impresion.copias));
}

int TipoImpresoDocumento(const TDocumentoComercial& documento)
{
  if (documento.EsFactura()) return impreso::FACTURA;
  const int valorado = documento.EsAlbaran() ? impreso::ALBARAN_VALORADO : impreso::PEDIDO_VALORADO;
  return documento.valorado ? valorado : valorado + 1;
}

QString TituloDocumento(const TDocumentoComercial& documento, const QString& version)
{
  topciones_factura_albaran opciones;
  LeerOpcionesFacturaAlbaran(TipoImpresoDocumento(documento), version, opciones);
  return TituloDocumento(documento, opciones);
}

namespace
{
// With and without prices a document has one text.
QString texto_mensaje(int tipo)
{
  return texto_oferta::CUERPO + TipoImpresoANombreSinValorar(tipo);
}
}

bool LeerMensajeDocumento(int tipo, const QString& version, QString& texto)
{
  return LeerTextoVersion(texto_mensaje(tipo), version, texto);
}

bool EscribirMensajeDocumento(int tipo, const QString& version, const QString& texto)
{
  return EscribirTextoVersion(texto_mensaje(tipo), version, texto);
}
