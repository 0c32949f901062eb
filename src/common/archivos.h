#pragma once
#include <QString>
#include <QStringList>
#include <functional>
#include "errores.h"

class QFile;
class QIODevice;

// Names are given as the callers compose them; every routine here takes them through RutaReal itself.

// Replaces a file whole, or creates it: written beside the target, checked, then put over it in one step. On any
// failure (also when `escribir` returns false) the old file stays as it was and the result is false.
bool ReemplazarArchivo(const QString& nombre, const std::function<bool(QIODevice&)>& escribir);
bool ReemplazarArchivo(const QString& nombre, const QByteArray& contenido);
// Makes a file that is not there yet, whole. False, too, when there is one, or may be.
bool EstrenarArchivo(const QString& nombre, const QByteArray& contenido);

// What was written to a file, or the names that a folder holds, is on the disk when it returns true.
bool LlevarAlDisco(const QString& nombre);
bool LlevarDiscoEntero(const QString& carpeta);  // all that was written to the disk on which the folder is

// Whole contents; ok is false when the file is missing or cannot be read to its end.
QByteArray LeerArchivo(const QString& nombre, bool& ok);
// The lines of a text file without their ends.
QStringList LeerLineas(const QString& nombre, bool& ok);

// PresenciaEnDisco as an answer: throws ErrorES when it could not look.
bool EstaEnDisco(const QString& nombre);
// RutaEscritura for who may make the file: throws ErrorES when it could not look, since the name may stand there in
// other case.
QString RutaCierta(const QString& nombre);

bool fexisteInterna(const QString& nombre);
bool fexiste(const QString& nombre);
bool fexiste_fichero_texto(const QString& nombre);
bool fichero_vacio(const QString& nombre);
qint64 fsize_por_nombre(const QString& nombre);
void eliminar_fichero_por_nombre(const QString& nombre);
void renombrar_fichero_por_nombre(const QString& nombre, const QString& nombre_nuevo);
bool directorio_existe(const QString& carpeta);
void crear_directorio_por_nombre(const QString& carpeta);
void eliminar_directorio_por_nombre(const QString& carpeta);
void copiar_fichero_texto(const QString& origen, const QString& destino);
void CopiarFichero(const QString& origen, const QString& destino);
bool CopiarFicheroComprobado(const QString& origen, const QString& destino);  // the same, telling its success
// By exact names, straight into the target and not flushed: for folders that count only once everything is in them.
bool CopiarFicheroDirecto(const QString& origen, const QString& destino);
QString LeerFechaArchivoUltimaEscritura(const QString& nombre);
QString ArchivoAString(const QString& nombre);

// Plain files that match a path with a wildcard mask, whatever its case ("*.*" is every file).
int NumeroArchivos(const QString& mascara);
// Their full paths, by name. Throws ErrorES when the folder cannot be listed; one that is not there holds none.
QStringList BuscarArchivos(const QString& mascara);
// The names that a folder holds, links left out. Throws ErrorES when it cannot be listed to its end, or has gone.
struct TContenidoCarpeta {
  QStringList archivos, carpetas;
};
TContenidoCarpeta ContenidoCarpeta(const QString& carpeta);

// Both try five times within about a second, because another workstation may hold the file, and throw ErrorES.
void MiRename(const QString& nombre, const QString& nombre_nuevo);
void MiResetText(QFile& fichero);  // opens it for reading
