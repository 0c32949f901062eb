#pragma once
#include <QString>
#include <filesystem>
#include <vector>

// The program's folders, without "/" at the end.
QString carpeta_recursos();  // what the program only reads: definitions, texts, pictures, first records
QString carpeta_puesto();    // writable, of this user on this workstation: "program's folder" and "working folder"

// Turns any name into a real path to read from. "\" separates folders like "/"; a relative name lies in
// carpeta_puesto; parts that do not exist as written are sought ignoring case. A relative name that is not there is
// sought in carpeta_recursos, and a bare *.dft or *.det there first. A "/" at the end stays.
QString RutaReal(const QString& nombre);
// The same for writing, renaming and deleting, which never go to carpeta_recursos.
QString RutaEscritura(const QString& nombre);

// All that a folder holds. When that fails, it is tried again at once.
std::error_code ListarCarpeta(const QString& carpeta, std::vector<std::filesystem::directory_entry>& entradas);

// Whether a file or folder of this name is there, in any case, where RutaEscritura would put it. For those who then
// write, remove, allow or report something: a folder that does not answer for a moment holds no less for it.
enum class TPresencia { ESTA, NO_ESTA, NO_SE_SABE };
TPresencia PresenciaEnDisco(const QString& nombre);
QString RutaEscritura(const QString& nombre, TPresencia& presencia);  // both by the same looks
