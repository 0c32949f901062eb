// "Could not look" is never "is not there": while the data folder does not answer for a moment, nothing is made,
// dropped or set back.
#include <unistd.h>

#include "admin/copias.h"
#include "disco_ciego.h"
#include "empresa_prueba.h"
#include "printing/printing.h"
#include "tables/operations/diario.h"
#include "tables/sharing/compartida.h"
#include "tables/sharing/cerrojo_tabla.h"

using disco_ciego::cegar;
using disco_ciego::curar;

namespace
{
class ciego : public empresa
{
protected:
  void TearDown() override
  {
    curar();
    empresa::TearDown();
  }
  // Whether the program opens these data, and what it said if not.
  bool abre()
  {
    try {
      bool ok = false;
      AbrirDatos({}, abierta, nueva, ok);
      return ok;
    } catch (const ErrorES& error) {
      motivo = error.mensaje();
      return false;
    }
  }
  static QByteArray leer(const QString& archivo)
  {
    QFile f(archivo);
    return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
  }
  QString motivo;
};
}

TEST_F(ciego, AFolderInCapitalLettersKeepsItsRecords)
{
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Town Museum"}});
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/txt/1.txt", "Of the leaflet"));
  cerrar();
  for (const QString& nombre : QDir(carpeta).entryList({"*.vab", "*.dft", "*.[0-9]*", "txt", "cl"},
                                                       QDir::Files | QDir::Dirs | QDir::NoDotAndDotDot))
    ASSERT_TRUE(QFile::rename(carpeta + '/' + nombre, carpeta + '/' + nombre.toUpper()));
  const QByteArray final = carpeta.toUtf8();
  cegar(disco_ciego::LISTAS, final.constData(), 1 << 30);
  ASSERT_TRUE(abre());
  const int listas = curar();
  ASSERT_GT(listas, 3);
  cerrar();
  for (int cuantas : {1, 4})  // once, and longer than it is tried again
    for (int n = 1; n <= listas; n += 1 + n / 2) {
      cegar(disco_ciego::LISTAS, final.constData(), n, cuantas);
      const bool ha_abierto = abre();
      curar();
      EXPECT_TRUE(ha_abierto || cuantas > 1) << n;
      if (ha_abierto) EXPECT_EQ(r_cardinal(rcl), 1) << n;
      EXPECT_EQ(leer(RutaReal("txt/1.txt")), "Of the leaflet") << n;
      cerrar();
      ASSERT_EQ(QDir(carpeta).entryList({"cl.vab"}, QDir::Files), QStringList("CL.VAB")) << n;
    }
  const QByteArray suya = leer(carpeta + "/OT.DFT").replace("Estado", "Situac");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/OT.DFT", suya));
  EXPECT_FALSE(abre());
  EXPECT_EQ(leer(carpeta + "/OT.DFT"), suya);
  EXPECT_THAT(usuario.mensajes().last().toStdString(), testing::HasSubstr("OT"));
}

TEST_F(ciego, TheSettingsOfTheCompanySurviveAnyFailingLook)
{
  const QString archivo = carpeta + "/config.cfg";
  var_write("config.cfg", "MEDIDA", "1");
  cerrar();
  const QByteArray antes = leer(archivo);
  ASSERT_GT(antes.size(), 1000);
  for (int cuantas : {1, 5, 1 << 30})
    for (int n = 1, miradas = n; n <= miradas; n += 1 + n / 3) {
      cegar(disco_ciego::MIRADAS, "/config.cfg", n, cuantas);
      const bool ha_abierto = abre();
      miradas = qMin(curar(), 400);
      if (ha_abierto) EXPECT_EQ(var_read("config.cfg", "MEDIDA"), "1");
      cerrar();
      ASSERT_EQ(leer(archivo), antes) << n << ' ' << cuantas;
    }
  ASSERT_TRUE(abre());
  for (int cuantas : {1, 5, 1 << 30})
    for (int n = 1, miradas = n; n <= miradas; ++n) {
      cegar(disco_ciego::MIRADAS, "/config.cfg", n, cuantas);
      var_write("config.cfg", "MEDIDA", QString::number(n % 2 + 2));
      EXPECT_NO_THROW(EXPECT_FALSE(var_read("config.cfg", "MEDIDA").isEmpty())) << "known, also after a failed write";
      miradas = curar();
      ASSERT_EQ(leer(archivo).size(), antes.size()) << n << ' ' << cuantas;
    }
}

// All that is left of a stored operation is its journal.
TEST_F(ciego, AStartThatCannotReadAJournalLeavesItToTheNextOne)
{
  anadir(rcl, {{"Código", "1"}, {"Nombre", "Town Museum"}});
  bool ok;
  const QString vab = r_fichero(rcl, ".vab"), tabla = r_fichero(rcl, {});
  const int tamano = r_descriptor(rcl)->tamano_registro();
  const QByteArray registro = LeerArchivo(vab, ok);
  {
    const QScopedValueRollback sesion(numero_sesion, 77);
    tdiario muerto;
    muerto.tabla(tabla, tabla, r_generacion(rcl));
    muerto.escribir(vab, tamano, registro);
    muerto.sustituir("txt\\1.txt", [](QIODevice& texto) { return texto.write("Of the leaflet") > 0; });
    muerto.preparar();
    muerto.guardar();
  }
  cerrar();
  cegar(disco_ciego::MIRADAS, "/op77.dia");
  EXPECT_FALSE(abre());
  curar();
  EXPECT_THAT(motivo.toStdString(), testing::StartsWith(St(901).toStdString()));
  ASSERT_TRUE(abre());
  EXPECT_EQ(r_cardinal(rcl), 2);
  EXPECT_EQ(leer(carpeta + "/txt/1.txt"), "Of the leaflet");
}

TEST_F(ciego, AStickThatDoesNotAnswerOnceEmptiesNoTable)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  anadir(rar, {{"Código", "INK"}});
  const int articulos = r_cardinal(rar);
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok);
  const QByteArray final = copia.toUtf8() + "/ar.vab";
  for (int n = 1, miradas = n; n <= miradas; ++n) {
    usuario.Responder(true);
    cegar(disco_ciego::MIRADAS, final.constData(), n, 1);
    RestaurarCopiaSeguridad(copia, ok);
    miradas = curar();
    const QString dicho = usuario.mensajes().last();
    EXPECT_TRUE(ok ? dicho == St(12019) : dicho == St(12020) || dicho == St(12074) + copia + "/ar.vab") << n;
    if (!dicho.startsWith(St(12074))) abierta = false;
    cerrar();
    ASSERT_TRUE(abre());
    ASSERT_EQ(r_cardinal(rar), articulos) << n;
  }
}

// Pulled out for good, or back after a moment, at any point: all data are those of one day.
TEST_F(ciego, AStickPulledOutInTheMiddleMixesNoTwoDays)
{
  EscribirVariableConfiguracionLocal("CopiasSeguridad", "UBICACION", carpeta + "/copias");
  QDir().mkpath(carpeta + "/copias");
  const QStringList textos{"/txt/1.txt", "/ti/1.txt", "/1.tu"};
  const auto escribir = [&](const QByteArray& dia) {
    for (const QString& texto : textos) ASSERT_TRUE(ReemplazarArchivo(carpeta + texto, dia));
  };
  const auto de_hoy = [&] {
    return QList<bool>{r_cardinal(rcl) > 0, r_cardinal(rba) > 0, leer(carpeta + textos[0]) == "new",
                       leer(carpeta + textos[1]) == "new", leer(carpeta + textos[2]) == "new"};
  };
  escribir("old");
  QString copia;
  bool ok;
  HacerCopiaSeguridad(true, copia, ok);
  ASSERT_TRUE(ok && QDir().rename(copia, carpeta + "/stick"));
  copia = carpeta + "/stick";
  for (const bool importar : {false, true})
    for (int cuantas : {60, 1 << 30})
      for (int n : {1, 401, 641}) {
        if (!r_cardinal(rcl))
          for (trelacion r : {rcl, rba}) anadir(r, {{"Código", "1"}});
        escribir("new");
        dialogos.pregunta = [&](const auto&...) {
          cegar(disco_ciego::AUSENTE, "/stick", n, cuantas);
          return true;
        };
        importar ? FormPrincipal->ImportarBaseDatosDesdeOtraVersion(copia, ok) : RestaurarCopiaSeguridad(copia, ok);
        curar();
        const QString dicho = usuario.mensajes().last();
        if (ok) abierta = false;
        cerrar();
        ASSERT_TRUE(abre());
        ASSERT_EQ(de_hoy(), QList<bool>(5, !ok)) << importar << ' ' << cuantas << ' ' << n << ' ' << qPrintable(dicho);
      }
}

TEST_F(ciego, AnIndexWhoseFolderIsAwayIsNotEmpty)
{
  anadir(rcl, {{"Código", "1"}});
  const TCambio cambio(rcl);
  ASSERT_TRUE(QDir().rename(carpeta, carpeta + ".away"));
  usleep(50000);  // what was seen before counts for a moment
  EXPECT_EQ(r_fichero_indice(rcl, 1), nullptr);
  ASSERT_TRUE(QDir().rename(carpeta + ".away", carpeta));
  ASSERT_TRUE(r_fichero_indice(rcl, 1));
  EXPECT_EQ(r_fichero_indice(rcl, 1)->numero(), 1);
}
