#include "admin/copias.h"

#include <filesystem>

#include "admin/claves.h"
#include "admin/copia_textos.h"
#include "admin/datos_inicio.h"
#include "admin/principal.h"
#include "admin/servicios.h"
#include "admin/tablas_programa.h"
#include "tables/sharing/cerrojo_tabla.h"

namespace
{

const QString seccion = QStringLiteral("CopiasSeguridad");
const QStringList carpetas_completas{"txt", "cl", "pr", "ti"};
const QStringList archivos_completos{"*.tu", "printer.txt"};
constexpr int registros_con_espera = 100;

// What stands there already is replaced in one step. The rest is flushed by whoever has copied it all.
bool copiar(const QString& origen, const QString& destino)
{
  if (!QFile::exists(destino)) return CopiarFicheroDirecto(origen, destino);
  return CopiarFicheroComprobado(origen, destino) && QFileInfo(origen).size() == QFileInfo(destino).size();
}

// Puts a file in the place of another one of the same disk.
bool mover(const QString& origen, const QString& destino)
{
  std::error_code error;
  std::filesystem::rename(origen.toStdU16String(), destino.toStdU16String(), error);
  return !error;
}

using tllevar = bool (*)(const QString& origen, const QString& destino);

// With all folders in it: one that may not be read looks empty.
bool se_lee_entera(const QString& carpeta)
{
  bool legible = QDir(carpeta).isReadable();
  QDirIterator dentro(carpeta, QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks, QDirIterator::Subdirectories);
  while (legible && dentro.hasNext()) legible = QDir(dentro.next()).isReadable();
  return legible;
}

// A file takes the place of one whose name differs in case alone. The names are read once: there may be a file for each
// job of ten years.
bool llevar_carpeta(const QString& origen, const QString& destino, tllevar llevar)
{
  const QDir desde(origen), hasta(destino);
  if (!se_lee_entera(origen) || !QDir().mkpath(destino)) return false;
  QHash<QString, QString> presentes;
  for (const QString& nombre : hasta.entryList(QDir::AllEntries | QDir::NoDotAndDotDot))
    presentes.insert(nombre.toCaseFolded(), nombre);
  const auto lugar = [&](const QString& nombre) {
    return hasta.filePath(presentes.isEmpty() || hasta.exists(nombre) ? nombre
                                                                      : presentes.value(nombre.toCaseFolded(), nombre));
  };
  for (const QString& nombre : desde.entryList(QDir::Files | QDir::NoSymLinks))
    if (!llevar(desde.filePath(nombre), lugar(nombre))) return false;
  for (const QString& nombre : desde.entryList(QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks))
    if (!llevar_carpeta(desde.filePath(nombre), lugar(nombre), llevar)) return false;
  return true;
}

bool copiar_tabla(const ttabla_programa& tabla, const QString& destino)
{
  for (const char* extension : {".vab", ".vat", ".dft"}) {
    const QString archivo = RutaReal(CarpetaDatos() + tabla.nombre() + extension);
    if (QFile::exists(archivo) && !CopiarFicheroDirecto(archivo, destino + '/' + tabla.nombre() + extension))
      return false;
  }
  // Only a table without records has no data file; else its folder was away.
  return r_vacia(*tabla.relacion) || QFile::exists(destino + '/' + tabla.nombre() + ".vab");
}

// Texts that lie beside the tables.
bool llevar_archivos(const QDir& desde, const QString& destino, tllevar llevar)
{
  return std::ranges::all_of(desde.entryList(archivos_completos, QDir::Files), [&](const QString& archivo) {
    return llevar(desde.filePath(archivo), destino + '/' + archivo);
  });
}

// All data as they are at one moment. They are copied while others go on storing; what these have changed meanwhile is
// copied once more, and only the tables that they change during that are copied again while everybody waits.
bool copiar_datos(const QString& destino, bool completa)
{
  constexpr int intentos = 5;  // without a text that changes meanwhile
  const auto& tablas = TablasPrograma();
  std::vector<std::optional<quint64>> copiadas(tablas.size());  // the generation of each copy
  TCopiaTextos textos(CarpetaDatos(), destino, completa ? carpetas_completas : QStringList());
  for (int intento = 1;; ++intento) {
    if (!textos.PonerAlDia()) return false;
    for (int vuelta = 0; vuelta < 2; ++vuelta) {
      for (size_t i = 0; i < tablas.size(); ++i) {
        if (vuelta == 0) h_espere(St(12022), double(i + 1) / double(tablas.size() + 1));
        if (tablas[i].local) continue;
        const quint64 generacion = r_generacion(*tablas[i].relacion);
        if (copiadas[i] == generacion) continue;
        copiadas[i].reset();
        if (copiar_tabla(tablas[i], destino)) copiadas[i] = generacion;
      }
    }
    // Descriptions of jobs are written with their records, under the same locks.
    const TOperacion momento({rfa, ral, rrec, rpr1, rot, rcf, rpt, rpth, rpe,  rpa,  rar, rarm, rcl,
                              rpr, rem, rag,  rba,  rca, rfp, rgp, rop,  rper, rpro, rsl, rti,  rus});
    if (textos.HanCambiado()) {
      if (intento < intentos) continue;
      if (!textos.PonerAlDia()) return false;
    }
    for (size_t i = 0; i < tablas.size(); ++i)
      if (!tablas[i].local && r_generacion(*tablas[i].relacion) != copiadas[i] && !copiar_tabla(tablas[i], destino))
        return false;
    return copiar(RutaReal(CarpetaDatos() + "config.cfg"), destino + "/config.cfg") &&
           (!completa || llevar_archivos(QDir(CarpetaDatos()), destino, copiar));
  }
}

}

namespace
{

bool llevar_textos(const QString& origen, const QString& destino, tllevar llevar)
{
  const QDir desde(origen);
  bool hecho = desde.isReadable() && llevar_archivos(desde, destino, llevar);
  for (const QString& carpeta : carpetas_completas)
    if (desde.exists(carpeta))
      hecho = hecho && llevar_carpeta(desde.filePath(carpeta), destino + '/' + carpeta, llevar);
  return hecho;
}

bool llevar_datos(const QString& origen, const QString& destino, tllevar llevar)
{
  const QDir desde(origen);
  bool hecho = true;
  for (const ttabla_programa& tabla : TablasPrograma()) {
    if (tabla.local) continue;
    const bool conocida = QFile::exists(RutaReal(desde.filePath(tabla.nombre() + ".dft")));
    for (const char* extension : {".vab", ".vat", ".dft"}) {
      const QString archivo = RutaReal(desde.filePath(tabla.nombre() + extension)),
                    nuevo = RutaReal(destino + '/' + tabla.nombre() + extension);
      if (QFile::exists(archivo))
        hecho = hecho && llevar(archivo, nuevo);
      else if (conocida && QFile::exists(nuevo))  // a table without records had no data file yet
        hecho = hecho && QFile::remove(nuevo);
    }
  }
  if (desde.exists("config.cfg")) hecho = hecho && llevar(desde.filePath("config.cfg"), destino + "/config.cfg");
  return hecho && llevar_textos(origen, destino, llevar);
}

QString hoy()
{
  return QDate::currentDate().toString("dd/MM/yyyy");
}

bool toca(const QString& ultima, const QString& dias)
{
  const QDate fecha = QDate::fromString(LeerVariableConfiguracionLocal(seccion, ultima, {}), "dd/MM/yyyy");
  const int cada = textoae(LeerVariableConfiguracion(seccion, dias, dias == "DIAS" ? "1" : "7"));
  return !fecha.isValid() || fecha.daysTo(QDate::currentDate()) >= cada;
}

// What the tables remember beside their data: indexes, locks and unfinished operations. The next start makes them anew.
void borrar_indices(const QDir& carpeta)
{
  static const QRegularExpression suyo(R"(^\w+\.(\d+|var|lck|dia(\.\d+)?)$)",
                                       QRegularExpression::CaseInsensitiveOption);
  for (const QString& archivo : carpeta.entryList(QDir::Files))
    if (suyo.match(archivo).hasMatch()) QFile::remove(carpeta.filePath(archivo));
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
  const QString volumen = LeerVariableConfiguracionLocal(seccion, "VOLUMEN", {});
  return volumen.isEmpty() || QStorageInfo(ubicacion).rootPath() == volumen;
}

// What was left by backups that broke off, gigabytes that no list shows.
static void quitar_restos(const QString& ubicacion)
{
  for (const QFileInfo& resto : QDir(ubicacion).entryInfoList({"Quorvex_*.parcial"}, QDir::Dirs))
    if (resto.lastModified().daysTo(QDateTime::currentDateTime()) > 1) QDir(resto.filePath()).removeRecursively();
}

void HacerCopiaSeguridad(bool completa, QString& carpeta_hecha, bool& ok)
{
  ok = false;
  const QString ubicacion = UbicacionCopias();
  if (ubicacion.isEmpty()) {
    h_mensaje_key(St(12021));
    return;
  }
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
    if (presente) quitar_restos(ubicacion);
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

bool CopiarDatosCompletos(const QString& origen, const QString& destino)
{
  return llevar_datos(origen, destino, copiar) && LlevarDiscoEntero(destino);
}

bool CopiarTextos(const QString& origen, const QString& destino)
{
  return llevar_textos(origen, destino, copiar) && LlevarDiscoEntero(destino);
}

void SustituirDatos(const QString& origen, const std::function<bool()>& con_tablas,
                    const std::function<bool()>& sin_tablas, bool& ok)
{
  ok = false;
  if (!v_unica_ejecucion()) {
    h_mensaje_key(St(12017));
    return;
  }
  if (!h_pregunta("Replace the data", "Replace the data", origen + ".$" + St(12018))) return;
  auto reserva = r_reservar_datos();
  if (!reserva) return h_mensaje_key(St(12017));
  QString seguridad;
  HacerCopiaSeguridad(true, seguridad, ok);
  if (!ok) {
    if (!seguridad.isEmpty()) h_mensaje_key(St(12015) + seguridad);
    return;
  }
  const QString destino = QDir(CarpetaDatos()).absolutePath();
  const TSeccionesPuesto puesto;
  ok = !con_tablas || con_tablas();
  r_finalizar();
  ok = ok && (!sin_tablas || sin_tablas());
  const bool repuestos = ok || CopiarDatosCompletos(seguridad, destino);
  borrar_indices(QDir(destino));
  if (modo_local) puesto.reponer();
  reserva.reset();
  h_mensaje_key(ok ? St(12019) : repuestos ? St(12020) : St(12067) + seguridad);
  FormPrincipal->TerminarSinCierre();
}

void RestaurarCopiaSeguridad(const QString& carpeta, bool& ok)
{
  ok = QFile::exists(RutaReal(carpeta + "/cl.vab"));
  if (!ok) return h_mensaje_key(St(12066) + carpeta);
  // Of a version with other tables: the next start would refuse them.
  for (const ttabla_programa& tabla : TablasPrograma()) {
    ok = tabla.local ||
         r_comparar_definicion(carpeta + '/' + tabla.nombre(), tabla.nombre()) != tdefinicion_guardada::OTRA;
    if (!ok) return h_mensaje_key(St(10300) + tabla.nombre().toUpper() + St(10301));
  }
  // Copied whole beside the data first: a stick that is pulled out meanwhile, or a full disk, changes nothing.
  const QString destino = QDir(CarpetaDatos()).absolutePath(), traida = destino + "/restaurada.parcial";
  QDir(traida).removeRecursively();  // of a restore that broke off
  SustituirDatos(
      "Backup of " + MomentoCopia(QDir(carpeta).dirName()),
      [&] { return QDir().mkpath(traida) && CopiarDatosCompletos(carpeta, traida); },
      [&] { return llevar_datos(traida, destino, mover); }, ok);
  QDir(traida).removeRecursively();
}
