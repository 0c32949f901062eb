#pragma once
#include <QString>
#include <QStringList>

// Settings files: flat lines " KEY = value" before the first section, then INI sections of "key=value" lines. Every
// other line, and the order of all, stays as it was. A flat line standing inside a section (older files have them)
// is still a flat line and no key of that section.
//
// A file is read once and again when it has changed, so asking for hundreds of keys is cheap. Every write reads the
// present file, changes it and replaces it whole; it returns false, and the old file stays, when that fails.
//
// While a file cannot be read, what was read of it before counts. `legible` is false when there is nothing of the kind:
// then nobody knows which keys it has.

// A number that is another one once the file has changed.
int LecturaAjustes(const QString& archivo);

// Flat lines. Keys are compared by `mayusculas`; `//` begins a comment line.
QString LeerClaveLlana(const QString& archivo, const QString& clave, bool& ok,
                       bool* legible = nullptr);  // ok: the key is there
bool EscribirClaveLlana(const QString& archivo, const QString& clave, const QString& valor);

// Sections. Names of sections and keys are compared without regard to case.
QString LeerClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave, const QString& defecto,
                         bool& ok);  // ok: as `legible`
bool EscribirClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave, const QString& valor);
QStringList ClavesSeccion(const QString& archivo, const QString& seccion, bool* legible = nullptr);
QStringList SeccionesArchivo(const QString& archivo, bool* legible = nullptr);
bool BorrarClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave);
bool BorrarSeccionArchivo(const QString& archivo, const QString& seccion);

// While one lives, writes of this program to settings files stay in memory; the end of the outermost writes each
// changed file once. For windows that store many settings.
class TEscriturasJuntas
{
public:
  TEscriturasJuntas();
  ~TEscriturasJuntas();
  bool Terminar();   // writes now; false when a file could not be written
  void Descartar();  // forgets what has not been written yet, as an exception does
  TEscriturasJuntas(const TEscriturasJuntas&) = delete;
  TEscriturasJuntas& operator=(const TEscriturasJuntas&) = delete;

private:
  bool terminada_ = false;
  int excepciones_;
};
