#include "admin/copias.h"

#include <filesystem>

#include "admin/claves.h"
#include "admin/copia_textos.h"
#include "admin/datos_inicio.h"
#include "admin/principal.h"
#include "admin/servicios.h"
#include "admin/tablas_programa.h"
#include "admin/traslado.h"
#include "tables/sharing/cerrojo_tabla.h"

namespace
{

const QString seccion = QStringLiteral("CopiasSeguridad");
constexpr int registros_con_espera = 100;

// What cannot be looked at, locked or read has failed, like a copy that breaks off.
bool intentar(const std::function<bool()>& paso)
{
  try {
    return paso();
  } catch (const ErrorPrograma& error) {
    d_track("Suc copia " + error.mensaje());
    return false;
  }
}

bool copiar_tabla(const ttabla_programa& tabla, const QString& destino)
{
  for (const char* extension : {".vab", ".vat", ".dft"}) {
    const QString archivo = CarpetaDatos() + tabla.nombre() + extension;
    if (EstaEnDisco(archivo) && !CopiarFicheroDirecto(RutaReal(archivo), destino + '/' + tabla.nombre() + extension))
      return false;
  }
  // Only a table without records has no data file; else its folder was away.
  return r_vacia(*tabla.relacion) || QFile::exists(destino + '/' + tabla.nombre() + ".vab");
}

bool copiar_sueltos(const QString& destino, const QStringList& archivos)
{
  return std::ranges::all_of(archivos, [&](const QString& archivo) {
    return CopiarFicheroDirecto(RutaReal(CarpetaDatos() + archivo), destino + '/' + archivo);
  });
}

// All data as they are at one moment. They are copied while others go on storing; what these have changed meanwhile is
// copied once more, and only the tables that they change during that are copied again while everybody waits.
bool copiar_datos(const QString& destino, bool completa)
{
  constexpr int intentos = 5;  // without a text that changes meanwhile
  const auto& tablas = TablasPrograma();
  std::vector<std::optional<quint64>> copiadas(tablas.size());  // the generation of each copy
  std::vector<trelacion> compartidas;
  for (const ttabla_programa& tabla : tablas)
    if (!tabla.local) compartidas.push_back(*tabla.relacion);
  TCopiaTextos textos(CarpetaDatos(), destino, completa ? carpetas_textos : QStringList());
  for (int intento = 1;; ++intento) {
    if (!textos.PonerAlDia()) return false;
    for (int vuelta = 0; vuelta < 2; ++vuelta) {
      for (size_t i = 0; i < tablas.size(); ++i) {
        if (vuelta == 0) h_espere(St(12022), double(i + 1) / double(tablas.size() + 1));
        if (tablas[i].local) continue;
        const quint64 generacion = r_generacion(*tablas[i].relacion);
        if (copiadas[i] == generacion) continue;
        copiadas[i].reset();
        if (intentar([&] { return copiar_tabla(tablas[i], destino); })) copiadas[i] = generacion;
      }
    }
    // Descriptions of jobs are written with their records, under the same locks.
    const TOperacion momento(compartidas);
    if (textos.HanCambiado()) {
      if (intento < intentos) continue;
      if (!textos.PonerAlDia()) return false;
    }
    for (size_t i = 0; i < tablas.size(); ++i)
      if (!tablas[i].local && r_generacion(*tablas[i].relacion) != copiadas[i] && !copiar_tabla(tablas[i], destino))
        return false;
    return copiar_sueltos(destino, {"config.cfg"}) &&
           (!completa || copiar_sueltos(destino, TextosSueltos(CarpetaDatos())));
  }
}

QString hoy()
{
  return QDate::currentDate().toString("dd/MM/yyyy");
}

bool toca(const QString& ultima, const QString& dias)
{
  const QDate fecha = QDate::fromString(LeerVariableConfiguracionLocal(seccion, ultima, {}), "dd/MM/yyyy");
  const int cada = textoae(LeerVariableConfiguracion(seccion, dias, dias == "DIAS" ? "1" : "7"));
  const auto pasados = fecha.daysTo(QDate::currentDate());
  return !fecha.isValid() || pasados < 0 || pasados >= cada;  // in the future: the clock was ahead that day
}

// What the tables remember beside their data: indexes, locks and unfinished operations. The next start makes them anew.
bool borrar_indices(const QString& carpeta)
{
  static const QRegularExpression suyo(R"(^\w+\.(\d+|var|lck|dia(\.\d+)?)$)",
                                       QRegularExpression::CaseInsensitiveOption);
  return std::ranges::all_of(ContenidoCarpeta(carpeta).archivos, [&](const QString& archivo) {
    return !suyo.match(archivo).hasMatch() || QFile::remove(carpeta + '/' + archivo);
  });
}

// Holds what takes the place of the present data, and the name of the backup that puts these back: whoever finds it
// there starts after a replacement that broke off.
const QString sustitucion = QStringLiteral("restaurada.parcial"), anteriores = sustitucion + "/anteriores.txt";

// Gone for good: a power cut would bring it back, and with it the question whether to drop what was entered since.
bool quitar_marca(const QString& marca)
{
  std::error_code error;
  std::filesystem::remove(marca.toStdU16String(), error);
  LlevarAlDisco(QFileInfo(marca).path());
  return !error;
}

bool reponer_anteriores(const QString& seguridad)
{
  const TEspera cursor;
  const QString destino = QDir(CarpetaDatos()).absolutePath(), aparte = destino + '/' + sustitucion + "/anteriores";
  const auto reponer_juntos = [&] {
    QDir(aparte).removeRecursively();  // of a time that broke off
    return QDir().mkpath(aparte) && TrasladarDatos(seguridad, aparte) &&
           TrasladarDatos(aparte, destino, {.mover = true, .sustituir = true});
  };
  // One by one takes minutes, but less room.
  return intentar([&] { return borrar_indices(destino); }) &&
         (intentar(reponer_juntos) ||
          intentar([&] { return TrasladarDatos(seguridad, destino, {.sustituir = true}); }));
}

// The place of the data and of the backups belongs to the workstation, not to the data.
class TSeccionesPuesto
{
public:
  TSeccionesPuesto()
  {
    bool ok;
    for (const QString& s : {QStringLiteral("SERVIDOR"), seccion})
      for (const QString& clave : ClavesSeccion(archivo(), s))
        m_claves += {s, clave, LeerClaveSeccion(archivo(), s, clave, {}, ok)};
    LeerClaveSeccion(archivo(), seccion, {}, {}, ok);
    if (!ok) throw ErrorES(St(901) + ": " + archivo());
  }
  void reponer() const
  {
    const TEscriturasJuntas juntas;
    for (const QString& s : {QStringLiteral("SERVIDOR"), seccion}) BorrarSeccionArchivo(archivo(), s);
    for (const auto& [s, clave, valor] : m_claves) EscribirClaveSeccion(archivo(), s, clave, valor);
  }

private:
  static QString archivo() { return carpeta_puesto() + "/config.cfg"; }
  struct tclave {
    QString seccion, clave, valor;
  };
  QList<tclave> m_claves;
};

}

static QString ubicacion_propuesta()
{
  return QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/Quorvex backups";
}

QString UbicacionCopias()
{
  return LeerVariableConfiguracionLocal(seccion, "UBICACION", modo_local ? ubicacion_propuesta() : QString());
}

void PonerUbicacionCopias(const QString& carpeta)
{
  // Known already, and its disk may be away now.
  if (carpeta == LeerVariableConfiguracionLocal(seccion, "UBICACION", {})) return;
  EscribirVariableConfiguracionLocal(seccion, "UBICACION", carpeta);
  EscribirVariableConfiguracionLocal(seccion, "VOLUMEN", QStorageInfo(carpeta).rootPath());
}

QStringList CopiasHechas()
{
  QStringList copias = QDir(UbicacionCopias()).entryList({"Quorvex_*"}, QDir::Dirs, QDir::Name | QDir::Reversed);
  copias.removeIf([](const QString& nombre) { return nombre.endsWith(".parcial"); });
  return copias;
}

QString MomentoCopia(const QString& copia)
{
  const QDateTime hecha = QDateTime::fromString(copia.section('_', 1, 2), "yyyyMMdd_hhmmss");
  return FechaAInterfaz(hecha.toString("dd/MM/yyyy")) + hecha.toString("  hh:mm");
}

// Where a stick or a network disk is away, its place is missing or lies on the data's own disk: no place for backups.
static bool ubicacion_presente(const QString& ubicacion)
{
  if (!QDir(ubicacion).exists()) return ubicacion == ubicacion_propuesta();
  const QString volumen =
      ubicacion == UbicacionCopias() ? LeerVariableConfiguracionLocal(seccion, "VOLUMEN", {}) : QString();
  return volumen.isEmpty() || QStorageInfo(ubicacion).rootPath() == volumen;
}

// What was left by backups that broke off, gigabytes that no list shows. Their disk may have a clock of its own: it has
// just dated the new one too.
static void quitar_restos(const QFileInfo& nueva)
{
  for (const QFileInfo& resto : nueva.dir().entryInfoList({"Quorvex_*.parcial"}, QDir::Dirs))
    if (resto.lastModified().daysTo(nueva.lastModified()) > 1) QDir(resto.filePath()).removeRecursively();
}

static void hacer_copia(const QString& ubicacion, bool completa, QString& carpeta_hecha, bool& ok)
{
  ok = false;
  QElapsedTimer reloj;
  reloj.start();
  QDateTime momento = QDateTime::currentDateTime();
  const bool presente = ubicacion_presente(ubicacion) && QDir().mkpath(ubicacion);
  QString parcial;
  bool propia;  // another workstation may begin one here in the same second: it is his who has made the folder
  do {
    carpeta_hecha = ubicacion + "/Quorvex_" + momento.toString("yyyyMMdd_hhmmss") + (completa ? "_C" : "");
    parcial = carpeta_hecha + ".parcial";
    momento = momento.addSecs(1);
    propia = presente && !QDir(carpeta_hecha).exists() && QDir().mkdir(parcial);
  } while (presente && !propia && (QDir(carpeta_hecha).exists() || QDir(parcial).exists()));
  espere_forzar_refresco = true;
  espere_forzar_mostrar = r_cardinal(rpr1) > registros_con_espera;
  h_espere(St(12022), 0.01);
  try {
    if (propia) quitar_restos(QFileInfo(parcial));
    ok = propia && copiar_datos(parcial, completa) && LlevarDiscoEntero(parcial) &&
         QDir().rename(parcial, carpeta_hecha);
  } catch (const ErrorPrograma& error) {  // a table that cannot be locked or read
    d_track("Suc copia " + error.mensaje());
  }
  h_espere_out();
  if (!ok) {
    if (propia) QDir(parcial).removeRecursively();
    return;
  }
  EscribirVariableConfiguracionLocal(seccion, "ULTIMA_COPIA", hoy());
  if (completa) EscribirVariableConfiguracionLocal(seccion, "ULTIMA_COPIA_COMPLETA", hoy());
  procesos_largos += QStringLiteral("· Copia seguridad: %1").arg(reloj.elapsed() / 1000);
}

void HacerCopiaSeguridad(bool completa, QString& carpeta_hecha, bool& ok)
{
  ok = false;
  const QString ubicacion = UbicacionCopias();
  ubicacion.isEmpty() ? h_mensaje_key(St(12021)) : hacer_copia(ubicacion, completa, carpeta_hecha, ok);
}

// Once a day: perhaps another workstation makes them.
static void avisar_sin_ubicacion()
{
  if (LeerVariableConfiguracionLocal(seccion, "ULTIMO_AVISO", {}) == hoy()) return;
  EscribirVariableConfiguracionLocal(seccion, "ULTIMO_AVISO", hoy());
  h_mensaje_key(St(12065));
}

void a_finalizar()
{
  // An old copy of the data is no backup of them.
  if (modo_recogida_datos || !carpeta_datos_ausente.isEmpty() || !HayClavesGenerales() ||
      !LeerVariableConfiguracionBoolean(seccion, "AUTOMATICA", "S"))
    return;
  const bool completa = toca("ULTIMA_COPIA_COMPLETA", "DIAS_COMPLETA");
  if (!completa && !toca("ULTIMA_COPIA", "DIAS")) return;
  if (UbicacionCopias().isEmpty()) return avisar_sin_ubicacion();
  QString carpeta;
  bool ok;
  HacerCopiaSeguridad(completa, carpeta, ok);
  if (!ok) h_mensaje_key(St(12015) + carpeta);
}

void SustituirDatos(const QString& origen, const QString& pregunta,
                    const std::function<bool(const QString& traidos)>& importar, bool& ok)
{
  ok = false;
  if (!v_unica_ejecucion()) {
    h_mensaje_key(St(12017));
    return;
  }
  if (!h_pregunta("Replace the data", "Replace the data", pregunta + ' ' + St(12018))) return;
  auto reserva = r_reservar_datos();
  if (!reserva) return h_mensaje_key(St(12017));
  const QString destino = QDir(CarpetaDatos()).absolutePath(), traidos = destino + '/' + sustitucion;
  auto quitar_traidos = qScopeGuard([&] { QDir(traidos).removeRecursively(); });
  if (!intentar([&] {
        const TEspera cursor;
        QDir(traidos).removeRecursively();  // of a time that broke off
        return QDir().mkpath(traidos) && TrasladarDatos(origen, traidos, {.otra_version = bool(importar)});
      }))
    return h_mensaje_key(St(12020));
  QString seguridad;
  HacerCopiaSeguridad(true, seguridad, ok);
  // A backup may be restored from where nothing can be written.
  const bool aparte = !ok && !seguridad.isEmpty() && UbicacionCopias() != ubicacion_propuesta();
  if (aparte) hacer_copia(ubicacion_propuesta(), true, seguridad, ok);
  if (!ok) {
    if (!seguridad.isEmpty()) h_mensaje_key(St(12015) + seguridad);
    return;
  }
  const TSeccionesPuesto puesto;
  const QString marca = CarpetaDatos() + anteriores;
  const bool anotada = intentar([&] { return EstrenarArchivo(marca, seguridad.toUtf8()) && LlevarAlDisco(marca); });
  ok = anotada && (!importar || intentar([&] { return importar(traidos); }));
  ok = intentar([] {
         r_finalizar();
         return true;
       }) &&
       ok && intentar([&] { return borrar_indices(destino); }) &&
       (importar || intentar([&] { return TrasladarDatos(traidos, destino, {.mover = true, .sustituir = true}); }));
  const bool repuestos = ok || !anotada || reponer_anteriores(seguridad);
  intentar([&] {  // the tables are closed: whatever happens, the program ends
    if (modo_local) puesto.reponer();
    if (modo_local && ok) EscribirVariableConfiguracionLocal("SERVIDOR", "CARPETA_DEJADA", {});  // not what was left
    return true;
  });
  const bool acabada = repuestos && quitar_marca(marca);
  if (!acabada) quitar_traidos.dismiss();  // the next start offers to put the earlier data back
  ok = ok && acabada;
  reserva.reset();
  const QString hecho = St(12019) + (aparte ? " The earlier data are in this backup: " + seguridad : QString());
  h_mensaje_key(ok ? hecho : acabada ? St(12020) : St(12067) + seguridad);
  FormPrincipal->TerminarSinCierre();
}

void DeshacerSustitucionRota(bool& ok)
{
  const QString marca = CarpetaDatos() + anteriores;
  if (!EstaEnDisco(marca)) return;
  auto reserva = r_reservar_datos();
  r_finalizar();
  ok = bool(reserva);
  if (!ok) return h_mensaje_key(St(12017));
  const QString seguridad = QString::fromUtf8(LeerArchivo(marca, ok));
  if (!ok) return h_mensaje_key(St(901) + ": " + marca);
  const QString titulo = "The program ended while the data were being replaced";
  // Never unasked: a copy of the folder may hold a note of months ago beside the data of today.
  QString pregunta = "The earlier data are in the backup of " + MomentoCopia(QDir(seguridad).dirName()) + ": " +
                     seguridad + '.' + AvisoSinAcceso(seguridad) +
                     " Put them back? Whatever was entered since then is lost.";
  bool repuestos = false, cancelado = false;
  while (!repuestos && h_pregunta(titulo, titulo, pregunta)) {
    repuestos = reponer_anteriores(seguridad);
    pregunta = "The earlier data are in a backup that cannot be read now: " + seguridad + ". " + St(12061);
  }
  ok = repuestos || (!h_pregunta_o_cancelar(titulo, titulo,
                                            "Without that backup some of the earlier data may be missing. End the "
                                            "program?",
                                            cancelado) &&
                     !cancelado);
  if (!ok) return;
  ok = quitar_marca(marca);
  if (!ok) return h_mensaje_key(St(901) + ": " + marca);
  QDir(CarpetaDatos() + sustitucion).removeRecursively();
  reserva.reset();
  if (repuestos) h_mensaje_key(titulo + ". The earlier ones have been put back.");
  r_inicializar(ok);
}
