#include "tables/sharing/bloqueos.h"

#include "common/Txt.h"
#include "tables/sharing/compartida.h"
#include "tables/relacion.h"

#include <ctime>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

bool bloqueos_activos = false;
bool marcas_bloqueo_activas = false;
bool desbloqueo_solo_antiguo = false;
int espera_sin_avance = 1000;

namespace
{
const QString seccion = "UNICA";

QString fichero_variables(trelacion principal)
{
  return r_descriptor(principal)->nombre + ".var";
}

QString leer_variable(trelacion r, const QString& clave)
{
  QString valor;
  if (r_creada(r)) VarRead(fichero_variables(RelacionPrincipal(r)), clave, valor);
  return valor;
}

void procesar_mensajes()
{
  if (servicios_interfaz.procesar_mensajes) servicios_interfaz.procesar_mensajes();
}

// Waits for another session's work on a table. As long as that goes on, the waiting does; when nothing moves, the
// user may give up.
class tespera
{
public:
  explicit tespera(trelacion principal)
      : m_principal(principal),
        m_mensaje(espere_en_curso ? espere_ultimo_mensaje : QString()),
        m_con_ventana(espere_en_curso)
  {
    m_reloj.start();
  }
  ~tespera()
  {
    if (!m_mostrado) return;
    if (m_con_ventana)
      h_espere(m_mensaje);
    else
      h_espere_out();
  }

  void paso(quint64 generacion)
  {
    const double avance = PorcentajeSeccionExclusiva(m_principal);
    procesar_mensajes();
    const bool avanza = avance != m_avance || generacion != m_generacion;
    if (avanza) m_reloj.start();
    const qint64 pasado = m_reloj.elapsed() / 10;
    if (avance > 0 ? avance != m_avance : pasado >= 50) mostrar(avance);
    m_avance = avance;
    m_generacion = generacion;
    delay(pasado < 10 ? 1 : pasado < 50 ? 10 : 50);
    if (pasado >= espera_sin_avance) preguntar();
  }

private:
  void mostrar(double avance)
  {
    m_mostrado = true;
    const QString nombre = r_descriptor(m_principal)->nombre;
    if (!m_con_ventana) return h_espere(St(10316) + " [" + nombre + "]", avance);
    QString usuario;
    NombreUsuarioReindexandoRelacion(m_principal, usuario);
    if (!usuario.isEmpty()) usuario += " | ";
    h_espere(St(10314) + usuario + nombre + " | " + enteroat(qRound(avance * 100)) + St(10315), avance);
  }

  void preguntar()
  {
    const QString nombre = r_descriptor(m_principal)->nombre;
    d_track("Suc 435621: seccion exclusiva > 10 segundos: " + nombre);
    if (!h_pregunta(St(10316), St(10316), St(10316) + " [" + nombre + "]. " + St(906))) throw ErrorCancelado();
    m_reloj.start();
  }

  trelacion m_principal;
  QString m_mensaje;
  bool m_con_ventana;
  bool m_mostrado = false;
  double m_avance = 0;
  quint64 m_generacion = 0;
  QElapsedTimer m_reloj;  // since something has moved; midnight and the change of the clocks leave it alone
};

// Locks of this session, in the order in which they were taken.
struct ttoma {
  int orden;
  trelacion principal;
};
std::vector<ttoma> tomas;
int ultima_toma = 0;

// The principal half of a relation whose locks work; 0 when there is nothing to lock.
trelacion principal_con_bloqueo(trelacion r)
{
  const auto* tabla = bloqueos_activos ? r_compartida(r) : nullptr;
  return tabla && tabla->de_varios ? RelacionPrincipal(r) : 0;
}
}

// Written where it stands and without waiting for the disk: losing it loses nothing,
// and every record that is saved comes through here twice.
void mostrar_bloqueo(trelacion principal, bool bloqueada, bool rehaciendo_indices)
{
  const QByteArray texto =
      QByteArray("[UNICA]\r\nEN_SECCION_EXCLUSIVA=") + (bloqueada ? "Si" : "No") +
      "\r\nPORCENTAJE_SECCION_EXCLUSIVA=0\r\nREHACIENDO_INDICES=" + (rehaciendo_indices ? "Si" : "No") +
      "\r\nUSUARIO_REHACIENDO_INDICES=" + (rehaciendo_indices ? TextoABytes(usuario_actual) : QByteArray()) + "\r\n";
  const QByteArray ruta = QFile::encodeName(RutaEscritura(path_servidor + fichero_variables(principal)));
  const int fd = open(ruta.constData(), O_WRONLY | O_CREAT | O_CLOEXEC, 0666);
  const bool escrito = fd >= 0 && pwrite(fd, texto.constData(), size_t(texto.size()), 0) == texto.size() &&
                       ftruncate(fd, texto.size()) == 0;
  if (!escrito) d_track("Suc 4328485 " + fichero_variables(principal));
  if (fd < 0) return;
  // Readers go by the time of the last change, which the system itself only keeps to some milliseconds.
  timespec ahora[2];
  clock_gettime(CLOCK_REALTIME, &ahora[0]);
  ahora[1] = ahora[0];
  futimens(fd, ahora);
  close(fd);
}

void VarReadInterna(const QString& fichero, const QString& clave, QString& valor, int intento)
{
  bool ok = false;
  for (; intento <= 6; ++intento) {
    valor = LeerClaveSeccion(path_servidor + fichero.left(250), seccion, clave.left(250), QString(), ok);
    valor = valor.trimmed().left(250);
    if (ok) return;
    if (intento < 6) delay(intento * 10);
  }
  valor.clear();
  d_track("Suc 5432385 " + fichero);
}

void VarRead(const QString& fichero, const QString& clave, QString& valor)
{
  VarReadInterna(fichero, clave, valor, 1);
}

void VarWriteInterna(const QString& fichero, const QString& clave, const QString& valor, int intento)
{
  for (; intento <= 6; ++intento) {
    if (EscribirClaveSeccion(path_servidor + fichero.left(250), seccion, clave.left(250), valor)) return;
    if (intento < 6) delay(intento * 10);
  }
  d_track("Suc 5434521 " + fichero);
}

void VarWrite(const QString& fichero, const QString& clave, const QString& valor)
{
  VarWriteInterna(fichero, clave, valor, 1);
}

trelacion RelacionPrincipal(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (!d) return r;
  // By name: a table that is being loaded is not in its variable yet.
  const auto es = [d](const char* nombre) {
    return d->nombre.compare(QLatin1String(nombre), Qt::CaseInsensitive) == 0;
  };
  const trelacion principal = es("pr2") ? rpr1 : es("ot2") ? rot : es("ti2") ? rti : r;
  return r_creada(principal) ? principal : r;
}

bool RelacionBloqueadaEstaSesion(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d && d->bloqueada_esta_sesion;
}

bool RelacionBloqueadaOtraSesion(trelacion r)
{
  const auto* tabla = r_compartida(r);
  return tabla && tabla->de_varios && r_compartida_principal(r)->cerrojo->de_otro();
}

bool ReindexandoRelacion(trelacion r)
{
  const auto* tabla = r_compartida(r);
  if (!tabla || !tabla->de_varios || !SiNo_a_boolean(leer_variable(r, "REHACIENDO_INDICES"))) return false;
  // What a dead session left written does not count.
  const auto* principal = r_compartida_principal(r);
  return principal->tomas > 0 || principal->cerrojo->de_otro();
}

void NombreUsuarioReindexandoRelacion(trelacion r, QString& usuario)
{
  usuario = leer_variable(r, "USUARIO_REHACIENDO_INDICES");
}

double PorcentajeSeccionExclusiva(trelacion r)
{
  const auto* tabla = r_compartida(r);
  return tabla && tabla->de_varios ? textoan(leer_variable(r, "PORCENTAJE_SECCION_EXCLUSIVA")) : 0;
}

void ActualizarPorcentajeBloqueoRelacion(trelacion r, double fraccion)
{
  static QElapsedTimer ultima;
  const trelacion principal = principal_con_bloqueo(r);
  if (principal == 0 || (ultima.isValid() && ultima.elapsed() < 1000)) return;
  ultima.start();
  VarWrite(fichero_variables(principal), "PORCENTAJE_SECCION_EXCLUSIVA", realat(0, 4, fraccion));
}

bool tomar_cerrojo(trelacion r)
{
  auto& principal = *r_compartida_principal(r);
  if (principal.tomas == 0 && !principal.cerrojo->tomar()) {
    if (!principal.cerrojo->disponible()) return false;
    // Saving a record takes less than a millisecond.
    for (int i = 0; i < 30 && !principal.cerrojo->tomar(); ++i) usleep(100);
    tespera espera(RelacionPrincipal(r));
    while (!principal.cerrojo->tomar()) espera.paso(principal.cerrojo->estado().generacion);
  }
  if (principal.tomas++ == 0) tvigencia::caducar_estados();
  return true;
}

void soltar_cerrojo(tcompartida& principal)
{
  if (--principal.tomas == 0) principal.cerrojo->soltar();
}

void BloquearRelacion(trelacion r)
{
  const trelacion principal = principal_con_bloqueo(r);
  if (principal == 0 || RelacionBloqueadaEstaSesion(principal)) return;
  if (!tomar_cerrojo(principal)) return d_track("Suc 4328485 " + fichero_variables(principal));
  r_compartida(principal)->sesion = true;
  r_descriptor(principal)->bloqueada_esta_sesion = true;
  tomas.push_back({++ultima_toma, principal});
  mostrar_bloqueo(principal, true, false);
}

void LiberarRelacion(trelacion r)
{
  const trelacion principal = principal_con_bloqueo(r);
  if (principal == 0 || !RelacionBloqueadaEstaSesion(principal)) return;
  mostrar_bloqueo(principal, false, false);
  r_descriptor(principal)->bloqueada_esta_sesion = false;
  std::erase_if(tomas, [principal](const ttoma& toma) { return toma.principal == principal; });
  auto& tabla = *r_compartida(principal);
  if (std::exchange(tabla.sesion, false)) soltar_cerrojo(tabla);
}

void Bloquear2Relaciones(trelacion a, trelacion b)
{
  if (a == b) return d_track("Eve 4455685");
  if (RelacionBloqueadaOtraSesion(b)) EsperarLiberacionRelacion(b);
  BloquearRelacion(a);
  for (int intento = 0; intento < 2 && RelacionBloqueadaOtraSesion(b); ++intento) {
    LiberarRelacion(a);
    EsperarLiberacionRelacion(b);
    BloquearRelacion(a);
  }
  try {
    BloquearRelacion(b);
  } catch (...) {
    LiberarRelacion(a);
    throw;
  }
}

void EsperarLiberacionRelacion(trelacion r)
{
  const TBloqueo bloqueo(r);
}

TBloqueo::TBloqueo(trelacion r) : relacion(RelacionBloqueadaEstaSesion(RelacionPrincipal(r)) ? 0 : r)
{
  BloquearRelacion(relacion);
}

TBloqueo::~TBloqueo()
{
  LiberarRelacion(relacion);
}

TBloqueosDeSuceso::TBloqueosDeSuceso()
    : anterior(ultima_toma), escrituras(escrituras_sesion), operaciones(operaciones_guardadas)
{
}

void TBloqueosDeSuceso::terminar() const
{
  if (escrituras != escrituras_sesion) r_llevar_al_disco();
}

TBloqueosDeSuceso::~TBloqueosDeSuceso()
{
  guardado = std::uncaught_exceptions() > excepciones && operaciones != operaciones_guardadas;
  while (!tomas.empty() && tomas.back().orden > anterior) {
    const trelacion principal = tomas.back().principal;
    tomas.pop_back();
    if (!RelacionBloqueadaEstaSesion(principal)) continue;  // unloaded since
    d_track("Suc 4328486 " + r_descriptor(principal)->nombre);
    LiberarRelacion(principal);
  }
}
