#pragma once
// A mail server for tests.
#include <gtest/gtest.h>

#include <QtCore>

// A real mail server on the loopback. It writes one line of JSON for each message, takes the login ana/secreto and
// refuses mail for nadie@ and, once it has read it, for lleno@.
// Only the beginning of long messages: a full pipe would hold the server up.
inline const auto programa_servidor = R"(
import json, logging, socket, ssl, sys, time
from aiosmtpd.controller import Controller
from aiosmtpd.smtp import AuthResult, SMTP

logging.disable()

class Buzon:
    async def handle_RCPT(self, server, session, envelope, address, options):
        if address.startswith('nadie@'):
            return '550 no such user'
        envelope.rcpt_tos.append(address)
        return '250 OK'
    async def handle_DATA(self, server, session, envelope):
        if envelope.rcpt_tos[0].startswith('lleno@'):
            return '552 Message too big for mailbox'
        print(json.dumps({'de': envelope.mail_from, 'para': envelope.rcpt_tos, 'saludo': session.host_name,
                          'cifrado': session.ssl is not None, 'usuario': getattr(session, 'usuario', ''),
                          'texto': envelope.content.decode('latin-1')[:40000]}), flush=True)
        return '250 OK'

def entrar(server, session, envelope, mechanism, datos):
    bien = (datos.login, datos.password) == (b'ana', b'secreto')
    session.usuario = datos.login.decode()
    return AuthResult(success=bien, handled=False)

s = socket.socket(); s.bind(('127.0.0.1', 0)); puerto = s.getsockname()[1]; s.close()
contexto = None
if sys.argv[1]:
    contexto = ssl.create_default_context(ssl.Purpose.CLIENT_AUTH)
    contexto.load_cert_chain(sys.argv[1], sys.argv[2])
class Servidor(Controller):
    def factory(self):
        return SMTP(self.handler, tls_context=contexto, require_starttls=bool(contexto), authenticator=entrar,
                    auth_required=True, auth_require_tls=bool(contexto))
Servidor(Buzon(), hostname='127.0.0.1', port=puerto).start()
print(puerto, flush=True)
sys.stdin.read()
)";

inline void ejecutar(const QString& programa, const QStringList& argumentos)
{
  QProcess proceso;
  proceso.start(programa, argumentos);
  ASSERT_TRUE(proceso.waitForFinished() && proceso.exitCode() == 0) << proceso.readAllStandardError().toStdString();
}

class TServidorCorreo
{
public:
  explicit TServidorCorreo(bool cifrado)
  {
    const QString certificado = cifrado ? QStringLiteral("correo.pem") : QString(),
                  clave = cifrado ? QStringLiteral("correo.key") : QString();
    if (cifrado)
      ejecutar(QStringLiteral("openssl"),
               {QStringLiteral("req"), QStringLiteral("-x509"), QStringLiteral("-newkey"), QStringLiteral("rsa:2048"),
                QStringLiteral("-nodes"), QStringLiteral("-keyout"), clave, QStringLiteral("-out"), certificado,
                QStringLiteral("-subj"), QStringLiteral("/CN=localhost"), QStringLiteral("-addext"),
                QStringLiteral("subjectAltName=DNS:localhost")});
    m_proceso.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    m_proceso.start(QStringLiteral("/usr/bin/python3"),
                    {QStringLiteral("-W"), QStringLiteral("ignore"), QStringLiteral("-c"),
                     QString::fromLatin1(programa_servidor), certificado, clave});
    puerto = QString::fromLatin1(linea()).trimmed();
  }
  ~TServidorCorreo()
  {
    m_proceso.closeWriteChannel();
    if (!m_proceso.waitForFinished(5000)) m_proceso.kill();
    m_proceso.waitForFinished();
  }
  QJsonObject mensaje() { return QJsonDocument::fromJson(linea()).object(); }

  QString puerto;

private:
  QByteArray linea()
  {
    while (!m_proceso.canReadLine())
      if (!m_proceso.waitForReadyRead(20000)) return {};
    return m_proceso.readLine();
  }
  QProcess m_proceso;
};
