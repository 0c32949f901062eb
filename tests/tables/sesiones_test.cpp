/*
 * Runs several copies of this program on one data folder, kills some of them at random moments and
 * then compares the table with what the copies said they did. The test starts a copy through
 * empezar(), which passes the folder and a number in the environment; the copy then adds, changes
 * and removes records of its own until the end file appears or its time is up. Each copy announces
 * a change in its diary before making it and confirms it afterwards. So only the last change of a
 * killed copy may be found either done or not done.
 */
#include "mesa_indices.h"

#include <csignal>

// Several programs on one data folder, some of them killed in the middle of their work.

namespace
{
// What a session did, as it tells it to the test: "?" before, "+" after; the key and the text that it holds from then
// on, "-" for a removed record.
class tdiario
{
public:
  // Unbuffered, so that each line has left the process when write() returns. A line in a buffer of
  // the process would die with it on SIGKILL, and the test would then expect the wrong content.
  explicit tdiario(const QString& ruta) : m_fichero(ruta) { m_fichero.open(QIODevice::Append | QIODevice::Unbuffered); }
  void apuntar(char que, const QString& clave, const QString& texto)
  {
    // A line looks like "?345S3-7", a tab and "1234": the reader cuts off the first character and
    // splits at the tab.
    m_fichero.write((que + clave + "\t" + texto + "\n").toLatin1());
  }

private:
  QFile m_fichero;
};

struct tregistro_propio {
  QString clave, texto;
};

void saltar_a(trelacion r, const QString& clave)
{
  bool ok;
  r_apuntar_por_valor_parte_igual(r, "Código", clave, ok);
  if (!ok || r_ninguno(r)) qFatal("record %s is lost", qPrintable(clave));
}

void una_operacion(trelacion r, QRandomGenerator& azar, QList<tregistro_propio>& propios, int& siguiente,
                   tdiario& diario)
{
  // With fewer than five records of its own a session only adds. Otherwise, of 20 equal chances, 0
  // to 8 add, 9 to 15 change, 16 to 18 remove, and 19 rebuilds the index once in four times, so
  // once in 80.
  const int que = propios.size() < 5 ? 0 : azar.bounded(20);
  const QString texto = QString::number(azar.bounded(1000000));
  bool ok = true;
  if (que < 9) {
    // Keys fall anywhere in the index.
    const QString clave = QString::number(azar.bounded(100, 1000)) + prefijo_sesion + QString::number(siguiente++);
    // Announced before the lock is taken: a kill at any later point leaves this line without its
    // '+', and the test then accepts the record both with and without the change.
    diario.apuntar('?', clave, texto);
    const TBloqueo bloqueo(r);
    r_anadir_valor(r, valor(r, {{"Código", clave}, {"Nombre", texto}}), ok);
    if (ok) diario.apuntar('+', clave, texto);
    propios << tregistro_propio{clave, texto};
  } else if (que < 19) {
    auto& propio = propios[azar.bounded(int(propios.size()))];
    const bool quitar = que > 15;
    diario.apuntar('?', propio.clave, quitar ? "-" : texto);
    {
      const TBloqueo bloqueo(r);
      saltar_a(r, propio.clave);
      tvalor v;
      // The key holds the session number, so no other session changes this record; any text but
      // the one last written here means that a change was lost or mixed up.
      ok = r_leer_valor_apuntado(r, v) && r_lvp_por_nombre(v, r, "Nombre") == propio.texto;
      if (!ok) qFatal("record %s holds something else", qPrintable(propio.clave));
      r_evp_por_nombre(v, r, "Nombre", texto);
      if (quitar)
        r_eliminar_valor_apuntado(r, ok);
      else
        r_reemplazar_valor_apuntado_con_indices(r, v, ok);
    }
    if (ok) diario.apuntar('+', propio.clave, quitar ? "-" : texto);
    propio.texto = texto;
    // The key is copied into the lambda, since propio refers to an element of the very list in
    // which removeIf moves the elements.
    if (quitar) propios.removeIf([clave = propio.clave](const auto& p) { return p.clave == clave; });
  } else if (azar.bounded(4) == 0) {
    r_indice_rehacer(r, {}, ok);
  }
  if (!ok) qFatal("an operation failed: %s", qPrintable(secuencia_pasos.right(400)));
}

class sesiones : public mesa
{
protected:
  // Starts this same executable with a filter for the disabled test, which gtest runs only with
  // the extra flag. Its standard output is dropped, but the error channel is passed on, so that
  // the text of a qFatal shows up in the output of the test.
  std::unique_ptr<QProcess> empezar(int numero)
  {
    auto proceso = std::make_unique<QProcess>();
    auto entorno = QProcessEnvironment::systemEnvironment();
    entorno.insert("SESION_CARPETA", carpeta_puesto());
    entorno.insert("SESION_NUMERO", QString::number(numero));
    proceso->setProcessEnvironment(entorno);
    proceso->setProcessChannelMode(QProcess::ForwardedErrorChannel);
    proceso->setStandardOutputFile(QProcess::nullDevice());
    proceso->start(QCoreApplication::applicationFilePath(),
                   {"--gtest_also_run_disabled_tests", "--gtest_filter=sesiones.DISABLED_one_session"});
    EXPECT_TRUE(proceso->waitForStarted());
    return proceso;
  }

  // The size is 0 as long as the diary does not exist, so the test can also use it to wait for the
  // first line of a new session.
  static qint64 escrito(int numero) { return QFileInfo(carpeta_puesto() + "/diario" + QString::number(numero)).size(); }
};

// However slow the machine, the test measures work and not time; this only ends what hangs.
constexpr int maximo_milisegundos = 180000;
const QString fichero_fin = "/fin";
}

// The program that the test below starts several times.
TEST_F(sesiones, DISABLED_one_session)
{
  const QString carpeta = qEnvironmentVariable("SESION_CARPETA"), numero = qEnvironmentVariable("SESION_NUMERO");
  ASSERT_FALSE(carpeta.isEmpty());
  path_servidor = carpeta + "/";
  prefijo_sesion = "S" + numero + "-";
  numero_sesion = numero.toInt();
  modo_local = false;
  bloqueos_activos = true;
  const trelacion r = cargar("cl");
  // The number is the seed: each session makes other choices than the rest, and a session with the
  // same number draws the same random sequence in the next run.
  QRandomGenerator azar(quint32(numero.toInt()));
  tdiario diario(carpeta + "/diario" + numero);
  QList<tregistro_propio> propios;
  int siguiente = 1;
  QElapsedTimer reloj;
  reloj.start();
  while (!QFile::exists(carpeta + fichero_fin) && reloj.elapsed() < maximo_milisegundos)
    una_operacion(r, azar, propios, siguiente, diario);
}

TEST_F(sesiones, KeepEverySavedRecordThoughSomeAreKilled)
{
  const QString carpeta = carpeta_puesto();
  CopiarFichero(carpeta_recursos() + "/cl.dft", carpeta + "/cl.dft");  // as every data folder has it
  constexpr int muertes_necesarias = 60;
  constexpr qint64 bytes_necesarios = 40000;  // of each diary: a thousand operations
  int numero = 1;
  std::vector<std::unique_ptr<QProcess>> firmes;
  for (int i = 0; i < 2; ++i) firmes.push_back(empezar(numero++));
  QElapsedTimer reloj;
  reloj.start();
  // Half of the time that a session may last: the loop below ends after 90 s at the latest, well
  // before the two lasting sessions would stop by themselves at 180 s.
  const auto a_tiempo = [&reloj] { return reloj.elapsed() < maximo_milisegundos / 2; };
  int muertes = 0;
  // The oldest is at the front. With 3, 4 and 5 alive numero is 6, so the diary of the oldest is
  // that of numero - 3.
  std::deque<std::unique_ptr<QProcess>> victimas;
  while (a_tiempo() &&
         (muertes < muertes_necesarias || escrito(1) < bytes_necesarios || escrito(2) < bytes_necesarios)) {
    while (victimas.size() < 3) victimas.push_back(empezar(numero++));
    while (a_tiempo() && escrito(numero - 3) == 0) QThread::msleep(1);  // the oldest is at work
    // A random pause of 0 to 59 ms lets the kills fall at different points of an operation.
    QThread::msleep(ulong(QRandomGenerator::global()->bounded(60)));
    kill(pid_t(victimas.front()->processId()), SIGKILL);
    victimas.front()->waitForFinished();
    victimas.pop_front();
    ++muertes;
  }
  EXPECT_TRUE(a_tiempo()) << muertes << " sessions killed";
  for (auto& victima : victimas) {
    victima->kill();
    victima->waitForFinished();
  }
  ASSERT_TRUE(ReemplazarArchivo(carpeta + fichero_fin, QByteArray()));
  for (auto& proceso : firmes) {
    EXPECT_TRUE(proceso->waitForFinished(maximo_milisegundos));
    EXPECT_EQ(proceso->exitCode(), 0);
  }

  const trelacion r = cargar("cl");
  bool ok;
  r_reparar(r, ok);
  EXPECT_TRUE(ok);
  // A multi hash, so that a record stored twice under one key shows up as two texts and fails the
  // comparison.
  QMultiHash<QString, QString> guardados;
  const QStringList claves = columna(r, "Código"), textos = columna(r, "Nombre");
  for (int i = 0; i < claves.size(); ++i) guardados.insert(claves[i], textos[i]);

  int operaciones = 0;
  for (int i = 1; i < numero; ++i) {
    QHash<QString, QString> dicho;
    // The change that a '?' announced; the '+' after it empties the pair again. If the last line
    // is "?345S3-7" with "1234", the pair survives the loop and that record may be absent or hold
    // "1234".
    std::pair<QString, QString> a_medias;
    const QStringList lineas = LeerLineas(carpeta + "/diario" + QString::number(i), ok);
    for (const QString& linea : lineas) {
      const QString clave = linea.mid(1).section(u'\t', 0, 0), texto = linea.section(u'\t', 1);
      a_medias = linea.startsWith(u'?') ? std::pair(clave, texto) : std::pair<QString, QString>();
      if (!dicho.contains(clave)) dicho[clave] = "-";
      if (linea.startsWith(u'+')) dicho[clave] = texto;
      ++operaciones;
    }
    for (const auto& [clave, texto] : dicho.asKeyValueRange()) {
      const QStringList hay = guardados.values(clave);
      // What was compared is taken out, so whatever is left after all diaries belongs to no
      // session.
      guardados.remove(clave);
      const QStringList debe = texto == "-" ? QStringList() : QStringList(texto);
      const QStringList puede = a_medias.first != clave  ? debe
                                : a_medias.second == "-" ? QStringList()
                                                         : QStringList(a_medias.second);
      EXPECT_TRUE(hay == debe || hay == puede)
          << "session " << i << ", record " << clave.toStdString() << ": " << hay.join(',').toStdString()
          << " instead of " << debe.join(',').toStdString();
    }
  }
  EXPECT_TRUE(guardados.isEmpty()) << guardados.size() << " records that nobody made";
  comprobar_indices(r);
  RecordProperty("killed", muertes);
  std::cout << operaciones / 2 << " operations, " << muertes << " sessions killed, " << claves.size() << " records\n";
}
