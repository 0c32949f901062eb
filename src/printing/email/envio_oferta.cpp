/*
 * Offers quotes by e-mail: it fills a TEnvioDocumento with proposals and functions, and leaves the
 * rest to the common send window. Permission, quotes and risk are checked before anything is
 * shown. The functions hold local variables of EnviarOferta by reference, which works because
 * EnviarDocumento shows the window modally and they are called while those variables still live.
 * Making the PDF hands over the list of jobs that is marked as listed after the server has taken
 * the message.
 */
#include "printing/email/envio_oferta.h"

#include "admin/admin.h"
#include "printing/email/carta_texto.h"
#include "printing/email/envio_documento.h"
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"
#include "printing/propuesta_oferta.h"

using namespace Qt::StringLiterals;

namespace
{
TRegistro cliente(const TPropuestaOferta& propuesta)
{
  return {rcl, u"Código"_s, propuesta.codigo_cliente};
}

TOferta oferta(const QStringList& presupuestos, const TCartaElegida& carta)
{
  // A typed address comes with contact 0; the offer then gets contact 1.
  return {.presupuestos = presupuestos,
          .version = carta.version,
          .iva = {carta.con_iva, carta.porcentaje_iva},
          .con_suma = carta.con_suma,
          .contacto = std::max(carta.contacto, 1),
          .calidad = carta.calidad,
          .vista_previa = true};  // listed when the server has taken it
}

bool redactar(const TPropuestaOferta& propuesta, qsizetype cuantos, const TCartaElegida& carta, bool con_cliente,
              TMensajeDocumento& mensaje)
{
  topciones_oferta opciones;
  LeerOpcionesOferta(carta.version, opciones);
  QString cuerpo;
  // The text is read before mensaje is touched, so a failure leaves the message as it was.
  if (!LeerTextoVersion(texto_oferta::CUERPO, carta.version, cuerpo)) {
    h_mensaje_key(u"The message was not sent, because its text cannot be read: "_s + texto_oferta::CUERPO + u'_' +
                  carta.version + u".tu"_s);
    return false;
  }
  mensaje.cuerpo = cuerpo.split(u'\n');
  mensaje.nombre_pdf = opciones.NOMBRE_PRESUPUESTO + u' ' + propuesta.numero;
  mensaje.asunto = opciones.TEXTO_ASUNTO + u' ' + propuesta.trabajo + u" (Ref. "_s + propuesta.numero;
  // The parenthesis opened above is closed at the end, whatever goes in between. Three quotes with
  // the customer included end in "(Ref. 1234 [+2] - Acme)".
  if (cuantos > 1) mensaje.asunto += u" [+"_s + QString::number(cuantos - 1) + u']';
  if (con_cliente) mensaje.asunto += u" - "_s + propuesta.cliente;
  mensaje.asunto += u')';
  return true;
}

bool como_texto(const QStringList& presupuestos, const TCartaElegida& elegida, QStringList& lineas)
{
  topciones_oferta opciones;
  LeerOpcionesOferta(elegida.version, opciones);
  // Lines of text have no place for a letterhead, so its file is taken out of the options before
  // the letter is read.
  opciones.ARCHIVO_MEMBRETE.clear();
  TCartaOferta carta;
  if (!LeerCartaOferta(oferta(presupuestos, elegida), opciones, carta)) return false;
  lineas = CartaEnTexto(carta, opciones);
  return true;
}
}

bool EnviarOferta(const QStringList& presupuestos)
{
  if (!TienePermiso(tarea::PRE, derecho::PRECIOS)) {
    h_mensaje_key(St(10217));
    return false;
  }
  TPropuestaOferta propuesta;
  // The order matters: the risk is judged on the proposal that ProponerOferta fills in, and the
  // first refusal ends it.
  if (!PuedeOfrecer(presupuestos) || !ProponerOferta(presupuestos, propuesta) || !RiesgoOfertaAceptable(propuesta))
    return false;

  QList<TTrabajoOferta> nombrados;  // by the last PDF file, which is the one that leaves
  TEnvioDocumento envio;
  envio.destinatarios = DireccionesSocio(cliente(propuesta));
  if (envio.destinatarios.isEmpty())
    envio.sugerencia =
        u"The customer's card has no e-mail address yet. Fill it in, and the next message proposes it."_s;
  else if (presupuestos.size() == 1)
    envio.sugerencia = St(1010);
  envio.versiones = propuesta.versiones;
  envio.version = propuesta.version;
  envio.que_pdf = St(11191);
  envio.en_asunto = St(10701);
  // Passed as a function and not as a value, because the answer depends on the version, which the
  // user can still change.
  envio.opciones = {[&](const QString& version) { return OfertaConIva(version, propuesta.codigo_cliente); },
                    propuesta.puede_sumar, propuesta.iva.porcentaje};
  envio.redactar = [&](const TCartaElegida& carta, bool con_cliente, TMensajeDocumento& mensaje) {
    return redactar(propuesta, presupuestos.size(), carta, con_cliente, mensaje);
  };
  envio.preguntar = [&] { return OfertaLibre(presupuestos); };
  envio.crear_pdf = [&](const TCartaElegida& carta, const QString& archivo) {
    TOferta pdf = oferta(presupuestos, carta);
    // Only an offer that can be summed changes this setting. Otherwise a choice that was not open
    // to the user would overwrite it.
    if (propuesta.puede_sumar) suma_oferta_elegida = carta.con_suma;
    pdf.archivo = archivo;
    return a_imprimir_oferta_cliente(pdf, &nombrados);
  };
  envio.como_texto = [&](const TCartaElegida& carta, QStringList& lineas) {
    return como_texto(presupuestos, carta, lineas);
  };
  envio.configurar = ConfigurarOferta;
  // Marking waits for the server: a PDF that was made but did not leave lists nothing.
  envio.enviado = [&] { MarcarPresupuestosListados(nombrados); };
  return EnviarDocumento(envio);
}
