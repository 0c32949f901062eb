/*
 * Starts the sending of a document and prepares addresses for it. The mail server is settled
 * before the send window opens, and the window's answer is the result. Addresses come from the
 * numbered fields of a partner's card, and lists with names in them are cut down to bare addresses
 * before the mail program gets them.
 */
#include "printing/email/envio_documento.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "printing/email/UnitEnviarMensaje.h"

using namespace Qt::StringLiterals;

bool EnviarDocumento(const TEnvioDocumento& envio)
{
  if (nombre_servidor_correo.isEmpty() &&
      h_pregunta("Email", "Mail server", "No mail server is set yet, so documents cannot leave as PDF. Set it now?"))
    EditarConfiguracion(pagina_configuracion::SERVIDOR_CORREO);
  // The settings may have been left without a server. The window then opens only if the letter can
  // go as text.
  if (nombre_servidor_correo.isEmpty() && !envio.como_texto) return false;
  TFormEnviarMensaje ventana(envio);
  ventana.MostrarModal();
  return ventana.Enviado;
}

bool AbrirProgramaCorreo(const QString& destinatarios, const QString& asunto, const QStringList& cuerpo)
{
  const auto codificar = [](const QString& texto, const char* salvo = "") {
    return QString::fromLatin1(QUrl::toPercentEncoding(texto, salvo));
  };
  QStringList direcciones;
  for (const QString& direccion : DireccionesSinNombres(destinatarios)) direcciones << codificar(direccion, "@");
  // Every part has been encoded on its own, so an "&" in the subject cannot begin a new field,
  // while the commas between addresses stay separators.
  return QDesktopServices::openUrl(QUrl(u"mailto:"_s + direcciones.join(u',') + u"?subject="_s + codificar(asunto) +
                                            u"&body="_s + codificar(cuerpo.join(u"\r\n"_s)),
                                        QUrl::StrictMode));
}

QList<TEnvioDocumento::TDireccion> DireccionesSocio(const TRegistro& socio)
{
  QList<TEnvioDocumento::TDireccion> lista;
  for (int i = 1; socio && i <= 9; ++i) {
    const QString parte = i == 1 ? u"e-mail"_s : u"e-mail "_s + QString::number(i);
    if (!indice_parte_relacion_por_nombre(socio.relacion(), parte)) break;  // suppliers have fewer
    const QString correo = socio.texto(parte).trimmed();
    // The number of the field is kept, so an empty "e-mail 2" does not turn address 3 into 2.
    if (!correo.isEmpty()) lista.append({correo, i});
  }
  return lista;
}

// The bare addresses of "Acme Printing, Inc. <ann@acme.com>, bob@acme.com".
QStringList DireccionesSinNombres(const QString& destinatarios)
{
  QStringList lista;
  for (const QString& texto : destinatarios.split(QRegularExpression(u"[,;]"_s)))
    if (texto.contains(u'@')) lista << (texto.contains(u'<') ? coger_funcion(texto, u'<', u'>') : texto).trimmed();
  return lista;
}
