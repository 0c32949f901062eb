// A company's data on their way: to a network folder, under another name, into another installation.
#include "admin/copias.h"
#include "admin/traslado.h"
#include "admin/versiones_impreso.h"
#include "empresa_prueba.h"

// Three workstations, each with a folder and a company of its own.
class traslado : public empresa
{
protected:
  void SetUp() override {}

  void en(const char* puesto)
  {
    cerrar();
    carpeta = sitio.filePath(puesto);
    QDir().mkpath(carpeta);
    qputenv("QUORVEX_PUESTO", carpeta.toUtf8());
    QDir::setCurrent(carpeta);
    const bool primera = !QFile::exists(carpeta + "/cf.vab") && !QFile::exists(carpeta + "/config.cfg");
    abrir();
    if (!primera) return;
    anadir(rcl, {{"Código", "1"}, {"Nombre", puesto}});
    QDir().mkpath(carpeta + "/copias");
    EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
    EscribirVariableConfiguracion("OFERTA_ENGLISH", "FORMATO_PAGINA", "A4 297x210");
    PonerMembretePuesto("OFERTA_ENGLISH", QString(puesto) + ".bmp");
  }
  void trabajar_en(const QString& datos)
  {
    usuario.AlAbrir("FormConfigurarInstalacionEnRed", [=](TVentana& v) {
      v.ComoUsuario("EditCarpeta", datos);
      v.ComoUsuario("ButtonAceptar");
      if (v.isVisible()) v.ComoUsuario("ButtonCancelar");
    });
    EditarInstalacionEnRed();
    abierta = false;
  }
  // Customer 1, his notes, and the letterhead that this workstation prints: all bear the name of their company.
  static QString empresa_abierta()
  {
    bool ok;
    const QString notas = LeerArchivo(CarpetaDatos() + "cl/1.txt", ok);
    return parte(rcl, "Código", "1", "Nombre") + ' ' + notas + ' ' +
           LeerMembretePuesto("OFERTA_ENGLISH", LeerVariableConfiguracion("OFERTA_ENGLISH", "ARCHIVO_MEMBRETE", {}));
  }

  QTemporaryDir sitio;
};

TEST_F(traslado, EachWorkstationSeesTheCompanyWhoseFolderItHasChosen)
{
  const QString red = sitio.filePath("red"), nueva = sitio.filePath("nueva");
  QDir().mkpath(red);
  en("GAMMA");
  en("ALPHA");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/cl/1.txt", "owes"));
  usuario.Responder(true);  // copy the data of this workstation
  trabajar_en(red);
  en("BETA");
  trabajar_en(red);
  for (const char* puesto : {"ALPHA", "BETA"}) {
    en(puesto);
    EXPECT_EQ(empresa_abierta(), "ALPHA owes ALPHA.bmp");
  }

  // Leaving brings the workstation's own old data, and only who says so gets them.
  PonerMembretePuesto("OFERTA_ENGLISH", "chosen.bmp");
  trabajar_en({});
  EXPECT_EQ(usuario.mensajes().last(), St(12062));
  en("BETA");
  EXPECT_EQ(empresa_abierta(), "ALPHA owes chosen.bmp");
  usuario.Responder(true);
  trabajar_en({});
  en("BETA");
  EXPECT_EQ(empresa_abierta(), "BETA  BETA.bmp");
  trabajar_en(red);

  // Renamed: "Try again?" and the own data are refused, a folder without tables too.
  cerrar();
  ASSERT_TRUE(QDir().rename(red, nueva));
  for (const char* puesto : {"ALPHA", "BETA"}) {
    for (const bool si : {false, false, true, true}) usuario.Responder(si);
    usuario.Escribir(sitio.path());
    usuario.Escribir(nueva);
    en(puesto);
    EXPECT_TRUE(usuario.mensajes().contains(St(10306) + sitio.path() + "/."));
    EXPECT_EQ(empresa_abierta(), puesto == QString("BETA") ? "ALPHA owes chosen.bmp" : "ALPHA owes ALPHA.bmp");
  }

  en("ALPHA");
  bool ok;
  usuario.Responder(true);
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(sitio.filePath("GAMMA"), ok);
  EXPECT_TRUE(ok);
  abierta = false;
  for (const char* puesto : {"ALPHA", "BETA"}) {
    en(puesto);
    EXPECT_EQ(empresa_abierta(), "GAMMA  GAMMA.bmp");
  }

  en("ALPHA");
  usuario.Responder(true);
  RestaurarCopiaSeguridad(UbicacionCopias() + '/' + CopiasHechas().last(), ok);
  EXPECT_TRUE(ok);
  abierta = false;
  en("BETA");
  EXPECT_EQ(empresa_abierta(), "ALPHA owes chosen.bmp");
}
