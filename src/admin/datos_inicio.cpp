#include "admin/datos_inicio.h"

#include "admin/claves.h"
#include "admin/configuracion.h"
#include "admin/copias.h"
#include "admin/permisos.h"
#include "admin/tablas_programa.h"

namespace
{

void leer_orden_fechas()
{
  const QString formato = QLocale::system().dateFormat(QLocale::ShortFormat).toUpper();
  const auto separador = std::ranges::find_if(formato, [](QChar c) { return !c.isLetter(); });
  // A plain system writes "25 Dec 2026": figures need a visible separator.
  const bool visible = separador != formato.end() && !separador->isSpace();
  separador_fecha_interfaz = visible ? QString(*separador) : QStringLiteral("/");
  const auto dia = formato.indexOf(u'D'), mes = formato.indexOf(u'M'), anno = formato.indexOf(u'Y');
  fecha_interfaz_anno_primero = mes < dia && anno < mes;
  fecha_interfaz_mes_primero = !fecha_interfaz_anno_primero && mes < dia && anno > mes;
  orden_fecha_interfaz =
      fecha_interfaz_anno_primero || fecha_interfaz_mes_primero || separador_fecha_interfaz != QStringLiteral("/");
}

void cargar_tablas(const tpaso_inicio& paso, bool& ok)
{
  const auto& tablas = TablasPrograma();
  for (size_t i = 0; i < tablas.size(); ++i) {
    const ttabla_programa& tabla = tablas[i];
    r_cargar(*tabla.relacion, tabla.nombre(), ok);
    if (!ok) {
      h_mensaje_key(St(12001) + tabla.nombre().toUpper());
      d_track("Eve carga " + tabla.nombre());
      return;
    }
    if (paso) paso(double(i + 1) / double(tablas.size()), tabla.descripcion());
  }
}

// Loads <folder>/<table>.csv into the table, if there is such a file.
bool importar_tabla(const ttabla_programa& tabla, const QString& carpeta, int modo)
{
  const QString archivo = QStringLiteral("%1/%2/%3.csv").arg(carpeta_recursos(), carpeta, tabla.nombre());
  if (!QFile::exists(archivo)) return true;
  int escritos = 0;
  QStringList desconocidos;
  bool ok;
  TDetalleImportacion detalle;
  ImportarPorNombres(*tabla.relacion, archivo, modo, escritos, desconocidos, ok, &detalle);
  desconocidos += detalle.rotulos_sin_parte;
  if (!desconocidos.isEmpty()) d_ft(carpeta + ' ' + tabla.nombre() + ": " + desconocidos.join(u' '));
  if (!ok) h_mensaje_key(St(12001) + tabla.nombre().toUpper());
  return ok;
}

bool copiar_archivos_iniciales()
{
  const QDir origen(carpeta_recursos() + "/inicial/datos");
  QDirIterator archivos(origen.path(), QDir::Files, QDirIterator::Subdirectories);
  bool copiados = true;
  while (copiados && archivos.hasNext()) {
    const QString archivo = archivos.next();
    const QString destino = CarpetaDatos() + origen.relativeFilePath(archivo);
    copiados = EstaEnDisco(destino) || CopiarFicheroComprobado(archivo, destino);
  }
  return copiados;
}

// The keys that the shared settings lack; those they have stay.
bool completar_configuracion()
{
  const QString inicial = carpeta_recursos() + "/inicial/config.cfg", actual = CarpetaDatos() + "config.cfg";
  TEscriturasJuntas juntas;
  bool ok;
  SeccionesArchivo(actual, &ok);
  if (!ok) return false;  // which keys it lacks is unknown
  for (const QString& linea : LeerLineas(inicial, ok)) {
    if (linea.startsWith(u'[')) break;
    const QString clave = linea.section(u'=', 0, 0).trimmed();
    LeerClaveLlana(actual, clave, ok);
    if (!clave.isEmpty() && !ok) EscribirClaveLlana(actual, clave, linea.section(u'=', 1).trimmed());
  }
  for (const QString& seccion : SeccionesArchivo(inicial)) {
    const QStringList presentes = ClavesSeccion(actual, seccion);
    for (const QString& clave : ClavesSeccion(inicial, seccion))
      if (!presentes.contains(clave, Qt::CaseInsensitive))
        EscribirClaveSeccion(actual, seccion, clave, LeerClaveSeccion(inicial, seccion, clave, {}, ok));
  }
  return juntas.Terminar();
}

// Records of a company's own: customers, quotes and whatever else a new installation has none of.
bool hay_registros_propios()
{
  return std::ranges::any_of(TablasPrograma(), [](const ttabla_programa& tabla) {
    return !tabla.local && !r_vacia(*tabla.relacion) &&
           !QFile::exists(QStringLiteral("%1/inicial/%2.csv").arg(carpeta_recursos(), tabla.nombre()));
  });
}

// The configuration record comes last: where a start broke off before it, the next one begins anew.
void preparar_empresa_nueva(bool& ok)
{
  ok = copiar_archivos_iniciales() && completar_configuracion();
  if (!ok) return h_mensaje_key(St(12013) + CarpetaDatos());
  const ttabla_programa* configuracion = nullptr;
  for (const ttabla_programa& tabla : TablasPrograma()) {
    if (tabla.relacion == &rcf)
      configuracion = &tabla;
    else if (r_vacia(*tabla.relacion))
      ok = ok && importar_tabla(tabla, QStringLiteral("inicial"), IMPORTAR_SOLO_NUEVOS);
  }
  ok = ok && importar_tabla(*configuracion, QStringLiteral("inicial"), IMPORTAR_SOLO_NUEVOS);
}
}

QString CarpetaDatos()
{
  return path_servidor.isEmpty() ? carpeta_puesto() + '/' : path_servidor;
}

void PrepararCarpetaDatos(const QString& carpeta, bool& ok)
{
  const QDir destino(RutaEscritura(carpeta));
  // What stands there in any case of letters is never replaced, nor hidden by another one: it tells of the records, or
  // holds them.
  ok = true;
  for (const char* nombre : {"txt/OT", "cl", "pr", "ti", "pdf"})
    ok = ok && QDir().mkpath(RutaCierta(destino.filePath(nombre)));
  const auto estrenar = [&destino](const QString& nombre, const QByteArray& contenido) {
    const QString archivo = destino.filePath(nombre);
    return EstaEnDisco(archivo) || EstrenarArchivo(archivo, contenido) || EstaEnDisco(archivo);
  };
  ok = ok && estrenar(QStringLiteral("cl.vab"), {});
  const QDir recursos(carpeta_recursos());
  for (const QString& definicion : recursos.entryList({QStringLiteral("*.dft")}, QDir::Files)) {
    const QByteArray propia = ok ? LeerArchivo(recursos.filePath(definicion), ok) : QByteArray();
    ok = ok && estrenar(definicion, propia);
  }
}

void AbrirDatos(const tpaso_inicio& paso, bool& motor_iniciado, bool& nueva, bool& ok)
{
  motor_iniciado = nueva = false;
  usuario_actual = UsuarioWindows();
  d_ft("Usuario: " + usuario_actual + " Equipo: " + QSysInfo::machineHostName());
  leer_orden_fechas();

  r_inicializar(ok);
  if (ok) DeshacerSustitucionRota(ok);
  motor_iniciado = ok;
  if (!ok) {
    d_track("Eve 738434");
    return;
  }
  PrepararCarpetaDatos(CarpetaDatos(), ok);
  if (!ok) {
    h_mensaje_key(St(12013) + CarpetaDatos());
    return;
  }
  cargar_tablas(paso, ok);
  if (!ok) return;

  nueva = r_vacia(rcf);
  if (nueva && hay_registros_propios()) {  // its record was lost
    nueva = ok = false;
    h_mensaje_key(St(12064) + CarpetaDatos() + "cf.vab");
    return;
  }
  if (nueva) {
    preparar_empresa_nueva(ok);
    if (!ok) return;
  }
  if (!HayClavesGenerales()) {
    ok = false;
    h_mensaje_key(St(12064) + CarpetaDatos() + "config.cfg");
    return;
  }
  a_leer_configuracion(ok);
  if (!ok) {
    h_mensaje_key(St(12001) + "CF");
    return;
  }
  medidas_en_uso = true;
  control_acceso = ControlAccesoGuardado();
  LeerPermisos();
}

void CargarEmpresaEjemplo(bool reemplazar, bool& ok)
{
  const int modo = reemplazar ? IMPORTAR_NUEVOS_Y_EXISTENTES : IMPORTAR_SOLO_NUEVOS;
  ok = std::ranges::all_of(TablasPrograma(), [&](const ttabla_programa& tabla) {
    return importar_tabla(tabla, QStringLiteral("ejemplo"), modo);
  });
}
