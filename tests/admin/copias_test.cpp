#include "admin/claves.h"
#include "admin/copias.h"
#include "admin/traslado.h"

#include <sys/wait.h>
#include <utime.h>

#include "empresa_prueba.h"
#include "ui/elegir.h"
#include "ui/lista.h"

TEST_F(empresa, ABackupBringsTheDataBackAndKeepsTheFormerOnesSafe)
{
  const QString ubicacion = carpeta + "/copias";
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", ubicacion);
  QDir().mkpath(ubicacion);
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Antes"}});
  QDir().mkpath(carpeta + "/cl");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/cl/1.txt", "notas"));
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok);
  EXPECT_TRUE(copia.endsWith("_C"));
  EXPECT_TRUE(QFile::exists(copia + "/cl/1.txt"));
  EXPECT_TRUE(QDir(copia).entryList({"*.parcial", "*.lck", "*.var", "*.sis", "opots.*"}, QDir::Files).isEmpty());

  anadir(rcl, {{"Código", "2"}, {"Nombre", "Despues"}});
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/cl/1.txt", "otras"));
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/txt/OT/5.txt", "written after the backup"));
  usuario.Responder(true);
  RestaurarCopiaSeguridad(copia, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(usuario.mensajes().last(), St(12019));
  abierta = false;  // the tables are closed

  abrir();
  EXPECT_EQ(r_cardinal(rcl), 1);
  EXPECT_EQ(parte(rcl, "Código", "1", "Nombre"), "Antes");
  EXPECT_EQ(LeerArchivo(carpeta + "/cl/1.txt", ok), "notas");
  EXPECT_FALSE(QFile::exists(carpeta + "/txt/OT/5.txt"));
  EXPECT_EQ(UbicacionCopias(), ubicacion);
  EXPECT_EQ(CopiasHechas().size(), 2);
}

// A colleague saves a job after its header was copied and before its operations are, and deletes another one.
TEST_F(empresa, ABackupHoldsAJobWholeThatChangesMeanwhile)
{
  for (const char* texto : {"77", "78", "79"})
    ASSERT_TRUE(ReemplazarArchivo(carpeta + "/txt/" + texto + ".txt", "before"));
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  bool guardado = false;
  dialogos.espere = [&](const QString&, double fraccion) {
    const double pr2 = 4 / double(TablasPrograma().size() + 1);
    if (guardado || fraccion < pr2) return;
    guardado = true;
    anadir(rpr1, {{"Número", "77"}, {"Variante", "1"}});
    anadir(rpr2, {{"Presupuesto", "77/1"}});
    ASSERT_TRUE(ReemplazarArchivo(carpeta + "/txt/77.txt", "after"));
    ASSERT_TRUE(QFile::remove(carpeta + "/txt/78.txt"));
  };
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  dialogos.espere = {};
  ASSERT_TRUE(ok && guardado);
  for (const char* mitad : {"/pr1.vab", "/pr2.vab"})
    EXPECT_EQ(LeerArchivo(copia + mitad, ok), LeerArchivo(carpeta + mitad, ok)) << mitad;
  EXPECT_GT(QFileInfo(copia + "/pr1.vab").size(), 0);
  EXPECT_EQ(LeerArchivo(copia + "/txt/77.txt", ok), "after");
  EXPECT_FALSE(QFile::exists(copia + "/txt/78.txt"));
  EXPECT_EQ(LeerArchivo(copia + "/txt/79.txt", ok), "before");
}

// The network drops while one table is copied, and is back for the next.
TEST_F(empresa, ABackupTellsOfATableThatCouldNotBeRead)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  anadir(rcl, {{"Código", "1"}});
  const QString datos = carpeta + "/cl.vab", fuera = carpeta + "/fuera";
  dialogos.espere = [&, veces = 0](const QString&, double) mutable {
    ++veces;
    if (veces == 2) QFile::rename(datos, fuera);  // the first one comes before all tables
    if (veces == 3) QFile::rename(fuera, datos);
  };
  QString copia;
  bool ok;
  HacerCopiaSeguridad(false, copia, ok);
  dialogos.espere = {};
  if (QFile::exists(fuera)) QFile::rename(fuera, datos);
  EXPECT_EQ(ok, QFile::exists(copia + "/cl.vab"));
}

// Two programs that end in the same second keep their backups in one folder.
TEST_F(empresa, ABackupLeavesAloneTheOneThatAnotherWorkstationMakes)
{
  const QString ubicacion = carpeta + "/copias";
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", ubicacion);
  QStringList ajenos;
  for (int segundo = 0; segundo < 10; ++segundo) {
    const QString momento = QDateTime::currentDateTime().addSecs(segundo).toString("yyyyMMdd_hhmmss");
    QDir().mkpath(ubicacion + "/Quorvex_" + momento + ".parcial");
    ajenos << ubicacion + "/Quorvex_" + momento + ".parcial/cl.vab";
    ASSERT_TRUE(ReemplazarArchivo(ajenos.last(), "theirs"));
  }
  const QString resto = ubicacion + "/Quorvex_20200101_120000_C.parcial";
  QDir().mkpath(resto);
  // By the disk's clock, which need not be this workstation's.
  const time_t hace_dias = QFileInfo(resto).lastModified().addDays(-3).toSecsSinceEpoch();
  const utimbuf fecha{hace_dias, hace_dias};
  ASSERT_EQ(utime(QFile::encodeName(resto).constData(), &fecha), 0);
  QString copia;
  bool ok;
  HacerCopiaSeguridad(false, copia, ok);
  EXPECT_TRUE(ok);
  EXPECT_FALSE(QDir(resto).exists()) << "broke off long ago";
  for (const QString& archivo : ajenos) EXPECT_EQ(LeerArchivo(archivo, ok), "theirs");
}

// A table that was empty when the backup was made had no data file yet. A session that broke off, which is when
// backups are needed, hinders nobody.
TEST_F(empresa, ABackupBringsBackEmptyTablesTooAfterABrokenSession)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  ASSERT_EQ(r_cardinal(rag), 0);
  QString copia;
  bool ok;
  HacerCopiaSeguridad(false, copia, ok);
  ASSERT_TRUE(ok);
  anadir(rag, {{"Código", "ANA"}});
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/RT7.sis", "1/1/2026 10:00"));
  EXPECT_FALSE(v_unica_ejecucion());
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/RT7.lck", QByteArray()));  // and nobody holds it
  const auto comun = QFile::permissions(carpeta + "/cl.vab") | QFile::WriteGroup;
  QFile::setPermissions(carpeta + "/cl.vab", comun);
  for (const QFileInfo& archivo : QDir(copia).entryInfoList(QDir::Files))  // as on a medium that is only read
    QFile::setPermissions(archivo.filePath(), QFile::ReadOwner | QFile::ReadUser);
  usuario.Responder(true);
  RestaurarCopiaSeguridad(copia, ok);
  ASSERT_TRUE(ok);
  abierta = false;
  abrir();
  EXPECT_EQ(r_cardinal(rag), 0);
  EXPECT_EQ(QFile::permissions(carpeta + "/cl.vab"), comun) << "who could write it still can";
  for (const QFileInfo& archivo : QDir(carpeta).entryInfoList(QDir::Files))
    EXPECT_TRUE(archivo.permission(QFile::WriteOwner)) << qPrintable(archivo.fileName());
}

TEST_F(empresa, WithoutABackupToRestoreNothingIsTouched)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  const QString ida = carpeta + "/copias/Quorvex_20260101_000000";
  bool ok;
  RestaurarCopiaSeguridad(ida, ok);
  EXPECT_FALSE(ok);
  EXPECT_EQ(usuario.mensajes(), QStringList{St(12066) + ida});

  // A folder that the user chose is away: its backups are not made elsewhere.
  QString copia;
  HacerCopiaSeguridad(false, copia, ok);
  EXPECT_FALSE(ok);
  EXPECT_FALSE(QFile::exists(carpeta + "/copias"));
}

TEST_F(empresa, ADamagedBackupIsRefusedOrTellsWhatItLacks)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  for (const char* codigo : {"1", "2"}) {
    anadir(rcl, {{"Código", codigo}});
    anadir(rar, {{"Código", codigo}});
  }
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok);
  const auto al_reponer = [&] {
    RestaurarCopiaSeguridad(copia, ok);  // to a question the user says No
    EXPECT_FALSE(ok);
    return usuario.mensajes().last();
  };
  const QString pregunta = "Backup of " + MomentoCopia(QDir(copia).dirName()) + '.';
  EXPECT_EQ(al_reponer(), pregunta + ' ' + St(12018));
  struct {
    QString archivo;
    std::function<void(const QString&)> danar;
    QString respuesta;
  } const casos[] = {
      {"config.cfg", [](const QString& a) { ReemplazarArchivo(a, QByteArray()); }, St(12074) + copia + "/config.cfg"},
      {"cf.vab", [](const QString& a) { QFile::remove(a); }, St(12074) + copia + "/cf.vab"},
      {"cf.vab", [](const QString& a) { QFile::resize(a, 100); }, St(12074) + copia + "/cf.vab"},
      {"op.vab", [](const QString& a) { QFile::link("op.vab", a); }, St(12074) + copia + "/op.vab"},  // not to be seen
      {"cl.vab", [](const QString& a) { QFile::resize(a, QFileInfo(a).size() - 9); },
       pregunta + " Cut off: " + r_descriptor(rcl)->descripcion + ". " + St(12018)},
      {"ar.vab", [](const QString& a) { QFile::remove(a); },
       pregunta + " Empty in this backup: " + r_descriptor(rar)->descripcion + ". " + St(12018)},
  };
  for (const auto& caso : casos) {
    const QString archivo = copia + '/' + caso.archivo, aparte = archivo + ".aparte";
    if (QFile::exists(archivo)) ASSERT_TRUE(QFile::copy(archivo, aparte));
    if (caso.archivo == "op.vab") QFile::remove(archivo);
    caso.danar(archivo);
    EXPECT_EQ(al_reponer(), caso.respuesta);
    QFile::remove(archivo);
    QFile::rename(aparte, archivo);
  }
  // Where people log in.
  EscribirClaveGeneral("CONTROL_ACCESO", "S");
  EXPECT_EQ(al_reponer(), pregunta + " Access control is off there: nobody will then need a password. " + St(12018));
  ASSERT_TRUE(EscribirClaveLlana(copia + "/config.cfg", "CONTROL_ACCESO", "S"));
  EXPECT_EQ(al_reponer(), pregunta + ' ' + St(12018));
  const QString con_los_suyos = pregunta + " Everybody will then log in with the users and passwords that it holds. ";
  EscribirClaveGeneral("CONTROL_ACCESO", "N");
  EXPECT_EQ(al_reponer(), con_los_suyos + St(12018));
  EscribirClaveGeneral("CONTROL_ACCESO", "S");
  anadir(rus, {{"Nombre", "ANNA"}});
  EXPECT_EQ(al_reponer(), con_los_suyos + St(12018));
  ASSERT_TRUE(QFile::remove(copia + "/us.vab"));
  EXPECT_EQ(al_reponer(), St(12074) + copia + "/us.vab");
  EXPECT_EQ(r_cardinal(rcl), 2);
  EXPECT_EQ(CopiasHechas().size(), 1);
}

// The copy of a backup that broke off, on a stick that is only read.
TEST_F(empresa, AHalfCopiedBackupIsNotMixedWithTheDataOfToday)
{
  const QString ubicacion = carpeta + "/copias";
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", ubicacion);
  QDir().mkpath(ubicacion);
  anadir(rcl, {{"Código", "1"}});
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok);
  for (const char* falta : {"/ar.dft", "/ar.vab"}) QFile::remove(copia + falta);
  anadir(rcl, {{"Código", "2"}});
  anadir(rar, {{"Código", "OF TODAY"}});

  const QString stick = carpeta + "/stick";
  ASSERT_TRUE(QDir().rename(ubicacion, stick) && ReemplazarArchivo(ubicacion, "no folder can be made here"));
  const QByteArray casa = qgetenv("HOME");
  const auto volver = qScopeGuard([&] { qputenv("HOME", casa); });
  qputenv("HOME", carpeta.toUtf8());
  usuario.Responder(true);
  RestaurarCopiaSeguridad(stick + '/' + QDir(copia).dirName(), ok);
  ASSERT_TRUE(ok);
  const QString seguridad = usuario.mensajes().last().section(": ", -1);
  EXPECT_TRUE(QFile::exists(seguridad + "/ar.vab")) << qPrintable(usuario.mensajes().last());
  abierta = false;
  abrir();
  EXPECT_EQ(r_cardinal(rcl), 1);
  EXPECT_EQ(r_cardinal(rar), 0);
}

TEST_F(empresa, AReplacementThatTheProgramDidNotSurviveIsUndoneByTheNextStart)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok);
  anadir(rcl, {{"Código", "1"}});
  const pid_t otro = fork();
  if (otro == 0) {
    usuario.Responder(true);
    SustituirDatos(
        copia, {}, [&](const QString&) -> bool { _exit(QFile::remove(carpeta + "/cl.vab") ? 0 : 1); }, ok);
    _exit(1);
  }
  int fin = -1;
  ASSERT_EQ(waitpid(otro, &fin, 0), otro);
  ASSERT_EQ(fin, 0);
  cerrar();
  usuario.Responder(true);
  abrir();
  EXPECT_EQ(r_cardinal(rcl), 1);
  EXPECT_TRUE(usuario.mensajes().last().endsWith("have been put back."));
  EXPECT_FALSE(QFile::exists(carpeta + "/restaurada.parcial"));

  // A copy of the folder that was taken meanwhile, and has been worked with since.
  anadir(rcl, {{"Código", "2"}});
  EscribirClaveGeneral("CONTROL_ACCESO", "S");
  cerrar();
  QDir().mkpath(carpeta + "/restaurada.parcial");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/restaurada.parcial/anteriores.txt", copia.toUtf8()));
  usuario.Responder(false), usuario.Responder(false);
  const auto dichos = usuario.mensajes().size();
  abrir();
  EXPECT_TRUE(usuario.mensajes().at(dichos).contains("nobody will then need a password. Put them back?"));
  EXPECT_EQ(r_cardinal(rcl), 2);
  EXPECT_FALSE(QFile::exists(carpeta + "/restaurada.parcial"));
}

// Whoever comes with a stick chooses the backup that lies there.
TEST_F(empresa, ABackupChosenAsFolderMeansTheFolderThatItLiesIn)
{
  const QString ubicacion = carpeta + "/Quorvex_Backups", copia = "Quorvex_20260102_120000_C";
  for (const QString& una : {QStringLiteral("Quorvex_20260103_120000"), copia}) QDir().mkpath(ubicacion + '/' + una);
  for (const QString& elegida : {ubicacion + '/' + copia, ubicacion}) {
    const QScopedValueRollback elegir(
        ElegirCarpeta, decltype(ElegirCarpeta)([&](QWidget*, const QString&, const QString&) { return elegida; }));
    usuario.AlAbrir("FormCopiasSeguridad", [&](TVentana& v) {
      v.ComoUsuario("ButtonCarpeta");
      EXPECT_EQ(v.Control<TLista>("ListViewCopias")->IdSeleccionada() == copia, elegida != ubicacion);
    });
    EditarCopiasSeguridad();
    EXPECT_EQ(UbicacionCopias(), ubicacion);
  }
}

// The stick that holds the backup was pulled out.
TEST_F(empresa, AFolderWithoutDataEmptiesNoTable)
{
  anadir(rcl, {{"Código", "1"}});
  const QTemporaryDir lugar;
  EXPECT_THROW(TrasladarDatos(lugar.path(), carpeta, {.sustituir = true}), ErrorES);
  EXPECT_GT(QFileInfo(carpeta + "/cl.vab").size(), 0);
}

TEST_F(empresa, ADayWithTheClockAheadDoesNotEndTheAutomaticBackups)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  const QString adelantada = QDate::currentDate().addYears(1).toString("dd/MM/yyyy");
  for (const char* ultima : {"ULTIMA_COPIA", "ULTIMA_COPIA_COMPLETA"})
    EscribirVariableConfiguracionLocal("CopiasSeguridad", ultima, adelantada);
  for (int i = 0; i < 2; ++i) a_finalizar();
  EXPECT_EQ(CopiasHechas().size(), 1);
}

// The folder for backups stays the workstation's own when the data move; one without a folder hears of it.
TEST_F(empresa, BackupsGoOnAfterTheMoveToANetworkFolder)
{
  const QTemporaryDir red;
  const QString ubicacion = UbicacionCopias();
  ASSERT_FALSE(ubicacion.isEmpty());
  usuario.Responder(true);
  usuario.Responder(true);
  usuario.AlAbrir("FormConfigurarInstalacionEnRed", [&](TVentana& v) {
    v.ComoUsuario("EditCarpeta", red.path());
    const QString colega = carpeta + "/RT7.sis";
    ASSERT_TRUE(ReemplazarArchivo(colega, "1/1/2026 10:00"));
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(usuario.mensajes().last(), St(12017));
    EXPECT_TRUE(QDir(red.path()).isEmpty()) << "his work would be torn in the copy";
    QFile::remove(colega);
    v.ComoUsuario("ButtonAceptar");
  });
  EditarInstalacionEnRed();
  abierta = false;
  abrir();
  EXPECT_FALSE(modo_local);
  EXPECT_EQ(UbicacionCopias(), ubicacion);

  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", "");
  for (int i = 0; i < 2; ++i) a_finalizar();
  EXPECT_EQ(usuario.mensajes().count(St(12065)), 1);
}

TEST_F(empresa, TheDataOfAnotherInstallationTakeThePlaceOfOurs)
{
  const QTemporaryDir otra;
  anadir(rcl, {{"Código", "8"}, {"Nombre", "Ajeno"}, {"Sector", "Salud"}});
  ASSERT_TRUE(EstrenarDatos(carpeta, otra.path()));
  const QStringList tablas = QDir(otra.path()).entryList({"*.vab"});
  cerrar();

  carpeta = CarpetaPuestoNueva();
  abrir();
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  anadir(rcl, {{"Código", "9"}, {"Nombre", "Propio"}});
  anadir(rag, {{"Código", "ANA"}});
  anadir(rba, {{"Código", "1"}});
  const QString definicion = otra.filePath("ba.dft"), aparte = otra.filePath("aparte");
  ASSERT_TRUE(QFile::rename(definicion, aparte));
  bool ok;
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(otra.path(), ok);  // to a question the user says No
  EXPECT_EQ(usuario.mensajes().last(),
            "Data folder " + otra.path() + ". Empty there: " + r_descriptor(rag)->descripcion +
                ". Missing there, so these stay as they are: " + r_descriptor(rba)->descripcion + ". " + St(12018));
  ASSERT_TRUE(QFile::rename(aparte, definicion));
  const QString ajustes = otra.filePath("config.cfg"), usuarios = otra.filePath("us.vab");
  ASSERT_TRUE(QFile::rename(usuarios, aparte) && EscribirClaveLlana(ajustes, "CONTROL_ACCESO", "S"));
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(otra.path(), ok);
  EXPECT_EQ(usuario.mensajes().last(), St(10306) + usuarios) << "nobody could log in";
  const QString perfiles = otra.filePath("per.dft");
  ASSERT_TRUE(QFile::rename(aparte, usuarios) && QFile::rename(perfiles, aparte));
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(otra.path(), ok);
  EXPECT_EQ(usuario.mensajes().last(), St(10306) + perfiles) << "nobody would have rights";
  ASSERT_TRUE(QFile::rename(aparte, perfiles) && EscribirClaveLlana(ajustes, "CONTROL_ACCESO", "N"));
  usuario.Responder(true);
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(otra.path(), ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(QDir(otra.path()).entryList({"*.vab"}), tablas) << "it may lie where nothing can be written";
  abierta = false;
  abrir();
  EXPECT_EQ(r_cardinal(rcl), 1);
  EXPECT_EQ(parte(rcl, "Código", "8", "Sector"), "Salud");
}

TEST_F(empresa, AVersionWithAnotherPartTakesTheDataByTheirNames)
{
  anadir(rpro, {{"Código", "8"}, {"Descripcion", "Carteles"}});
  const QTemporaryDir antigua;
  ASSERT_TRUE(EstrenarDatos(carpeta, antigua.path()));
  cerrar();

  const QTemporaryDir recursos;
  const QString anteriores = carpeta_recursos();
  for (const QFileInfo& f : QDir(anteriores).entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot))
    if (f.fileName() != "pro.dft") QFile::link(f.filePath(), recursos.filePath(f.fileName()));
  bool ok;
  ASSERT_TRUE(ReemplazarArchivo(recursos.filePath("pro.dft"), LeerArchivo(anteriores + "/pro.dft", ok) +
                                                                  "Acabado\r\n20\r\nCARACTERES\r\ndefecto\r\n\r\n"));
  qputenv("QUORVEX_RECURSOS", recursos.path().toUtf8());
  const auto reponer = qScopeGuard([&] { qputenv("QUORVEX_RECURSOS", anteriores.toUtf8()); });
  bool motor;
  AbrirDatos({}, motor, nueva, ok);
  EXPECT_FALSE(ok);
  EXPECT_TRUE(usuario.mensajes().contains(St(10300) + "PRO" + St(10301)));
  r_finalizar();
  r_vaciar_tabla_relaciones();

  carpeta = CarpetaPuestoNueva();
  abrir();
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  usuario.Responder(true);
  RestaurarCopiaSeguridad(antigua.path(), ok);
  EXPECT_FALSE(ok) << "nobody could open it afterwards";
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(antigua.path(), ok);
  ASSERT_TRUE(ok);
  abierta = false;
  abrir();
  EXPECT_EQ(parte(rpro, "Código", "8", "Descripcion"), "Carteles");
  EXPECT_EQ(parte(rpro, "Código", "8", "Acabado"), "");
}
