/*
 * Resolves file and folder names through RutaReal for looking and RutaEscritura for changing, then
 * reads, replaces, copies, lists, renames or deletes what stands there. New contents go to a file
 * beside the target that takes its name only once complete; Copiar and, through it, the cross-disk
 * branch of Renombrar rest on that same ReemplazarArchivo. Folder listings pass through
 * RecorrerCarpeta, which keeps the first real error for its caller. Failures come back as a result
 * or, where the caller must not mistake them for an absent file, are thrown by FalloDeDisco.
 */
#include "common/archivos.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <system_error>

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
// The waits between attempts: four of them make five attempts and 1 + 10 + 100 + 1000 = 1111 ms at
// the longest.
constexpr std::array<int, 4> ESPERAS_REINTENTO = {1, 10, 100, 1000};  // milliseconds

// Whether the last part of a path has an extension; folders may have points of their own.
bool TienePunto(const QString& nombre)
{
  // The search starts after the last separator of either kind: in "a.b/c" it starts at 4 and finds
  // nothing, in "a.b/c.d" it finds the point at 5.
  return nombre.indexOf(u'.', qMax(nombre.lastIndexOf(u'/'), nombre.lastIndexOf(u'\\')) + 1) >= 0;
}

// Callers leave out the extension of text files.
QString ConTxtSiFalta(const QString& nombre)
{
  // A file that really has no extension wins: "nota" stays "nota" while such a file exists and
  // becomes "nota.txt" otherwise.
  return TienePunto(nombre) || fexiste(nombre) ? nombre : nombre + u".txt"_s;
}

std::filesystem::path Ruta(const QString& ruta)
{
  return std::filesystem::path(ruta.toStdU16String());
}

// Copies through a file beside the target, so that an unfinished copy never takes its name.
bool Copiar(const QString& origen, const QString& destino)
{
  QFile fichero(RutaReal(origen));
  if (!fichero.open(QIODevice::ReadOnly)) return false;
  return ReemplazarArchivo(destino, [&fichero](QIODevice& salida) {
    while (!fichero.atEnd()) {
      const QByteArray trozo = fichero.read(1 << 20);
      // An empty read before the end means a read error; without this test the loop would never
      // finish. Returning false makes ReemplazarArchivo drop the partial copy.
      if (trozo.isEmpty() || salida.write(trozo) != trozo.size()) return false;
    }
    return fichero.error() == QFileDevice::NoError;
  });
}

// Takes the place of an existing file in one step; on a failure both files stay.
std::error_code Renombrar(const QString& nombre, const QString& nombre_nuevo)
{
  // Resolved once, so that the file removed after a copy is the very one that was to be renamed.
  const QString origen = RutaEscritura(nombre);
  std::error_code error;
  std::filesystem::rename(Ruta(origen), Ruta(RutaEscritura(nombre_nuevo)), error);
  // A rename cannot cross file systems, so there the file is copied instead. The original goes
  // only after the copy stands complete under its new name.
  if (error == std::errc::cross_device_link && Copiar(origen, nombre_nuevo)) {
    QFile::remove(origen);
    error.clear();
  }
  return error;
}

[[noreturn]] void FalloDeDisco(int codigo)
{
  // The system's error number follows the text in brackets, so code 13 ends the message with "
  // (13).".
  throw ErrorES(St(901) + u" ("_s + QString::number(codigo) + u")."_s);
}
}

bool ReemplazarArchivo(const QString& nombre, const std::function<bool(QIODevice&)>& escribir)
{
  QSaveFile fichero(RutaEscritura(nombre));
  if (!fichero.open(QIODevice::WriteOnly)) return false;
  // What is still in the buffer must reach the disk now: `commit` alone does not see it fail.
  if (!escribir(fichero) || !fichero.flush()) fichero.cancelWriting();
  // After cancelWriting this discards the temporary file and returns false, so one return serves
  // both outcomes.
  return fichero.commit();
}

bool ReemplazarArchivo(const QString& nombre, const QByteArray& contenido)
{
  // A short write counts as a failure, so a truncated file never replaces the old one.
  return ReemplazarArchivo(nombre,
                           [&contenido](QIODevice& salida) { return salida.write(contenido) == contenido.size(); });
}

bool EstrenarArchivo(const QString& nombre, const QByteArray& contenido)
{
  TPresencia presencia;
  const QString ruta = RutaEscritura(nombre, presencia);
  // Not knowing is treated like being there: only a certain absence lets the file be made.
  if (presencia != TPresencia::NO_ESTA) return false;
  // The random suffix keeps two programs that create the same file apart, and staying in the same
  // folder keeps the final step a plain rename.
  QFile nuevo(ruta + u'.' + QUuid::createUuid().toString(QUuid::Id128));
  bool hecho = nuevo.open(QIODevice::WriteOnly | QIODevice::NewOnly) && nuevo.write(contenido) == contenido.size() &&
               nuevo.flush();
  nuevo.close();
  // QFile::rename refuses an existing target, so if somebody made the file since the look above,
  // theirs stays and this returns false.
  hecho = hecho && nuevo.rename(ruta);  // never over another one
  if (!hecho) nuevo.remove();
  return hecho;
}

bool LlevarAlDisco(const QString& nombre)
{
  // Read-only is enough for fsync, and it is the only way in which a folder can be opened too.
  const int fd = open(QFile::encodeName(RutaReal(nombre)).constData(), O_RDONLY | O_CLOEXEC);
  if (fd < 0) return false;
  const bool hecho = fsync(fd) == 0 || errno == EINVAL;  // some network disks have no such thing for folders
  close(fd);
  return hecho;
}

bool LlevarDiscoEntero(const QString& carpeta)
{
  const int fd = open(QFile::encodeName(carpeta).constData(), O_RDONLY | O_CLOEXEC);
  if (fd < 0) return false;
  // syncfs flushes the whole file system that holds the open folder, which spares one fsync per
  // file after many copies.
  const bool hecho = syncfs(fd) == 0;
  close(fd);
  return hecho;
}

QByteArray LeerArchivo(const QString& nombre, bool& ok)
{
  ok = false;
  QFile fichero(RutaReal(nombre));
  if (nombre.isEmpty() || !fichero.open(QIODevice::ReadOnly)) return {};
  const QByteArray contenido = fichero.readAll();
  // After a read error the part already read is still returned, so callers must look at ok before
  // they trust the contents.
  ok = fichero.error() == QFileDevice::NoError;
  return contenido;
}

QStringList LeerLineas(const QString& nombre, bool& ok)
{
  QStringList lineas = BytesATexto(LeerArchivo(nombre, ok)).split(u'\n');
  // A final line end leaves an empty piece after it: "a\nb\n" splits into "a", "b" and "", and
  // gives two lines. An empty text gives none.
  if (lineas.last().isEmpty()) lineas.removeLast();
  for (QString& linea : lineas)
    if (linea.endsWith(u'\r')) linea.chop(1);
  return lineas;
}

bool EstaEnDisco(const QString& nombre)
{
  const TPresencia presencia = PresenciaEnDisco(nombre);
  // The code is taken from errno as PresenciaEnDisco leaves it, so no other call may come between
  // the two.
  if (presencia == TPresencia::NO_SE_SABE) FalloDeDisco(errno);
  return presencia == TPresencia::ESTA;
}

QString RutaCierta(const QString& nombre)
{
  TPresencia presencia;
  const QString ruta = RutaEscritura(nombre, presencia);
  if (presencia == TPresencia::NO_SE_SABE) FalloDeDisco(errno);
  return ruta;
}

bool fexisteInterna(const QString& nombre)
{
  // Stricter than fexiste: the file must also be readable by this user.
  if (nombre.isEmpty()) return false;
  const QFileInfo info(RutaReal(nombre));
  return info.isFile() && info.isReadable();
}

bool fexiste(const QString& nombre)
{
  return !nombre.isEmpty() && QFileInfo(RutaReal(nombre)).isFile();
}

bool fexiste_fichero_texto(const QString& nombre)
{
  return !nombre.isEmpty() && (fexiste(nombre) || fexiste(nombre + u".txt"_s));
}

bool fichero_vacio(const QString& nombre)
{
  bool ok = false;
  const QByteArray contenido = LeerArchivo(nombre, ok);
  // A file that is missing or cannot be read counts as empty too.
  return !ok ||
         std::all_of(contenido.begin(), contenido.end(), [](char c) { return c == ' ' || c == '\r' || c == '\n'; });
}

qint64 fsize_por_nombre(const QString& nombre)
{
  if (nombre.isEmpty()) return 0;
  const QFileInfo info(RutaReal(nombre));
  // -1 tells a missing or unreadable file from one of zero bytes; an empty name gives 0.
  return info.isFile() && info.isReadable() ? info.size() : -1;
}

void eliminar_fichero_por_nombre(const QString& nombre)
{
  if (nombre.isEmpty()) return;
  const QString ruta = RutaEscritura(nombre);
  // The ".txt" variant is tried only when the name has no extension and nothing stands under it. A
  // file that exists but could not be deleted must not cost another one its life.
  if (!QFile::remove(ruta) && !TienePunto(nombre) && !QFileInfo::exists(ruta))
    QFile::remove(RutaEscritura(nombre + u".txt"_s));
}

void renombrar_fichero_por_nombre(const QString& nombre, const QString& nombre_nuevo)
{
  // Names that differ only in case count as the same, and nothing is done.
  if (nombre.isEmpty() || nombre_nuevo.isEmpty() || mayusculas_string(nombre) == mayusculas_string(nombre_nuevo))
    return;
  const QString origen = ConTxtSiFalta(nombre);
  if (QFileInfo(RutaEscritura(origen)).isFile()) Renombrar(origen, nombre_nuevo);
}

bool directorio_existe(const QString& carpeta)
{
  return !carpeta.isEmpty() && QFileInfo(RutaReal(carpeta)).isDir();
}

void crear_directorio_por_nombre(const QString& carpeta)
{
  // Makes one level only: the parent folder must exist already.
  if (!carpeta.isEmpty()) QDir().mkdir(RutaEscritura(carpeta));
}

void eliminar_directorio_por_nombre(const QString& carpeta)
{
  QString ruta = RutaEscritura(carpeta);
  // With a final slash the system would look through a link to its target, and the link test below
  // would miss it.
  if (ruta.size() > 1 && ruta.endsWith(u'/')) ruta.chop(1);
  const QFileInfo info(ruta);
  if (ruta.isEmpty() || !info.isDir()) return;
  // What a link points to belongs to somebody else.
  if (info.isSymLink())
    QFile::remove(ruta);
  else
    QDir(ruta).removeRecursively();
}

void copiar_fichero_texto(const QString& origen, const QString& destino)
{
  if (!origen.isEmpty()) Copiar(fexiste(origen) ? origen : origen + u".txt"_s, destino);
}

bool CopiarFicheroDirecto(const QString& origen, const QString& destino)
{
  std::error_code error;
  std::filesystem::copy_file(Ruta(origen), Ruta(destino), std::filesystem::copy_options::overwrite_existing, error);
  const QFileInfo copia(destino);
  if (!error && !copia.permission(QFile::WriteOwner))  // it comes from where nothing can be written
    QFile::setPermissions(destino, copia.permissions() | QFile::WriteOwner);
  // The sizes are compared as well, so a copy that came out short is reported as failed.
  return !error && QFileInfo(origen).size() == copia.size();
}

void CopiarFichero(const QString& origen, const QString& destino)
{
  Copiar(origen, destino);
}

bool CopiarFicheroComprobado(const QString& origen, const QString& destino)
{
  return Copiar(origen, destino);
}

QString LeerFechaArchivoUltimaEscritura(const QString& nombre)
{
  if (!fexiste(nombre)) return {};
  const QDateTime momento = QFileInfo(RutaReal(nombre)).lastModified();
  return date_time_a_texto_fecha_hora(DateTimeDe(momento.date(), momento.time()));
}

QString ArchivoAString(const QString& nombre)
{
  bool ok = false;
  const QStringList lineas = LeerLineas(TienePunto(nombre) ? nombre : nombre + u".txt"_s, ok);
  QString texto = lineas.value(0);
  // The first line stays as it is; each later one is stripped and joined with one blank. Nothing
  // tells the caller that the file could not be read.
  for (int i = 1; i < lineas.size(); ++i) texto += u' ' + quitar_blancos_en_principio_y_final_funcion_string(lineas[i]);
  return texto;
}

namespace
{
// QDir takes a folder whose listing fails, or breaks off, for one that holds less.
std::error_code RecorrerCarpeta(
    const QString& carpeta,
    const std::function<void(const std::filesystem::directory_entry&, const QString& nombre, std::error_code&)>& ver)
{
  std::vector<std::filesystem::directory_entry> entradas;
  std::error_code error = ListarCarpeta(carpeta, entradas);
  for (const auto& entrada : entradas) {
    // The callback reports its own failures through `error`; what it leaves there decides whether
    // the walk goes on.
    ver(entrada, QFile::decodeName(entrada.path().filename().string().c_str()), error);
    if (error == std::errc::no_such_file_or_directory) error.clear();  // just removed by somebody else
    if (error) break;
  }
  return error;
}
}

QStringList BuscarArchivos(const QString& mascara)
{
  QString ruta = mascara;
  ruta.replace(u'\\', u'/');
  const qsizetype corte = ruta.lastIndexOf(u'/') + 1;
  QString nombres = ruta.mid(corte);
  // Taken literally, "*.*" would leave out names without a point.
  if (nombres == u"*.*"_s) nombres = u"*"_s;
  const QDir carpeta(corte > 0 ? RutaEscritura(ruta.left(corte)) : carpeta_puesto());
  const auto mascara_nombre = QRegularExpression::fromWildcard(nombres, Qt::CaseInsensitive);
  QStringList rutas;
  const std::error_code error =
      RecorrerCarpeta(carpeta.path(), [&](const auto& entrada, const QString& nombre, std::error_code& fallo) {
        // The name is tested first, so the type is asked only of matching entries. This test
        // follows links: a link to a plain file is found here, unlike in ContenidoCarpeta.
        if (mascara_nombre.match(nombre).hasMatch() && entrada.is_regular_file(fallo))
          rutas += carpeta.filePath(nombre);
      });
  if (error && error != std::errc::no_such_file_or_directory && error != std::errc::not_a_directory)
    FalloDeDisco(error.value());
  std::ranges::sort(rutas, [](const QString& a, const QString& b) { return a.compare(b, Qt::CaseInsensitive) < 0; });
  return rutas;
}

TContenidoCarpeta ContenidoCarpeta(const QString& carpeta)
{
  TContenidoCarpeta contenido;
  const std::error_code error =
      RecorrerCarpeta(RutaReal(carpeta), [&](const auto& entrada, const QString& nombre, std::error_code& fallo) {
        // Must come first, because the type tests below follow links and would take a linked
        // folder for a real one.
        if (entrada.is_symlink(fallo) || fallo) return;
        if (entrada.is_directory(fallo))
          contenido.carpetas += nombre;
        else if (!fallo && entrada.is_regular_file(fallo))
          contenido.archivos += nombre;
      });
  if (error) FalloDeDisco(error.value());
  return contenido;
}

int NumeroArchivos(const QString& mascara)
{
  return int(BuscarArchivos(mascara).size());
}

void MiRename(const QString& nombre, const QString& nombre_nuevo)
{
  std::error_code error = Renombrar(nombre, nombre_nuevo);
  // Any error is tried again, not only that of a busy file; the one thrown at the end is that of
  // the last attempt.
  for (size_t i = 0; error && i < ESPERAS_REINTENTO.size(); ++i) {
    d_track(u"Suc "_s + QString::number(5343152 + int(i)) + u' ' + nombre_nuevo);
    delay(ESPERAS_REINTENTO[i]);
    error = Renombrar(nombre, nombre_nuevo);
  }
  if (!error) return;
  d_track(u"Eve 5343151 "_s + nombre_nuevo);
  FalloDeDisco(error.value());
}

void MiResetText(QFile& fichero)
{
  // Cleared before each attempt, so that the code reported never stems from an earlier, unrelated
  // call.
  errno = 0;
  bool abierto = fichero.open(QIODevice::ReadOnly);
  for (size_t i = 0; !abierto && i < ESPERAS_REINTENTO.size(); ++i) {
    d_track(u"Suc "_s + QString::number(5323152 + int(i)));
    delay(ESPERAS_REINTENTO[i]);
    errno = 0;
    abierto = fichero.open(QIODevice::ReadOnly);
  }
  if (abierto) return;
  // Saved at once, since d_track may change errno.
  const int codigo = errno;
  d_track(u"Eve 5323151"_s);
  FalloDeDisco(codigo);
}
