#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/servidor_correo.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

namespace
{
bool enviar(const QString& puerto, const QString& para, const QString& contrasena = u"secreto"_s,
            const QString& adjunto = {}, const QString& servidor = u"localhost"_s)
{
  return EnviarCorreoStringList(para, u"\"Pérez, Luis\" <luis@cliente.test>"_s, u"archivo@casa.test"_s,
                                u"ana@casa.test"_s, u"Presupuesto nº 12 sobres\r\nBcc: intruso@mal.test"_s, servidor,
                                puerto, contrasena.isEmpty() ? QString() : u"ana"_s, contrasena, adjunto,
                                {u"Señores:"_s, u"."_s, u"Saludos"_s}, 10);
}
}  // namespace

// The test servers are of the house: they get the password in the clear when they cannot encrypt, others never.
TEST(Correo, AnUnencryptedPasswordDoesNotLeaveTheHouse)
{
  for (const char* ip : {"127.0.0.1", "10.1.2.3", "192.168.0.4", "172.16.0.1", "172.31.9.9", "169.254.1.1", "::1",
                         "fd12:3456::1", "fe80::1", "::ffff:10.0.0.1"})
    EXPECT_TRUE(EsDireccionPrivada(ip)) << ip;
  for (const char* ip : {"8.8.8.8", "172.32.0.1", "192.169.0.1", "110.1.2.3", "2001:db8::1", "::ffff:8.8.8.8", ""})
    EXPECT_FALSE(EsDireccionPrivada(ip)) << ip;
}

TEST(Correo, ItArrivesWholeEncryptedAndHidesItsBlindCopy)
{
  TServidorCorreo servidor(true);
  ASSERT_FALSE(servidor.puerto.isEmpty());
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s)) << "a server that nobody vouches for got the password";
  EXPECT_TRUE(motivo_correo.contains(u"self-signed"_s)) << motivo_correo.toStdString();

  qputenv("SSL_CERT_FILE", QFileInfo(u"correo.pem"_s).absoluteFilePath().toUtf8());
  const auto fin = qScopeGuard([] { qunsetenv("SSL_CERT_FILE"); });
  QByteArray pdf;
  for (int i = 0; i < 5000; i++) pdf += char(i * 7);
  ASSERT_TRUE(ReemplazarArchivo(u"Factura.pdf"_s, pdf));
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, u"secreto"_s, {}, u"127.0.0.1"_s));
  EXPECT_TRUE(motivo_correo.contains(u"bears the name localhost"_s)) << motivo_correo.toStdString();
  ASSERT_TRUE(enviar(servidor.puerto, u"uno@cliente.test, Acme Printing, Inc. <dos@cliente.test>"_s, u"secreto"_s,
                     u"Factura.pdf"_s));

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
  EXPECT_TRUE(cabeceras.contains(u"\"Acme Printing, Inc.\" <dos@cliente.test>"_s));
  EXPECT_TRUE(texto.contains(u"Se=C3=B1ores:"_s));
  EXPECT_TRUE(QString(texto).remove(u"\r\n"_s).contains(QString::fromLatin1(pdf.toBase64())));
}

TEST(Correo, OldServersAndFailures)
{
  TServidorCorreo servidor(false);
  ASSERT_FALSE(servidor.puerto.isEmpty());
  EXPECT_TRUE(enviar(servidor.puerto, u"uno@cliente.test"_s));
  EXPECT_FALSE(servidor.mensaje()["cifrado"].toBool(true));

  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, u"otra"_s)) << "refused login";
  EXPECT_TRUE(motivo_correo.contains(u"the password: 535 "_s)) << motivo_correo.toStdString();
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, {})) << "no login in the settings";
  EXPECT_FALSE(correo_rechazado) << "the settings cure that";
  EXPECT_TRUE(motivo_correo.contains(u": 530 "_s)) << motivo_correo.toStdString();
  EXPECT_FALSE(enviar(servidor.puerto, u"nadie@cliente.test"_s)) << "refused recipient";
  EXPECT_TRUE(correo_rechazado);
  EXPECT_TRUE(motivo_correo.contains(u"nadie@cliente.test: 550 no such user"_s)) << motivo_correo.toStdString();
  EXPECT_FALSE(enviar(servidor.puerto, u"lleno@cliente.test"_s)) << "refused message";
  EXPECT_TRUE(correo_rechazado);
  EXPECT_TRUE(motivo_correo.endsWith(u"this message: 552 Message too big for mailbox"_s))
      << motivo_correo.toStdString();
  EXPECT_FALSE(enviar(servidor.puerto, u"uno@cliente.test"_s, u"secreto"_s, u"NoEsta.pdf"_s)) << "missing attachment";
  EXPECT_FALSE(enviar(u"1"_s, u"uno@cliente.test"_s)) << "no server";
}
