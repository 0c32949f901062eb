// Delivery notes, invoices and purchase orders by e-mail.
#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/emision.h"

namespace
{
bool redactar(const TEmision& emision, const TCartaElegida& carta, bool con_socio, TMensajeDocumento& mensaje)
{
  QString cuerpo;
  if (!LeerMensajeDocumento(emision.Tipo(), carta.version, cuerpo)) {
    h_mensaje_key("The message was not sent, because its text cannot be read.");
    return false;
  }
  mensaje.cuerpo = cuerpo.split('\n');
  mensaje.asunto = mensaje.nombre_pdf = TituloDocumento(emision.documento(), carta.version);
  if (con_socio) mensaje.asunto += " - " + emision.documento().socio;
  return true;
}

bool crear_pdf(const TEmision& emision, const TCartaElegida& carta, const QString& archivo)
{
  TImpresionDocumento impresion = emision.Impresion(carta.version);
  impresion.archivo = archivo;
  impresion.calidad = carta.calidad;
  return ImprimirFacturaAlbaran(impresion);
}
}

bool EnviarDocumentoPorCorreo(trelacion r, const QString& codigo)
{
  TEmision emision(r, codigo);
  if (!emision) return false;
  const int tipo = emision.Tipo();
  bool anotado = false;
  TEnvioDocumento envio;
  envio.destinatarios = DireccionesSocio(emision.Socio());
  if (envio.destinatarios.isEmpty())
    envio.sugerencia = "The card has no e-mail address yet. Fill one in there, and the next message proposes it.";
  // A delivery note may go to the company's own store too.
  if (r == ral)
    for (const QString& propia : CuentasCorreoEmpresas()) envio.destinatarios.append({propia, 0});
  envio.versiones = LeerVersionesImpreso(tipo);
  envio.version = VersionImpresoPorDefecto(tipo);
  envio.que_pdf = emision.PorClase(10699, 10700, 11090);
  envio.en_asunto = emision.PorClase(10701, 10701, 11091);
  envio.preguntar = [&] { return emision.Preguntar(St(10587)); };
  envio.redactar = [&](const TCartaElegida& carta, bool con_socio, TMensajeDocumento& mensaje) {
    return redactar(emision, carta, con_socio, mensaje);
  };
  envio.crear_pdf = [&](const TCartaElegida& carta, const QString& archivo) {
    return crear_pdf(emision, carta, archivo);
  };
  envio.configurar = [tipo](const QString& version) { ConfigurarFacturaAlbaran(tipo, version); };
  envio.enviado = [&] { anotado = emision.Anotar(TPasoDocumento::IMPRESO); };
  return EnviarDocumento(envio) && anotado;
}
