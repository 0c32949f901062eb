// Putting a backup in the place of the present data.
#include <filesystem>

#include "admin/configuracion.h"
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

}

QString AvisoSinAcceso(const QString& carpeta)
{
  bool ok;
  const QString control = LeerClaveLlana(carpeta + "/config.cfg", "CONTROL_ACCESO", ok);
  const bool se_abre = ok && !SiNo_a_boolean(control) && ControlAccesoGuardado();
  return se_abre ? " Access control is off there: nobody will then need a password." : QString();
}

TRevisionDatos RevisarDatos(const QString& carpeta, bool otra_version)
{
  const auto impedido = [otra_version](const QString& archivo) {
    return TRevisionDatos{St(otra_version ? 10306 : 12074) + archivo, {}};
  };
  QStringList cortadas, vacias, ausentes;
  bool otros_usuarios = false;
  QString archivo = carpeta + "/config.cfg";
  try {
    bool ok;
    const QString control = LeerClaveLlana(archivo, "CONTROL_ACCESO", ok);
    if (!ok && !otra_version) return impedido(archivo);
    const bool con_acceso = ok ? SiNo_a_boolean(control) : ControlAccesoGuardado();
    const bool usuarios = EstaEnDisco(carpeta + "/us.dft"), perfiles = EstaEnDisco(carpeta + "/per.dft");
    if (otra_version && con_acceso && usuarios != perfiles)  // nobody has rights by the profiles of another company
      return impedido(carpeta + (usuarios ? "/per.dft" : "/us.dft"));
    for (const ttabla_programa& tabla : TablasPrograma()) {
      if (tabla.local) continue;
      const QString nombre = carpeta + '/' + tabla.nombre();
      archivo = nombre + ".dft";
      const bool se_queda = otra_version && !EstaEnDisco(archivo),
                 otra = r_comparar_definicion(nombre, tabla.nombre()) == tdefinicion_guardada::OTRA;
      if (otra && !otra_version) return {St(10300) + tabla.nombre().toUpper() + St(10301), {}};
      archivo = nombre + ".vab";
      // How long the records of another version are is found out when they are read.
      const qint64 registro = otra ? 1 : r_descriptor(*tabla.relacion)->tamano_registro();
      const qint64 tamano = tamano_en_disco(archivo);
      const bool hay = !r_vacia(*tabla.relacion);
      const bool para_entrar = con_acceso && (tabla.relacion == &rus || tabla.relacion == &rper);
      if ((para_entrar || tabla.relacion == &rcf) && (se_queda ? !hay : tamano < registro)) return impedido(archivo);
      if (se_queda) {
        if (hay) ausentes += tabla.descripcion();
        continue;
      }
      if (tamano > 0 && tamano % registro != 0)
        cortadas += tabla.descripcion();
      else if (tamano <= 0 && hay)
        vacias += tabla.descripcion();
      if (para_entrar && tabla.relacion == &rus)
        otros_usuarios =
            !ControlAccesoGuardado() || LeerArchivo(archivo, ok) != LeerArchivo(CarpetaDatos() + "us.vab", ok);
    }
  } catch (const ErrorES&) {
    return impedido(archivo);
  }
  QString avisos;
  const auto decir = [&avisos](const QString& que, const QStringList& tablas) {
    if (!tablas.isEmpty()) avisos += ' ' + que + ": " + tablas.join(", ") + '.';
  };
  decir("Cut off", cortadas);
  decir(otra_version ? "Empty there" : "Empty in this backup", vacias);
  decir("Missing there, so these stay as they are", ausentes);
  if (otros_usuarios) avisos += " Everybody will then log in with the users and passwords that it holds.";
  return {{}, avisos + AvisoSinAcceso(carpeta)};
}

void RestaurarCopiaSeguridad(const QString& carpeta, bool& ok)
{
  ok = EstaEnDisco(carpeta);
  if (!ok) return h_mensaje_key(St(12066) + carpeta);
  const TRevisionDatos revision = RevisarDatos(carpeta, false);
  ok = revision.impedimento.isEmpty();
  if (!ok) return h_mensaje_key(revision.impedimento);
  SustituirDatos(carpeta, "Backup of " + MomentoCopia(QDir(carpeta).dirName()) + '.' + revision.avisos, {}, ok);
}
