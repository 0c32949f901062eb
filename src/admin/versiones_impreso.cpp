#include "admin/versiones_impreso.h"

#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

// The names of its texts, as far as the version.
QStringList textos_impreso(int tipo)
{
  QStringList textos{"Cuerpo" + TipoImpresoANombreSinValorar(tipo)};
  if (TipoImpresoANombre(tipo) == "OFERTA") textos += {"Presenta", "Despedid", "Posdata", "Cuerpo"};
  return textos;
}

// With and without prices a document has one text for each name: that of a version which is there stays.
bool comparte_textos(int tipo, const QString& version)
{
  for (int otro = 0; otro <= 6; ++otro)
    if (otro != tipo && TipoImpresoANombreSinValorar(otro) == TipoImpresoANombreSinValorar(tipo) &&
        LeerVersionesImpreso(otro).contains(version, Qt::CaseInsensitive))
      return true;
  return false;
}

bool copiar_textos(int tipo, const QString& origen, const QString& nueva)
{
  if (comparte_textos(tipo, nueva)) return true;
  const auto archivo = [](const QString& texto, const QString& version) {
    return path_servidor + texto + '_' + version + ".tu";
  };
  return std::ranges::all_of(textos_impreso(tipo), [&](const QString& texto) {
    return !EstaEnDisco(archivo(texto, origen)) ||
           CopiarFicheroComprobado(archivo(texto, origen), archivo(texto, nueva));
  });
}

// Which letterhead a version bears is kept by each workstation for itself.
void copiar_membrete(const QString& origen, const QString& nueva)
{
  const QString ninguno = "?";  // no file is called so
  if (const QString archivo = LeerMembretePuesto(origen, ninguno); archivo != ninguno)
    PonerMembretePuesto(nueva, archivo);
}

struct tlugar_membrete {
  QString seccion, clave;
};

// The workstation's own data have their settings in the same file, so its choice for a company that it has joined, or
// that was imported there, stands apart.
tlugar_membrete lugar_membrete(const QString& seccion)
{
  const QString empresa = path_servidor.isEmpty() ? QString()
                                                  : LeerVariableConfiguracionLocal("SERVIDOR", "MEMBRETES", {}) +
                                                        LeerVariableConfiguracion("IMPORTACION", "MOMENTO", {});
  if (empresa.isEmpty()) return {seccion, "ARCHIVO_MEMBRETE"};
  return {"MEMBRETES " + empresa, seccion};
}

}

// The name becomes part of section and file names.
QString MotivoNombreVersion(int tipo, const QString& nombre)
{
  if (!NombreArchivoValido(nombre) || nombre.contains(']')) return St(10765) + " ]";
  return LeerVersionesImpreso(tipo).contains(nombre, Qt::CaseInsensitive) ? St(10553) + nombre : QString();
}

// The section comes last: it tells that the version is there.
bool CopiarVersionImpreso(int tipo, const QString& origen, const QString& nueva)
{
  const TBloqueo bloqueo(rcf);
  if (!copiar_textos(tipo, origen, nueva)) return false;
  const QString impreso = TipoImpresoANombre(tipo) + '_';
  copiar_membrete(impreso + origen, impreso + nueva);
  TEscriturasJuntas juntas;
  CopiarSeccionConfiguracion(impreso + origen, impreso + nueva);
  return juntas.Terminar();
}

void OlvidarVersionesImpreso()
{
  for (int tipo = 0; tipo <= 6; ++tipo) {
    const QString nombre = TipoImpresoANombre(tipo);
    for (const QString& seccion : LeerNombresSeccionesConfiguracion())
      if (misma_clave(seccion, nombre) || ten_string(nombre + '_', seccion)) BorrarSeccionConfiguracion(seccion);
    var_write("config.cfg", nombre + "_DEFECTO", {});
  }
}

QString LeerMembretePuesto(const QString& seccion, const QString& defecto)
{
  const tlugar_membrete lugar = lugar_membrete(seccion);
  return LeerVariableConfiguracionLocal(lugar.seccion, lugar.clave, defecto);
}

void PonerMembretePuesto(const QString& seccion, const QString& archivo)
{
  const tlugar_membrete lugar = lugar_membrete(seccion);
  EscribirVariableConfiguracionLocal(lugar.seccion, lugar.clave, archivo);
}

void QuitarMembretePuesto(const QString& seccion)
{
  const tlugar_membrete lugar = lugar_membrete(seccion);
  BorrarVariableConfiguracionLocal(lugar.seccion, lugar.clave);
}
