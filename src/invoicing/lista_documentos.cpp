#include "invoicing/lista_documentos.h"

#include "common/Txt.h"
#include "invoicing/ventanas.h"

bool TListaDocumentos::Apuntar(const QString& codigo) const
{
  return ApuntarPorParte(relacion, clave, codigo);
}

QString TListaDocumentos::Totales(const TCifrasRegistro& suma, int n, int elegidas) const
{
  return SumaYMedia(suma, n, elegidas);
}

void TListaDocumentos::OrdenarDocumentos(const QStringList& por_fecha, const QString& estados)
{
  for (const QString& columna : por_fecha) OrdenarPorFecha(columna);
  OrdenarPorEstado(estados);
  ListView->PonerCriterios(parte_fecha, {parte_fecha, clave});
}

QChar TListaDocumentos::EstadoElegido() const
{
  return ListView->NumeroSeleccionadas() == 1 ? Cifras(ListView->Seleccionada()).estado : QChar();
}

void TListaDocumentos::Entregar(bool (*entrega)(trelacion, const QString&))
{
  if (ListView->NumeroSeleccionadas() == 1 && SonLosElegidos()) entrega(relacion, ListView->IdSeleccionada());
}

void TListaDocumentos::Avisar(TResultadoDocumento resultado, const QString& codigo)
{
  if (resultado == TResultadoDocumento::NO_ESTA)
    DocumentoBorrado(relacion, codigo);
  else
    DocumentoCambiado(relacion, codigo);
  ListView->setFocus();  // the button just pressed may be off now
  if (resultado == TResultadoDocumento::HECHO) return;
  h_mensaje_key(MotivoDocumento(resultado, relacion == ral   ? TClaseDocumento::ALBARAN
                                           : relacion == rfa ? TClaseDocumento::FACTURA
                                                             : TClaseDocumento::PEDIDO));
}
