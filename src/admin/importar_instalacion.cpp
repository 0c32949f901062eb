// Taking over the data of another installation, perhaps of an older version of the program.
#include "admin/copias.h"
#include "admin/datos_inicio.h"
#include "admin/principal.h"
#include "admin/tablas_programa.h"
#include "admin/traslado.h"
#include "admin/versiones_impreso.h"

namespace
{

bool importar_tabla(const ttabla_programa& tabla, const QString& carpeta)
{
  const QString nombre = carpeta + '/' + tabla.nombre();
  if (!EstaEnDisco(nombre + ".dft")) return true;
  trelacion origen = 0;
  bool ok;
  r_cargar(origen, nombre, ok);
  if (!ok) return false;
  const auto progreso = [&](int porcentaje) { h_espere(tabla.descripcion(), porcentaje / 100.0); };
  r_importar_desde_otra_relacion_por_nombres_partes(*tabla.relacion, origen, progreso, ok);
  r_descargar(origen);
  return ok;
}

bool importar_tablas(const QString& carpeta)
{
  const QScopedValueRollback importando(importando_otra_version, true);
  version_base_datos.clear();
  const auto& tablas = TablasPrograma();
  const bool importadas = std::ranges::all_of(
      tablas, [&](const ttabla_programa& tabla) { return tabla.local || importar_tabla(tabla, carpeta); });
  h_espere_out();
  return importadas;
}

// The settings and print layouts of the other company; the place of the data is the workstation's own affair.
bool importar_configuracion(const QString& carpeta)
{
  const QString origen = carpeta + "/config.cfg", destino = CarpetaDatos() + "config.cfg";
  if (!EstaEnDisco(origen)) return true;
  bool ok;
  const QStringList lineas = LeerLineas(origen, ok);
  if (!ok) return false;
  TEscriturasJuntas juntas;
  OlvidarVersionesImpreso();
  for (const QString& linea : lineas) {
    if (linea.startsWith('[')) break;
    if (const QString clave = linea.section('=', 0, 0).trimmed(); !clave.isEmpty())
      EscribirClaveLlana(destino, clave, linea.section('=', 1).trimmed());
  }
  for (const QString& seccion : SeccionesArchivo(origen)) {
    if (seccion == "SERVIDOR" || seccion == "CopiasSeguridad") continue;
    for (const QString& clave : ClavesSeccion(origen, seccion))
      EscribirClaveSeccion(destino, seccion, clave, LeerClaveSeccion(origen, seccion, clave, {}, ok));
  }
  // From now on no workstation has a letterhead of its own here.
  EscribirClaveSeccion(destino, "IMPORTACION", "MOMENTO", QString::number(QDateTime::currentMSecsSinceEpoch()));
  return juntas.Terminar();
}

}

void TFormPrincipalBase::ImportarBaseDatosDesdeOtraVersion(const QString& carpeta, bool& ok)
{
  ok = false;
  const bool es_base_datos = EstaEnDisco(carpeta + "/cl.dft") && EstaEnDisco(carpeta + "/cl.vab");
  if (!es_base_datos || QDir(carpeta).canonicalPath() == QDir(CarpetaDatos()).canonicalPath()) {
    h_mensaje_key(St(10306) + carpeta);
    return;
  }
  const TRevisionDatos revision = RevisarDatos(carpeta, true);
  if (!revision.impedimento.isEmpty()) return h_mensaje_key(revision.impedimento);
  MostrarSugerencia(St(1099), false);
  SustituirDatos(
      carpeta, "Data folder " + carpeta + '.' + revision.avisos,
      [](const QString& traidos) {
        return importar_tablas(traidos) &&
               TrasladarDatos(traidos, CarpetaDatos(), {.mover = true, .sustituir = true, .solo_textos = true}) &&
               importar_configuracion(traidos);
      },
      ok);
}
