// Offers by e-mail, from the window to the server.
#include <QTest>

#include "admin/admin.h"
#include "estimation/pru.h"
#include "printing/printing.h"
#include "quotes/wizard/asistente.h"
#include "support/servidor_correo.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Envio : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    QFile::copy(carpeta_recursos() + "/inicial/config.cfg", carpeta_puesto() + "/config.cfg");
    bool ok;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    dialogo_motor = {};
    nombre_servidor_correo = "localhost";
    puerto_servidor_correo = "1";  // nobody listens there
    usuario_servidor_correo = "ana";
    contrasena_servidor_correo = "secreto";
    poner(rcl, "Código", "2", {{"e-mail", ""}, {"e-mail 3", "ann@hotel.test"}, {"Contacto 3", "Ann Lee"}});
    TRespuestasAsistente r;
    r.cliente = LeerParte(rcl, "2", "Nombre");
    r.codigo_cliente = "2";
    r.ejemplares = 1000;
    r.producto = "LEAFLET";
    r.componentes = {{.acabado = "21x10", .tintas = "4+4", .tipo_soporte = "COATED GLOSS", .gramaje = "135"}};
    ASSERT_TRUE(CrearPresupuestoDesdeAsistente(r)) << usuario.mensajes().join('|').toStdString();
    poner(rpr1, "Número", "1", {{"Trabajo", "Menu \"50 % & more\" #1 für Gäste"}});
  }
  void TearDown() override
  {
    nombre_servidor_correo.clear();
    r_vaciar_tabla_relaciones();
  }

  static void poner(trelacion r, const QString& clave, const QString& codigo,
                    std::initializer_list<std::pair<const char*, const char*>> partes)
  {
    bool ok;
    r_apuntar_por_valor_parte_igual(r, clave, codigo, ok);
    tvalor v;
    ASSERT_TRUE(ok && r_leer_valor_apuntado(r, v));
    for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, r, parte, texto);
    r_reemplazar_valor_apuntado(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static QString estado() { return LeerParte(rpr1, "1", "Estado", "Número"); }

  TUsuario usuario;
};

// Takes what would go to the user's mail program.
class TProgramaCorreo
{
public:
  TProgramaCorreo()
  {
    QObject::connect(&m_receptor, &QTextBrowser::sourceChanged, [this](const QUrl& url) { recibido = url; });
    QDesktopServices::setUrlHandler("mailto", &m_receptor, "sourceChanged");
  }
  ~TProgramaCorreo() { QDesktopServices::unsetUrlHandler("mailto"); }
  QUrl recibido;

private:
  QTextBrowser m_receptor;
};
}

TEST_F(Envio, OnlyATakenMessageListsTheQuote)
{
  usuario.AlAbrir("FormEnviarMensaje", [](TVentana& v) {
    Fotografiar(v, "email");
    v.show();
    EXPECT_EQ(v.Texto("ComboBox"), "ann@hotel.test");
    v.ComoUsuario("ComboBoxRemitentePDF", "nobody");
    v.ComoUsuario("ButtonAceptar");
    v.ComoUsuario("ComboBoxRemitentePDF", "shop@print.test");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible()) << "what was typed is still there";
  });
  EXPECT_FALSE(EnviarOferta({"1/1"}));
  EXPECT_EQ(estado(), "E");
  EXPECT_EQ(usuario.mensajes().size(), 2) << usuario.mensajes().join('|').toStdString();

  TServidorCorreo servidor(false);
  puerto_servidor_correo = servidor.puerto;
  usuario.AlAbrir("FormEnviarMensaje", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxRemitentePDF"), "shop@print.test") << "the last sender";
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EnviarOferta({"1/1"})) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(estado(), "L");
  const QJsonObject mensaje = servidor.mensaje();
  EXPECT_EQ(mensaje["para"].toVariant().toStringList(), (QStringList{"ann@hotel.test", "shop@print.test"}));
  EXPECT_TRUE(mensaje["texto"].toString().contains("application/pdf"));
}

TEST_F(Envio, TheMailProgramGetsTheWholeLetter)
{
  TProgramaCorreo programa;
  usuario.AlAbrir("FormEnviarMensaje", [](TVentana& v) {
    v.ComoUsuario("CheckBoxPDF", "N");
    EXPECT_FALSE(v.Visible("ComboBoxRemitentePDF"));
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_FALSE(EnviarOferta({"1/1"}));
  EXPECT_EQ(estado(), "E");
  EXPECT_EQ(programa.recibido.path(), "ann@hotel.test");
  const QUrlQuery partes(programa.recibido);
  const QString letra = partes.queryItemValue("body", QUrl::FullyDecoded);
  if (qEnvironmentVariableIsSet("QUORVEX_FOTOS")) qInfo().noquote() << letra;
  for (const char* texto : {"Menu \"50 % & more\" #1 für Gäste", "135 g/m²", "1.000"})
    EXPECT_TRUE(letra.contains(texto)) << texto << '\n' << letra.toStdString();
  EXPECT_TRUE(partes.queryItemValue("subject", QUrl::FullyDecoded).contains("50 % & more\" #1"));
}

// The card has both; only Joe is meant. Who is refused is named, and the settings are not blamed.
TEST_F(Envio, WhoIsTypedAloneIsWrittenToAlone)
{
  poner(rcl, "Código", "2", {{"e-mail 3", "joe@hotel.test, nadie@cliente.test"}});
  TServidorCorreo servidor(false);
  puerto_servidor_correo = servidor.puerto;
  usuario.AlAbrir("FormEnviarMensaje", [this](TVentana& v) {
    v.show();
    v.ComoUsuario("ComboBoxRemitentePDF", "shop@print.test");
    v.ComoUsuario("CheckBoxCopiaRemitente", "N");
    v.ComoUsuario("ComboBox", "nadie@cliente.test; joe@hotel.test");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(
        usuario.mensajes().last().startsWith("The message for nadie@cliente.test; joe@hotel.test has NOT been "
                                             "sent.\n\nThe mail server does not take messages for "
                                             "nadie@cliente.test: 550"))
        << usuario.mensajes().last().toStdString();
    TCombo* para = v.ElCombo("ComboBox");
    para->setFocus();
    para->lineEdit()->selectAll();
    QTest::keyClicks(para->lineEdit(), "joe@hotel.test");
    QWidget* lista = para->completer()->popup();
    QTest::keyClick(lista->isVisible() ? lista : para->lineEdit(), Qt::Key_Tab);
    EXPECT_EQ(v.Texto("ComboBox"), "joe@hotel.test");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EnviarOferta({"1/1"})) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(servidor.mensaje()["para"].toVariant().toStringList(), QStringList("joe@hotel.test"));
}

TEST_F(Envio, VatFollowsTheVersionUntilItIsTicked)
{
  EscribirVariableConfiguracion("OFERTA_ENGLISH", "INCLUIR_IVA", "0");
  EscribirVariableConfiguracion("OFERTA_FRANCAIS", "INCLUIR_IVA", "1");
  const auto mirar = [](TVentana& v) {
    for (const auto& [version, con_iva] : {std::pair("FRANCAIS", false), {"ENGLISH", true}, {"FRANCAIS", false}}) {
      v.ComoUsuario("ComboBoxVersion", version);
      EXPECT_EQ(v.Marcado("CheckBoxIVA"), con_iva) << version;
      EXPECT_EQ(v.Control("ComboBoxIVA")->isEnabled(), con_iva) << version;
    }
    v.ComoUsuario("CheckBoxIVA", "S");
    v.ComoUsuario("ComboBoxVersion", "ENGLISH");
    v.ComoUsuario("ComboBoxVersion", "FRANCAIS");
    EXPECT_TRUE(v.Marcado("CheckBoxIVA"));
  };
  usuario.AlAbrir("FormEnviarMensaje", mirar);
  EnviarOferta({"1/1"});
  usuario.AlAbrir("FormImprimirPresupuesto", mirar);
  ImprimirOferta({"1/1"});
  EXPECT_EQ(usuario.ventanas().size(), 2);
}
