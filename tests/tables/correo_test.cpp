#include <gtest/gtest.h>

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

namespace
{
// A real mail server on the loopback. It writes one line of JSON for each message, takes the login ana/secreto and
// refuses mail for nadie@.
const auto programa_servidor = R"(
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
        print(json.dumps({'de': envelope.mail_from, 'para': envelope.rcpt_tos, 'saludo': session.host_name,
                          'cifrado': session.ssl is not None, 'usuario': getattr(session, 'usuario', ''),
                          'texto': envelope.content.decode('latin-1')}), flush=True)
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

void ejecutar(const QString& programa, const QStringList& argumentos)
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
    const QString certificado = cifrado ? u"correo.pem"_s : QString(), clave = cifrado ? u"correo.key"_s : QString();
    if (cifrado)
      ejecutar(u"openssl"_s,
               {u"req"_s, u"-x509"_s, u"-newkey"_s, u"rsa:2048"_s, u"-nodes"_s, u"-keyout"_s, clave, u"-out"_s,
                certificado, u"-subj"_s, u"/CN=localhost"_s, u"-addext"_s, u"subjectAltName=DNS:localhost"_s});
    m_proceso.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    m_proceso.start(u"/usr/bin/python3"_s,
                    {u"-W"_s, u"ignore"_s, u"-c"_s, QString::fromLatin1(programa_servidor), certificado, clave});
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

bool enviar(const QString& puerto, const QString& para, const QString& contrasena = u"secreto"_s,
            const QString& adjunto = {})
{
  return EnviarCorreoStringList(para, u"\"Pérez, Luis\" <luis@cliente.test>"_s, u"archivo@casa.test"_s,
                                u"ana@casa.test"_s, u"Presupuesto nº 12 sobres\r\nBcc: intruso@mal.test"_s,
                                u"localhost"_s, puerto, u"ana"_s, contrasena, adjunto,
                                {u"Señores:"_s, u"."_s, u"Saludos"_s}, 10);
}
}  // namespace

TEST(Correo, LlegaEnteroCifradoYSinDescubrirLaCopiaOculta)
{
  TServidorCorreo servidor(true);
  ASSERT_FALSE(servidor.puerto.isEmpty());
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s)) << "a server that nobody vouches for got the password";

  qputenv("SSL_CERT_FILE", QFileInfo(u"correo.pem"_s).absoluteFilePath().toUtf8());
  const auto fin = qScopeGuard([] { qunsetenv("SSL_CERT_FILE"); });
  QByteArray pdf;
  for (int i = 0; i < 5000; i++) pdf += char(i * 7);
  ASSERT_TRUE(ReemplazarArchivo(u"Factura.pdf"_s, pdf));
  ASSERT_TRUE(enviar(servidor.puerto, u"uno@cliente.test, Dos <dos@cliente.test>"_s, u"secreto"_s, u"Factura.pdf"_s));

  const QJsonObject mensaje = servidor.mensaje();
  EXPECT_TRUE(mensaje["cifrado"].toBool());
  EXPECT_EQ(mensaje["saludo"].toString(), u"Quorvex"_s);
  EXPECT_EQ(mensaje["usuario"].toString(), u"ana"_s);
  EXPECT_EQ(mensaje["para"].toVariant().toStringList(), (QStringList{u"uno@cliente.test"_s, u"dos@cliente.test"_s,
                                                                     u"luis@cliente.test"_s, u"archivo@casa.test"_s}));
  const QString texto = mensaje["texto"].toString();
  const QString cabeceras = texto.section(u"\r\n\r\n"_s, 0, 0);
  EXPECT_TRUE(cabeceras.contains(u"Subject: Presupuesto no 12 sobres"_s));
  EXPECT_FALSE(cabeceras.contains(u"archivo@casa.test"_s));
  EXPECT_FALSE(cabeceras.contains(u"\nBcc:"_s));
  EXPECT_TRUE(cabeceras.contains(u"luis@cliente.test"_s));
  EXPECT_TRUE(texto.contains(u"Se=C3=B1ores:"_s));
  EXPECT_TRUE(QString(texto).remove(u"\r\n"_s).contains(QString::fromLatin1(pdf.toBase64())));
}

TEST(Correo, ServidorAntiguoYFallos)
{
  TServidorCorreo servidor(false);
  ASSERT_FALSE(servidor.puerto.isEmpty());
  EXPECT_TRUE(enviar(servidor.puerto, u"uno@cliente.test"_s));
  EXPECT_FALSE(servidor.mensaje()["cifrado"].toBool(true));

  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, u"otra"_s)) << "refused login";
  EXPECT_FALSE(enviar(servidor.puerto, u"nadie@cliente.test"_s)) << "refused recipient";
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, u"secreto"_s, u"NoEsta.pdf"_s)) << "missing attachment";
  EXPECT_FALSE(enviar(u"1"_s, u"uno@cliente.test"_s)) << "no server";
}
