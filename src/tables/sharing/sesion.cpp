#include "tables/relacion.h"

#include "common/Txt.h"
#include "tables/operations/diario.h"
#include "tables/sharing/cambios.h"
#include "tables/sharing/cerrojo_tabla.h"

#include <unistd.h>

QString path_servidor;
bool modo_local = true;
QString carpeta_datos_ausente;
QString prefijo_sesion = "RT";
bool modo_recogida_datos = false;
QString nombre_aplicacion = "PRINTER";

testadistica_carga estadistica_cargas[4];
testadistica_busqueda estadistica_busquedas[2];

quint64 arranque_datos = 0;

constexpr int minutos_sesion_olvidada = 2880;

static void procesar_mensajes()
{
  if (servicios_interfaz.procesar_mensajes) servicios_interfaz.procesar_mensajes();
}

static QString fichero_sesion(int n)
{
  return prefijo_sesion + QString::number(n) + ".sis";
}

// Held while the session lives, so that one that broke off is known at once.
static std::optional<tcerrojo_tabla> cerrojo_sesion;

static QString fichero_cerrojo(int n)
{
  return prefijo_sesion + QString::number(n) + ".lck";
}

static QString con_barra(const QString& carpeta)
{
  const bool sin_ella = !carpeta.isEmpty() && !QStringLiteral("\\/:").contains(carpeta.back());
  return sin_ella ? carpeta + u'/' : carpeta;
}

// Without an answer the session would work on tables of its own, unseen.
static QString leer_servidor(const QString& clave)
{
  bool ok;
  const QString valor = LeerClaveSeccion("config.cfg", "SERVIDOR", clave, {}, ok);
  if (!ok) throw ErrorES(St(901));
  return valor.trimmed();
}

// Another workstation may be writing the file: the folder counts when two readings agree.
static QString leer_carpeta_datos()
{
  const auto leer = [] { return leer_servidor("PATH_SERVIDOR"); };
  QString anterior = leer();
  delay(10);
  QString actual = leer();
  struct treintento {
    int espera;
    const char* codigo;
  };
  for (const treintento& i : {treintento{50, "Suc 634376"}, {100, "Suc 6343732"}, {500, "Suc 6343723"}}) {
    if (actual == anterior) break;
    delay(i.espera + QRandomGenerator::global()->bounded(i.espera / 10));
    anterior = std::exchange(actual, leer());
    d_track(i.codigo);
  }
  return con_barra(actual);
}

static QString sin_conexion(const QString& carpeta)
{
  return St(10307) + " [" + carpeta + "]";
}

// What the user reads of a shared folder without a database; empty when it has one.
static QString lo_que_falta(const QString& carpeta)
{
  const auto alguno = [&](const QString& extension) {
    return fexiste(carpeta + "CL" + extension) || fexiste(carpeta + "PR1" + extension);
  };
  if (carpeta.isEmpty()) return {};
  if (!alguno(".DFT")) return St(10306) + carpeta + '.';
  return alguno(".VAB") ? QString() : sin_conexion(carpeta);
}

// The workstation's own tables hold somebody's work, not just what every new installation begins with.
static bool puesto_tiene_empresa()
{
  const auto con_registros = [](const char* tabla) { return fsize_por_nombre(tabla) > 0; };
  return con_registros("cf.vab") && (con_registros("cl.vab") || con_registros("pr1.vab"));
}

static bool preguntar(const QString& texto)
{
  return h_pregunta(St(12060), St(12060), texto);
}

// Where it is now, if the user knows: a folder that holds the tables. The choice stays.
static bool buscar_carpeta_datos()
{
  const QString alrededor = QFileInfo(QDir::cleanPath(path_servidor)).path();
  while (preguntar(St(12073))) {
    const QString elegida = con_barra(h_carpeta("Data folder", alrededor));
    if (elegida.isEmpty()) continue;
    if (const QString falta = lo_que_falta(elegida); !falta.isEmpty()) {
      h_mensaje_key(falta);
      continue;
    }
    EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", elegida);
    path_servidor = elegida;
    return true;
  }
  return false;
}

// The folder is there and holds tables, or the user says what to do without it: nothing is made in its place.
static bool elegir_carpeta_datos()
{
  path_servidor = leer_carpeta_datos();
  modo_local = path_servidor.isEmpty();
  for (QString falta; !(falta = lo_que_falta(path_servidor)).isEmpty();) {
    d_ft("Eve 237283 " + path_servidor);
    if (preguntar(falta + ' ' + St(12061))) {
      path_servidor = leer_carpeta_datos();
      continue;
    }
    if (!puesto_tiene_empresa() || !preguntar(St(12062))) {
      if (buscar_carpeta_datos()) break;
      return false;
    }
    d_ft("Suc 2353483");
    carpeta_datos_ausente = std::exchange(path_servidor, QString());
  }
  modo_local = path_servidor.isEmpty();
  return true;
}

static void elegir_modo_recogida()
{
  QString valor = leer_servidor("RECOGIDA_DATOS");
  if (valor.isEmpty()) {
    delay(50);
    valor = leer_servidor("RECOGIDA_DATOS");
  }
  modo_recogida_datos = mayusculas(valor) == "S";
}

// One look at the folder, and not one for each number.
static QStringList ficheros_sesiones(const QString& extension)
{
  return BuscarArchivos(prefijo_sesion + "[0-9]*" + extension);
}

static bool sesion_viva(const QString& fichero)
{
  const QString cerrojo = fichero.chopped(4) + ".lck";
  return !EstaEnDisco(cerrojo) || tcerrojo_tabla(QFile::encodeName(RutaEscritura(cerrojo))).de_otro();
}

// Whoever makes or removes files of sessions holds this lock meanwhile, so that no number is given twice.
class TArranques : public tcerrojo_tabla
{
public:
  TArranques() : tcerrojo_tabla(QFile::encodeName(RutaEscritura(prefijo_sesion + ".lck")))
  {
    for (int i = 0; i < 500 && !tomar() && disponible(); ++i) delay(10);
  }
};

// Begins what a session notes of the tables that it writes, one a line.
static const QByteArray cabecera_notas = "TABLES\n";

bool anotar_tabla_escrita(const QString& nombre)
{
  if (!cerrojo_sesion) return true;
  QFile notas(RutaEscritura(fichero_cerrojo(numero_sesion)));
  if (!notas.open(QIODevice::Append | QIODevice::Unbuffered)) return false;
  const qint64 antes = notas.size();
  const QByteArray linea = nombre.toUtf8() + '\n';
  if (notas.write(linea) == linea.size() && fdatasync(notas.handle()) == 0) return true;
  notas.resize(antes);  // half a name would spoil the next one
  return false;
}

bool olvidar_tablas_escritas()
{
  if (!cerrojo_sesion) return true;
  QFile notas(RutaEscritura(fichero_cerrojo(numero_sesion)));
  return notas.open(QIODevice::ReadWrite | QIODevice::Unbuffered) && notas.resize(cabecera_notas.size()) &&
         notas.write(cabecera_notas) == cabecera_notas.size();
}

// The tables that dead sessions had written are to be looked through. False: any may be damaged.
static bool poner_en_duda(const QStringList& sesiones)
{
  QSet<QString> tablas;
  for (const QString& sesion : sesiones) {
    bool ok;
    const QByteArray notas = LeerArchivo(sesion.chopped(4) + ".lck", ok);
    if (!ok || !notas.startsWith(cabecera_notas) || !notas.endsWith('\n')) return false;
    for (const QByteArray& tabla : notas.mid(cabecera_notas.size()).split('\n'))
      if (!tabla.isEmpty()) tablas << QString::fromUtf8(tabla);
  }
  return std::ranges::all_of(tablas, [](const QString& tabla) {
    const QString datos = RutaEscritura((QDir::isAbsolutePath(tabla) ? QString() : path_servidor) + tabla + ".vab"),
                  cerrojo = datos.chopped(4) + ".lck";
    tcerrojo_tabla suyo(QFile::encodeName(cerrojo));
    auto estado = suyo.estado();
    estado.arranque = 0;
    return suyo.poner_estado(estado) && LlevarAlDisco(cerrojo);
  });
}

static void contar_arranque(tcerrojo_tabla& arranques)
{
  auto estado = arranques.estado();
  const QStringList sesiones = ficheros_sesiones(".sis");
  const bool todas_rotas = !sesiones.isEmpty() && std::ranges::none_of(sesiones, sesion_viva);
  if (estado.generacion == 0 || (todas_rotas && !poner_en_duda(sesiones))) {
    estado.generacion =
        qMax(estado.generacion + 1, quint64(QDateTime::currentSecsSinceEpoch()));  // never one of before
    arranques.poner_estado(estado);
    LlevarAlDisco(prefijo_sesion + ".lck");
  }
  arranque_datos = estado.generacion;
}

// The first free number. Making the file claims it, so two workstations that start together get two numbers.
static bool tomar_numero_sesion()
{
  TArranques arranques;
  contar_arranque(arranques);
  for (int n = 1; n <= 10000; ++n) {
    if (fexiste(fichero_sesion(n))) continue;
    QFile fichero(RutaEscritura(fichero_sesion(n)));
    if (!fichero.open(QIODevice::WriteOnly | QIODevice::NewOnly)) {
      if (fichero.exists()) continue;
      return false;  // the folder takes no files
    }
    fichero.write(TextoABytes(tiempo_sistema_dd_mm_aaaa_hh_mm()));
    numero_sesion = n;
    cerrojo_sesion.emplace(QFile::encodeName(RutaEscritura(fichero_cerrojo(n))));
    if (!cerrojo_sesion->tomar()) {  // the others would take it for dead
      cerrojo_sesion.reset();
      eliminar_fichero_por_nombre(fichero_cerrojo(n));
      fichero.remove();
      return false;
    }
    olvidar_tablas_escritas();
    LlevarAlDisco(fichero_cerrojo(n));
    fichero.close();
    LlevarAlDisco(QFileInfo(fichero).path());  // a power cut is known by what it leaves
    return true;
  }
  return false;
}

static void dejar_numero_sesion()
{
  const TArranques arranques;
  eliminar_fichero_por_nombre(fichero_sesion(numero_sesion));
  cerrojo_sesion.reset();
  eliminar_fichero_por_nombre(fichero_cerrojo(numero_sesion));
}

// No name of a table's file: those go when the data are replaced.
static std::unique_ptr<tcerrojo_tabla> cerrojo_sustitucion()
{
  return std::make_unique<tcerrojo_tabla>(QFile::encodeName(RutaEscritura(prefijo_sesion + "-datos.lck")));
}

std::unique_ptr<tcerrojo_tabla> r_reservar_datos()
{
  auto cerrojo = cerrojo_sustitucion();
  return cerrojo->tomar() && v_unica_ejecucion() ? std::move(cerrojo) : nullptr;
}

// The session counts before it looks whether the data are reserved, and who reserves them looks for sessions after it:
// one of them sees the other.
static bool comenzar_sesion()
{
  while (tomar_numero_sesion()) {
    if (!cerrojo_sustitucion()->de_otro()) return true;
    dejar_numero_sesion();
    const QString titulo = "The data are being replaced";
    if (!h_pregunta(titulo, titulo, "Another workstation is restoring a backup or importing data. " + St(12061)))
      return false;
  }
  d_ftt("Eve 432334");
  h_mensaje_key(sin_conexion(path_servidor.isEmpty() ? carpeta_puesto() : path_servidor));
  return false;
}

void r_inicializar(bool& ok)
{
  ok = false;
  procesar_mensajes();
  r_vaciar_tabla_relaciones();
  path_servidor.clear();
  modo_local = true;
  modo_recogida_datos = false;
  carpeta_datos_ausente.clear();
  if (EstaEnDisco("config.cfg")) {
    if (!elegir_carpeta_datos()) return;
    elegir_modo_recogida();
  }
  prefijo_sesion = path_servidor + "RT";
  if (!comenzar_sesion()) return;
  try {
    completar_operaciones();
  } catch (const ErrorES&) {
    dejar_numero_sesion();
    throw;
  }
  procesar_mensajes();

  if (!ReemplazarArchivo("st" + QString::number(numero_sesion) + ".t", QByteArray())) {
    d_ftt("Eve 432333");
    dejar_numero_sesion();
    return h_mensaje_key(sin_conexion(carpeta_puesto()));
  }
  ok = true;
  d_ft("");
  d_ft("INICIO SESION: " + tiempo_sistema_dd_mm_aaaa_hh_mm());
  d_ft(("Aplicacion: " + nombre_aplicacion).left(52));
  d_ft("Path Servidor: " + path_servidor);
}

void RenovarSesion()
{
  if (!cerrojo_sesion) return;  // it has ended, though a last message may still stand there
  ReemplazarArchivo(fichero_sesion(numero_sesion), TextoABytes(tiempo_sistema_dd_mm_aaaa_hh_mm()));
  r_asegurar_tablas();
}

bool v_unica_ejecucion()
{
  const QString propia = QFileInfo(fichero_sesion(numero_sesion)).fileName();
  return std::ranges::none_of(ficheros_sesiones(".sis"), [&](const QString& sesion) {
    return QFileInfo(sesion).fileName().compare(propia, Qt::CaseInsensitive) != 0 && sesion_viva(sesion);
  });
}

static void borrar_relaciones_temporales_antiguas()
{
  const QDateTime limite = QDateTime::currentDateTime().addDays(-7);
  for (const QString& ruta : BuscarArchivos("*.vab")) {
    const QFileInfo fichero(ruta);
    if (!fichero.fileName().contains(u'_') || fichero.lastModified() >= limite) continue;
    eliminar_fichero_por_nombre(ruta);
    d_ft("Erase Automatico: " + fichero.fileName());
  }
}

static void trazar_fin_de_sesion()
{
  d_ft("FIN SESION: " + tiempo_sistema_dd_mm_aaaa_hh_mm());
  QString texto;
  TextoTiemposSesion(texto);
  d_ft(texto);
  TextoTiemposProceso(texto);
  d_ft(texto);
  const QString raya(30, u'=');
  d_ft(raya + " SECUENCIA " + raya);
  secuencia_pasos = AnularTodosEMails(secuencia_pasos);
  for (qsizetype i = 0; i <= secuencia_pasos.size(); i += 120) d_ft(secuencia_pasos.mid(i, 120));
  d_ft(QString(71, u'='));
}

// What dead sessions had written may still be on its way to the disk. Their notes tell of it after a power cut, and go
// only once it has arrived.
static bool asegurar_escrito_por_muertas()
{
  return LlevarDiscoEntero(QFileInfo(RutaEscritura(fichero_cerrojo(numero_sesion))).path());
}

// By the clock of this workstation, which may be wrong by days: who lives is not forgotten.
static void borrar_sesiones_olvidadas()
{
  for (const QString& sesion : ficheros_sesiones(".sis")) {
    if (EstaEnDisco(sesion.chopped(4) + ".lck") && sesion_viva(sesion)) continue;
    bool leida;
    const QString inicio = LeerLineas(sesion, leida).value(0);
    if (tiempo_sistema_n_minutos() - texto_fecha_hora_a_n(inicio) <= minutos_sesion_olvidada) continue;
    if (!asegurar_escrito_por_muertas()) return;
    eliminar_fichero_por_nombre(sesion);
  }
}

// What sessions have left behind. When the folder cannot be looked at, the next one does it.
static void recoger_restos()
{
  const TArranques arranques;
  if (!arranques.mio()) return;
  borrar_sesiones_olvidadas();
  if (!v_unica_ejecucion()) return;
  const QStringList muertas = ficheros_sesiones(".sis");
  if (!muertas.isEmpty() && !asegurar_escrito_por_muertas()) return;
  for (const QString& fichero : muertas + ficheros_sesiones(".lck")) eliminar_fichero_por_nombre(fichero);
  for (const QString& ruta : BuscarArchivos("*.sis")) eliminar_fichero_por_nombre(ruta);
}

void r_finalizar()
{
  for (trelacion r = 1; r <= maximo_relaciones; ++r)
    if (r_creada(r)) r_descargar(r);
  bool en_disco = false;
  try {
    r_llevar_al_disco();
    en_disco = r_asegurar_tablas();
  } catch (const ErrorES& error) {
    h_mensaje_key(error.mensaje());
  }
  trazar_fin_de_sesion();
  if (!en_disco) return cerrojo_sesion.reset();  // as one that broke off: the next start looks through its tables
  dejar_numero_sesion();
  try {
    borrar_relaciones_temporales_antiguas();
    recoger_restos();
  } catch (const ErrorES& error) {
    d_track(error.mensaje());
  }
}
