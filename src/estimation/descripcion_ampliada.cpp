#include "estimation/descripcion_ampliada.h"

#include "common/Txt.h"

namespace
{
const QString CLIENTE = QStringLiteral("[cliente]"), PRODUCCION = QStringLiteral("[produccion]");

// Only a line that is nothing else is a heading; any other "[" belongs to the text.
QString* seccion_de(const QString& linea, TDescripcionAmpliada& d)
{
  if (linea.compare(CLIENTE, Qt::CaseInsensitive) == 0) return &d.cliente;
  if (linea.compare(PRODUCCION, Qt::CaseInsensitive) == 0) return &d.produccion;
  return nullptr;
}

void anadir(QByteArray& contenido, const QString& titulo, const QString& texto)
{
  if (texto.isEmpty()) return;
  if (!titulo.isEmpty()) contenido += TextoABytes(titulo) + "\r\n";
  TDescripcionAmpliada nadie;
  for (const QString& linea : texto.split(u'\n')) {
    contenido += TextoABytes(linea);
    if (seccion_de(linea, nadie)) contenido += ' ';  // typed by the user
    contenido += "\r\n";
  }
}
}

bool LeerDescripcionAmpliada(const QString& archivo, TDescripcionAmpliada& descripcion)
{
  descripcion = {};
  bool ok;
  const QStringList lineas = LeerLineas(archivo, ok);
  if (!ok) return !EstaEnDisco(archivo);
  QString* seccion = &descripcion.comun;
  bool empezada = false;
  for (const QString& linea : lineas)
    if (QString* otra = seccion_de(linea, descripcion)) {
      seccion = otra;
      empezada = !seccion->isEmpty();
    } else {
      if (std::exchange(empezada, true)) *seccion += u'\n';
      *seccion += linea;
    }
  return true;
}

QByteArray ContenidoDescripcionAmpliada(const TDescripcionAmpliada& descripcion)
{
  QByteArray contenido;
  anadir(contenido, {}, descripcion.comun);
  anadir(contenido, CLIENTE, descripcion.cliente);
  anadir(contenido, PRODUCCION, descripcion.produccion);
  return contenido;
}

bool EscribirDescripcionAmpliada(const QString& archivo, const TDescripcionAmpliada& descripcion)
{
  if (descripcion.Vacia()) {
    eliminar_fichero_por_nombre(archivo);
    return !EstaEnDisco(archivo);
  }
  if (const QString carpeta = archivo.left(archivo.lastIndexOf(QRegularExpression("[\\\\/]")));
      carpeta != archivo && !carpeta.isEmpty() && !directorio_existe(carpeta))
    crear_directorio_por_nombre(carpeta);
  return ReemplazarArchivo(archivo, ContenidoDescripcionAmpliada(descripcion));
}
