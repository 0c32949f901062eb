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

// The entry of a folder with this name in any case, or "". A folder may hold a file for each job of ten years: its
// names are kept for as long as its time stands. One changed just now may change again within the same tick of its
// clock, which is not this computer's: its time has to be seen unchanged for a while.
QString EntradaSinCaso(const QString& carpeta, const QString& nombre, bool* entera = nullptr)
{
  if (entera) *entera = true;
  struct TNombres {
    QDateTime momento;
    QElapsedTimer visto;
    bool quieta = false;
    QHash<QString, QString> entradas;  // by the name without case; of several the first
  };
  constexpr int carpetas_conocidas = 20, milisegundos_quieta = 2000;
  thread_local QHash<QString, TNombres> conocidas;

  const QDateTime momento = QFileInfo(carpeta).lastModified();
  if (!conocidas.contains(carpeta) && conocidas.size() >= carpetas_conocidas) conocidas.clear();
  TNombres& nombres = conocidas[carpeta];
  if (nombres.momento != momento || !momento.isValid()) {
    nombres = {momento, {}, false, {}};
    nombres.visto.start();
  }
  if (nombres.quieta) return nombres.entradas.value(nombre.toCaseFolded());
  const bool quieta = nombres.visto.isValid() && nombres.visto.elapsed() >= milisegundos_quieta;
  nombres.entradas.clear();
  std::error_code error;
  std::filesystem::directory_iterator entradas(QFile::encodeName(carpeta).toStdString(), error);
  for (; !error && entradas != std::filesystem::directory_iterator(); entradas.increment(error)) {
    const QString entrada = QFile::decodeName(entradas->path().filename().string().c_str());
    QString& primera = nombres.entradas[entrada.toCaseFolded()];
    if (primera.isEmpty() || entrada < primera) primera = entrada;
  }
  nombres.quieta = quieta && !error;  // what could not be read to its end is read again
  if (entera) *entera = !error;
  return nombres.entradas.value(nombre.toCaseFolded());
}

// `ruta` below `base` ("" for an absolute one) as it is written on the disk. From the first part that does not exist
// on it stays as given.
QString EnDisco(const QString& base, const QString& ruta, bool& existe)
{
  const QString completa = base.isEmpty() ? ruta : base + u'/' + ruta;
  existe = QFileInfo::exists(completa);
#ifdef Q_OS_WIN
  return completa;  // the system itself ignores case
#endif
  if (existe) return completa;

  QString real = base;
  const QStringList partes = ruta.split(u'/', Qt::SkipEmptyParts);
  for (int i = 0; i < partes.size(); ++i) {
    QString siguiente = real + u'/' + partes[i];
    if (!QFileInfo::exists(siguiente)) {
      const QString entrada = EntradaSinCaso(real.isEmpty() ? u"/"_s : real, partes[i]);
      if (entrada.isEmpty()) {
        real += u'/' + partes.mid(i).join(u'/');
        return ruta.endsWith(u'/') ? real + u'/' : real;
      }
      siguiente = real + u'/' + entrada;
    }
    real = siguiente;
  }
  existe = QFileInfo::exists(real);
  return ruta.endsWith(u'/') ? real + u'/' : real;
}

TPresencia MirarExacto(const QString& ruta)
{
  struct stat estado;
  if (stat(QFile::encodeName(ruta).constData(), &estado) == 0) return TPresencia::ESTA;
  return errno == ENOENT || errno == ENOTDIR ? TPresencia::NO_ESTA : TPresencia::NO_SE_SABE;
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

  bool existe = false;
  if (EsDefinicion(ruta)) {
    const QString del_programa = EnDisco(carpeta_recursos(), ruta, existe);
    if (existe) return del_programa;
  }
  const QString del_puesto = EnDisco(carpeta_puesto(), ruta, existe);
  if (existe) return del_puesto;
  const QString del_programa = EnDisco(carpeta_recursos(), ruta, existe);
  return existe ? del_programa : del_puesto;
}

QString RutaEscritura(const QString& nombre)
{
  const QString ruta = ConBarras(nombre);
  if (ruta.isEmpty()) return ruta;
  bool existe = false;
  return EnDisco(QDir::isAbsolutePath(ruta) ? QString() : carpeta_puesto(), ruta, existe);
}

TPresencia PresenciaEnDisco(const QString& nombre)
{
  const QString ruta = ConBarras(nombre);
  if (ruta.isEmpty()) return TPresencia::NO_ESTA;
  QString real = QDir::isAbsolutePath(ruta) ? QString() : carpeta_puesto();
  TPresencia presencia = MirarExacto(real.isEmpty() ? ruta : real + u'/' + ruta);
#ifdef Q_OS_WIN
  return presencia;  // the system itself ignores case
#endif
  if (presencia != TPresencia::NO_ESTA) return presencia;
  for (const QString& parte : ruta.split(u'/', Qt::SkipEmptyParts)) {
    QString siguiente = real + u'/' + parte;
    presencia = MirarExacto(siguiente);
    if (presencia == TPresencia::NO_ESTA) {
      bool entera;
      const QString entrada = EntradaSinCaso(real.isEmpty() ? u"/"_s : real, parte, &entera);
      if (entrada.isEmpty()) return entera ? TPresencia::NO_ESTA : TPresencia::NO_SE_SABE;
      siguiente = real + u'/' + entrada;
      presencia = MirarExacto(siguiente);
    }
    if (presencia != TPresencia::ESTA) return presencia;
    real = siguiente;
  }
  return presencia;
}
