#include "empresa_prueba.h"

TEST_F(empresa, ANewInstallationHasItsFirstRecords)
{
  EXPECT_TRUE(nueva);
  for (const ttabla_programa& tabla : TablasPrograma()) EXPECT_GT(*tabla.relacion, 0) << tabla.codigo;
  for (trelacion r : {rcf, rca, rsl, rem, rper, rus, rti, rti2, rpro}) EXPECT_FALSE(r_vacia(r));
  EXPECT_EQ(moneda_primaria, "Euros");

  anadir(rcl, {{"Código", "77"}, {"Nombre", "Ñandú & Cía"}});
  cerrar();
  abrir();
  EXPECT_FALSE(nueva);
  EXPECT_EQ(parte(rcl, "Código", "77", "Nombre"), "Ñandú & Cía");
}

namespace
{
// Opens the data and says whether the program could go on.
bool abre(bool& motor)
{
  bool nueva, ok;
  AbrirDatos({}, motor, nueva, ok);
  return ok;
}
}

TEST_F(empresa, WithoutTheDataFolderTheUserDecides)
{
  cerrar();
  const QString lejos = carpeta + "/no_hay";
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", lejos);
  // "Try again", then not: the workstation's own data hold nobody's work, so there is nothing else to open.
  usuario.Responder(true);
  usuario.Responder(false);
  usuario.Responder(false);
  EXPECT_FALSE(abre(abierta));
  const QString falta = St(10306) + lejos + "/. " + St(12061);
  EXPECT_EQ(usuario.mensajes(), (QStringList{falta, falta, St(12073)}));
  EXPECT_FALSE(QFile::exists(lejos));

  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", "");
  abrir();
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Antes"}});
  cerrar();
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", lejos);
  usuario.Responder(false);
  usuario.Responder(true);  // the workstation's data
  abrir();
  EXPECT_EQ(carpeta_datos_ausente, lejos + "/");
  EXPECT_TRUE(path_servidor.isEmpty());
  EXPECT_EQ(r_cardinal(rcl), 1);
}

// Who may see what stands in it: without it the program stays closed, unless there is nothing to see yet.
TEST_F(empresa, WithoutItsSettingsACompanyDoesNotOpen)
{
  cerrar();
  for (const QByteArray& danado : {QByteArray(), QByteArray(2000, '\0')}) {
    ASSERT_TRUE(ReemplazarArchivo(carpeta + "/config.cfg", danado));
    EXPECT_FALSE(abre(abierta));
    EXPECT_EQ(usuario.mensajes().last(), St(12064) + carpeta + "/config.cfg");
    cerrar();
  }
  ASSERT_TRUE(QFile::remove(carpeta + "/config.cfg"));
  EXPECT_FALSE(abre(abierta));
  cerrar();
  EXPECT_FALSE(QFile::exists(carpeta + "/config.cfg"));
}

// An old company is no new one, which would be offered the sample's records in place of its own.
TEST_F(empresa, WithoutItsConfigurationRecordACompanyDoesNotOpen)
{
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Own customer"}});
  cerrar();
  ASSERT_TRUE(QFile::remove(carpeta + "/cf.vab"));
  bool ok;
  AbrirDatos({}, abierta, nueva, ok);
  EXPECT_FALSE(ok || nueva);
  EXPECT_EQ(usuario.mensajes().last(), St(12064) + carpeta + "/cf.vab");
  cerrar();
}

TEST_F(empresa, TheSampleCompanyIsAddedToTheData)
{
  bool ok;
  CargarEmpresaEjemplo(true, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(parte(rcl, "Código", "2", "Nombre"), "Harbour View Hotel");
  FormPrincipal->CargarListas();
  EXPECT_TRUE(FormPrincipal->ListaNombresClientes.contains("Town Museum"));
  EXPECT_TRUE(FormPrincipal->ListaTiposBobina.contains("Web offset"));
  EXPECT_FALSE(FormPrincipal->ListaTiposHoja.contains("Web offset"));
  EXPECT_EQ(FormPrincipal->ListaFormatosAcabado.last(), St(11264));
}

// A message may stand there for long after the data were replaced. Its session would hinder everybody for two days.
TEST_F(empresa, ASessionThatHasEndedIsNotRenewed)
{
  RenovarSesion();
  EXPECT_EQ(NumeroArchivos("RT*.sis"), 1);
  cerrar();
  RenovarSesion();
  EXPECT_EQ(NumeroArchivos("RT*.sis"), 0);
}
