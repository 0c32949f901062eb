// Putting a backup in the place of the present data.
#include <filesystem>

#include "admin/copias.h"
#include "admin/datos_inicio.h"
#include "admin/tablas_programa.h"
#include "admin/traslado.h"

namespace
{

// -1: there is none.
qint64 tamano_en_disco(const QString& archivo)
{
  if (!EstaEnDisco(archivo)) return -1;
  std::error_code error;
  const auto tamano = std::filesystem::file_size(RutaReal(archivo).toStdU16String(), error);
  if (error) throw ErrorES(St(901) + ' ' + archivo);
  return qint64(tamano);
}

struct tdanos {
  QString impedimento;  // without this file the program would not open any more, nor restore anything else
  QStringList cortadas, vacias;
};

tdanos revisar(const QString& copia)
{
  tdanos danos;
  QString archivo = copia + "/config.cfg";
  try {
    bool ok;
    LeerClaveLlana(archivo, "CONTROL_ACCESO", ok);
    if (!ok) return {St(12074) + archivo, {}, {}};
    for (const ttabla_programa& tabla : TablasPrograma()) {
      if (tabla.local) continue;
      const QString nombre = copia + '/' + tabla.nombre();
      archivo = nombre + ".dft";
      if (EstaEnDisco(archivo) && r_comparar_definicion(nombre, tabla.nombre()) == tdefinicion_guardada::OTRA)
        return {St(10300) + tabla.nombre().toUpper() + St(10301), {}, {}};
      archivo = nombre + ".vab";
      const qint64 tamano = tamano_en_disco(archivo), registro = r_descriptor(*tabla.relacion)->tamano_registro();
      if (tabla.relacion == &rcf && tamano < registro) return {St(12074) + archivo, {}, {}};
      if (tamano > 0 && tamano % registro != 0)
        danos.cortadas += tabla.descripcion();
      else if (tamano <= 0 && !r_vacia(*tabla.relacion))
        danos.vacias += tabla.descripcion();
    }
  } catch (const ErrorES&) {
    return {St(12074) + archivo, {}, {}};
  }
  return danos;
}

}

void RestaurarCopiaSeguridad(const QString& carpeta, bool& ok)
{
  ok = EstaEnDisco(carpeta);
  if (!ok) return h_mensaje_key(St(12066) + carpeta);
  const tdanos danos = revisar(carpeta);
  ok = danos.impedimento.isEmpty();
  if (!ok) return h_mensaje_key(danos.impedimento);
  QString pregunta = "Backup of " + MomentoCopia(QDir(carpeta).dirName()) + '.';
  if (!danos.cortadas.isEmpty()) pregunta += " Cut off: " + danos.cortadas.join(", ") + '.';
  if (!danos.vacias.isEmpty()) pregunta += " Empty in this backup: " + danos.vacias.join(", ") + '.';
  // Copied whole beside the data first: a stick that is pulled out meanwhile, or a full disk, changes nothing.
  const QString destino = QDir(CarpetaDatos()).absolutePath(), traida = destino + "/restaurada.parcial";
  QDir(traida).removeRecursively();  // of a restore that broke off
  SustituirDatos(
      pregunta, [&] { return QDir().mkpath(traida) && TrasladarDatos(carpeta, traida); },
      [&] { return TrasladarDatos(traida, destino, {.mover = true, .sustituir = true}); }, ok);
  QDir(traida).removeRecursively();
}
