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

bool copiar_textos(int tipo, const QString& origen, const QString& nueva)
{
  const auto archivo = [](const QString& texto, const QString& version) {
    return path_servidor + texto + '_' + version + ".tu";
  };
  return std::ranges::all_of(textos_impreso(tipo), [&](const QString& texto) {
    return !fexiste(archivo(texto, origen)) || CopiarFicheroComprobado(archivo(texto, origen), archivo(texto, nueva));
  });
}

// Which letterhead a version bears is kept by each workstation for itself.
void copiar_membrete(const QString& origen, const QString& nueva)
{
  const QString clave = "ARCHIVO_MEMBRETE", ninguno = "?";  // no file is called so
  if (const QString archivo = LeerVariableConfiguracionLocal(origen, clave, ninguno); archivo != ninguno)
    EscribirVariableConfiguracionLocal(nueva, clave, archivo);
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
