#include "common/rutas.h"

#include <sys/stat.h>

#include <cerrno>
#include <filesystem>

using namespace Qt::StringLiterals;

namespace
{
// A folder named by the environment, made absolute once: the current folder may change afterwards.
QString CarpetaDeEntorno(const char* variable, QString& leida, QString& resuelta)
{
  const QString valor = qEnvironmentVariable(variable);
  if (valor != leida) {
    leida = valor;
    resuelta = valor.isEmpty() ? QString() : QDir::cleanPath(QDir::current().absoluteFilePath(valor));
  }
  return resuelta;
}

bool NoEsta(int error)
{
  return error == ENOENT || error == ENOTDIR;
}

TPresencia MirarExacto(const QString& ruta)
{
  struct stat estado;
  if (stat(QFile::encodeName(ruta).constData(), &estado) == 0) return TPresencia::ESTA;
  return NoEsta(errno) ? TPresencia::NO_ESTA : TPresencia::NO_SE_SABE;
}

// The entry of a folder with this name in any case, or "". A folder may hold a file for each job of ten years: its
// names are kept for as long as its time stands. One changed just now may change again within the same tick of its
// clock, which is not this computer's: its time has to be seen unchanged for a while. While a folder cannot be listed,
// the names that it had are taken for it (a file made beside one of other case would hide that); `seguro`: it could.
QString EntradaSinCaso(const QString& carpeta, const QString& nombre, bool& seguro)
{
  struct TNombres {
    QDateTime momento;
    QElapsedTimer visto;
    bool quieta = false;
    QHash<QString, QString> entradas;  // by the name without case; of several the first
  };
  constexpr int carpetas_conocidas = 20, milisegundos_quieta = 2000;
  thread_local QHash<QString, TNombres> conocidas;

  seguro = true;
  const QDateTime momento = QFileInfo(carpeta).lastModified();
  if (!conocidas.contains(carpeta) && conocidas.size() >= carpetas_conocidas) conocidas.clear();
  TNombres& nombres = conocidas[carpeta];
  if (nombres.momento != momento || !momento.isValid()) {
    nombres.momento = momento;
    nombres.quieta = false;
    nombres.visto.start();
  }
  if (nombres.quieta) return nombres.entradas.value(nombre.toCaseFolded());
  const bool quieta = nombres.visto.elapsed() >= milisegundos_quieta;
  std::vector<std::filesystem::directory_entry> entradas;
  const std::error_code error = ListarCarpeta(carpeta, entradas);
  seguro = !error || NoEsta(error.value());
  if (seguro) nombres.entradas.clear();
  for (const auto& leida : entradas) {
    const QString entrada = QFile::decodeName(leida.path().filename().string().c_str());
    QString& primera = nombres.entradas[entrada.toCaseFolded()];
    if (primera.isEmpty() || entrada < primera) primera = entrada;
  }
  nombres.quieta = quieta && seguro;
  return nombres.entradas.value(nombre.toCaseFolded());
}

// `ruta` below `base` ("" for an absolute one) as it is written on the disk. From the first part that does not exist
// on it stays as given.
QString EnDisco(const QString& base, const QString& ruta, TPresencia& presencia)
{
  const QString completa = base.isEmpty() ? ruta : base + u'/' + ruta;
  presencia = MirarExacto(completa);
#ifdef Q_OS_WIN
  return completa;  // the system itself ignores case
#endif
  if (presencia == TPresencia::ESTA) return completa;

  QString real = base;
  const QStringList partes = ruta.split(u'/', Qt::SkipEmptyParts);
  for (int i = 0; i < partes.size(); ++i) {
    QString siguiente = real + u'/' + partes[i];
    presencia = MirarExacto(siguiente);
    if (presencia != TPresencia::ESTA) {
      bool seguro;
      const QString entrada = EntradaSinCaso(real.isEmpty() ? u"/"_s : real, partes[i], seguro);
      if (entrada.isEmpty()) {
        presencia = seguro ? TPresencia::NO_ESTA : TPresencia::NO_SE_SABE;
        real += u'/' + partes.mid(i).join(u'/');
        return ruta.endsWith(u'/') ? real + u'/' : real;
      }
      siguiente = real + u'/' + entrada;
      presencia = MirarExacto(siguiente);
    }
    real = siguiente;
  }
  return ruta.endsWith(u'/') ? real + u'/' : real;
}

bool EsDefinicion(const QString& nombre)
{
  return !nombre.contains(u'/') &&
         (nombre.endsWith(u".dft"_s, Qt::CaseInsensitive) || nombre.endsWith(u".det"_s, Qt::CaseInsensitive));
}

QString ConBarras(const QString& nombre)
{
  QString ruta = nombre;
  return ruta.replace(u'\\', u'/');
}
}

std::error_code ListarCarpeta(const QString& carpeta, std::vector<std::filesystem::directory_entry>& entradas)
{
  constexpr int intentos = 3;
  std::error_code error;
  for (int i = 0; i < intentos; ++i) {
    entradas.clear();
    std::filesystem::directory_iterator leida(QFile::encodeName(carpeta).toStdString(), error);
    for (; !error && leida != std::filesystem::directory_iterator(); leida.increment(error)) entradas.push_back(*leida);
    if (!error || NoEsta(error.value())) break;
  }
  if (error) entradas.clear();
  return error;
}

QString carpeta_recursos()
{
  static QString leida, resuelta;
  const QString indicada = CarpetaDeEntorno("QUORVEX_RECURSOS", leida, resuelta);
  return indicada.isEmpty() ? QDir::cleanPath(QCoreApplication::applicationDirPath() + u"/../share/quorvex"_s)
                            : indicada;
}

QString carpeta_puesto()
{
  static QString leida, resuelta;
  const QString indicada = CarpetaDeEntorno("QUORVEX_PUESTO", leida, resuelta);
  return indicada.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation) : indicada;
}

QString RutaReal(const QString& nombre)
{
  const QString ruta = ConBarras(nombre);
  if (ruta.isEmpty() || QDir::isAbsolutePath(ruta)) return RutaEscritura(nombre);

  TPresencia presencia;
  if (EsDefinicion(ruta)) {
    const QString del_programa = EnDisco(carpeta_recursos(), ruta, presencia);
    if (presencia == TPresencia::ESTA) return del_programa;
  }
  const QString del_puesto = EnDisco(carpeta_puesto(), ruta, presencia);
  if (presencia != TPresencia::NO_ESTA) return del_puesto;
  const QString del_programa = EnDisco(carpeta_recursos(), ruta, presencia);
  return presencia == TPresencia::ESTA ? del_programa : del_puesto;
}

QString RutaEscritura(const QString& nombre)
{
  TPresencia presencia;
  return RutaEscritura(nombre, presencia);
}

QString RutaEscritura(const QString& nombre, TPresencia& presencia)
{
  presencia = TPresencia::NO_ESTA;
  const QString ruta = ConBarras(nombre);
  return ruta.isEmpty() ? ruta : EnDisco(QDir::isAbsolutePath(ruta) ? QString() : carpeta_puesto(), ruta, presencia);
}

TPresencia PresenciaEnDisco(const QString& nombre)
{
  TPresencia presencia;
  RutaEscritura(nombre, presencia);
  return presencia;
}
