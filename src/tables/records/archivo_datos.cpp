#include "tables/records/archivo_datos.h"

#include "common/Txt.h"
#include "tables/operations/pendientes.h"

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace
{
constexpr int tamano_bloque = 512 * 1024;
constexpr int tamano_bloque_suelto = 32 * 1024;  // for records read here and there
constexpr qint64 maximo_en_bloques = 96 << 20;   // of the table
constexpr int sueltos_antes_de_bloques = 8;
constexpr int pagina = 4096;  // reading less than that of each record saves nothing

[[noreturn]] void lanzar_error_disco()
{
  const int codigo = errno;
  throw ErrorES(St(901) + " (" + enteroat(codigo) + ").");
}

bool leer_de(int fd, char* destino, qsizetype n, qint64 posicion)
{
  while (n > 0) {
    const auto leidos = pread(fd, destino, size_t(n), posicion);
    if (leidos < 0 && errno == EINTR) continue;
    if (leidos <= 0) {
      if (leidos == 0) errno = 0;
      return false;
    }
    destino += leidos;
    n -= leidos;
    posicion += leidos;
  }
  return true;
}

// The first bytes of each of several long records, one read each. A network disk answers every read after a while: it
// is asked for several at once.
bool leer_principios(int fd, char* destino, int paso, int tamano, int primero, int cuantos)
{
  using reloj = std::chrono::steady_clock;
  constexpr auto respuesta_lenta = std::chrono::microseconds(100);
  constexpr int maximo_a_la_vez = 16, minimo_de_cada_uno = 4;
  std::atomic<int> error = -1;
  const auto leer = [&](int desde, int hasta, int salto) {
    for (int i = desde; i < hasta && error < 0; i += salto)
      if (!leer_de(fd, destino + qsizetype(i) * paso, paso, qint64(primero + i) * tamano)) error = errno;
  };
  const int muestra = qMin(cuantos, minimo_de_cada_uno);
  const auto inicio = reloj::now();
  leer(0, muestra, 1);
  const bool lento = reloj::now() - inicio > muestra * respuesta_lenta;
  const int a_la_vez = lento ? qBound(1, (cuantos - muestra) / minimo_de_cada_uno, maximo_a_la_vez) : 1;
  {
    std::vector<std::jthread> otros;
    for (int k = 1; k < a_la_vez; ++k) otros.emplace_back(leer, muestra + k, cuantos, a_la_vez);
    leer(muestra, cuantos, a_la_vez);
  }
  errno = qMax(0, error.load());
  return error < 0;
}

bool escribir_en(int fd, const char* datos, qsizetype n, qint64 posicion)
{
  while (n > 0) {
    const auto escritos = pwrite(fd, datos, size_t(n), posicion);
    if (escritos < 0 && errno == EINTR) continue;
    if (escritos <= 0) return false;
    datos += escritos;
    n -= escritos;
    posicion += escritos;
  }
  return true;
}

// One append at a time in a data file, whichever program makes it. The lock lies far behind the records, because
// some file servers refuse reads of a locked range, and falls with its process.
class tcerrojo_final
{
public:
  explicit tcerrojo_final(int fd) : m_fd(fd)
  {
    for (int intento = 0; !poner(F_WRLCK); ++intento) {
      if (errno != EAGAIN && errno != EACCES && errno != EINTR) return;  // no locks on this disk
      if (intento > 5000) lanzar_error_disco();
      usleep(intento < 50 ? 100 : 2000);
    }
    m_puesto = true;
  }
  ~tcerrojo_final()
  {
    if (m_puesto) poner(F_UNLCK);
  }

private:
  bool poner(short tipo)
  {
    struct flock cerrojo {
    };
    cerrojo.l_type = tipo;
    cerrojo.l_whence = SEEK_SET;
    cerrojo.l_start = qint64(1) << 61;
    cerrojo.l_len = 1;
    return fcntl(m_fd, F_OFD_SETLK, &cerrojo) == 0;
  }
  int m_fd;
  bool m_puesto = false;
};
}

tarchivo_datos::~tarchivo_datos()
{
  cerrar();
}

void tarchivo_datos::cerrar()
{
  if (m_fd >= 0) close(m_fd);
  if (!m_ruta_nueva.isEmpty()) unlink(m_ruta_nueva.constData());
  m_fd = -1;
  m_en_pasada = m_fallo = m_existia = false;
  m_cuantos = 0;
  m_usados = 0;
  m_numero_suelto = -1;
  m_bloques.clear();
  m_principios.clear();
  m_ruta_nueva.clear();
  m_ruta.clear();
}

bool tarchivo_datos::abrir(int opciones)
{
  m_cuantos = 0;
  if (m_fd >= 0) close(m_fd);
  m_fd = open(m_ruta.constData(), O_RDWR | O_CLOEXEC | opciones, 0666);
  if (m_fd < 0 && (errno == EACCES || errno == EROFS))
    m_fd = open(m_ruta.constData(), O_RDONLY | O_CLOEXEC);  // a table that this user may only read
  if (m_fd < 0) return false;
  m_existia = true;
  recordar_nodo();
  return true;
}

void tarchivo_datos::recordar_nodo()
{
  struct stat datos;
  if (fstat(m_fd, &datos) != 0) return;
  m_dispositivo = datos.st_dev;
  m_nodo = datos.st_ino;
}

bool tarchivo_datos::sigue_siendo()
{
  struct stat datos;
  if (m_fd < 0 || stat(m_ruta.constData(), &datos) != 0 || datos.st_ino != m_nodo || datos.st_dev != m_dispositivo)
    return false;
  m_bytes = datos.st_size;
  m_vista.ver();
  return true;
}

void tarchivo_datos::situar(const QByteArray& ruta, int tamano_registro, quint64 ajenos)
{
  const bool mismo = ruta == m_ruta && tamano_registro == m_tamano;
  if (mismo && (m_en_pasada || (ajenos == m_ajenos && m_vista.vale_si_nadie_escribe()))) return;
  m_ajenos = ajenos;
  m_vista.caducar();
  if (mismo && sigue_siendo()) return;
  const bool existia = mismo && m_existia;
  cerrar();
  m_ruta = ruta;
  m_tamano = qMax(1, tamano_registro);
  abrir(0);
  // A table whose file was there is not empty now: its folder is away.
  m_existia = m_existia || existia;
  if (m_fd < 0 && (existia || (errno != ENOENT && errno != ENOTDIR))) lanzar_error_disco();
  m_bytes = m_fd < 0 ? 0 : tamano();
  m_vista.ver();
}

// This object has changed its file: others that read it are to look again.
void tarchivo_datos::escrito()
{
  tvigencia::caducar_todas();
  m_cuantos = 0;
  m_numero_suelto = -1;
  m_bloques.clear();
  m_principios.clear();
  m_vista.caducar();
}

void tarchivo_datos::exigir(bool crear)
{
  if (m_fd < 0 && !abrir(crear ? O_CREAT : 0)) lanzar_error_disco();
}

qint64 tarchivo_datos::tamano()
{
  struct stat datos;
  if (m_fd < 0) return 0;
  if (fstat(m_fd, &datos) != 0) lanzar_error_disco();
  return datos.st_size;
}

tpendientes* tarchivo_datos::pendientes() const
{
  tpendientes* p = tpendientes::de(m_ruta);
  return p && p->hay() ? p : nullptr;
}

tpendientes* tarchivo_datos::aplazar()
{
  tpendientes* p = tpendientes::de(m_ruta);
  if (p) p->empezar(registros_en_disco(), m_tamano);
  m_cuantos = 0;
  return p;
}

bool tarchivo_datos::quitar(const std::vector<int>& numeros)
{
  tpendientes* p = aplazar();
  if (p) p->quitar(numeros);
  return p;
}

int tarchivo_datos::registros()
{
  const auto* p = pendientes();
  return p ? p->registros() : registros_en_disco();
}

int tarchivo_datos::registros_en_disco()
{
  return int((m_en_pasada || !m_vista.vale_si_nadie_escribe() ? tamano() + m_usados : m_bytes) / m_tamano);
}

const QByteArray* tarchivo_datos::leer(int registro, quint64 generacion, int& inicio)
{
  m_recien_leido = false;
  if (m_usados > 0) vaciar_pendientes();
  if (const auto* p = pendientes()) {
    inicio = 0;
    if (registro < 0 || registro >= p->registros()) return nullptr;
    if (const QByteArray* cambiado = p->leer(registro)) return cambiado;
    registro = p->en_disco(registro);
  }
  if (m_fd < 0) return nullptr;
  if (m_generacion != generacion || generacion % 2 != 0) {
    m_generacion = generacion;
    m_numero_suelto = -1;
    m_bloques.clear();
    m_sueltos = 0;
  }
  const int por_bloque = qMax(1, tamano_bloque_suelto / m_tamano), numero = registro / por_bloque;
  inicio = (registro - numero * por_bloque) * m_tamano;
  if (const auto conocido = m_bloques.constFind(numero); conocido != m_bloques.constEnd()) return &*conocido;

  if (registro == m_numero_suelto) {  // sought a moment ago
    inicio = 0;
    return &m_suelto;
  }
  const int total = registros_en_disco();
  const bool entero = ++m_sueltos > sueltos_antes_de_bloques && (numero + 1) * por_bloque <= total &&
                      qint64(total) * m_tamano <= maximo_en_bloques;
  QByteArray& datos = entero ? m_bloques[numero] : m_suelto;
  datos = QByteArray(entero ? por_bloque * m_tamano : m_tamano, Qt::Uninitialized);
  if (!entero) inicio = 0;
  const int primero = entero ? numero * por_bloque : registro;
  m_numero_suelto = -1;
  if (leer_de(m_fd, datos.data(), datos.size(), qint64(primero) * m_tamano)) {
    if (!entero) m_numero_suelto = registro;
    m_recien_leido = true;
    return &datos;
  }
  const int error = errno;
  m_bloques.clear();
  errno = error;
  if (errno != 0) lanzar_error_disco();
  return nullptr;
}

void tarchivo_datos::reemplazar(int registro, const QByteArray& datos, int desde, int bytes)
{
  if (m_usados > 0) vaciar_pendientes();
  if (auto* p = aplazar()) return p->reemplazar(registro, datos);
  exigir(false);
  const bool bien = escribir_en(m_fd, datos.constData() + desde, bytes, qint64(registro) * m_tamano + desde);
  // The file is as long as it was.
  m_cuantos = 0;
  m_numero_suelto = -1;
  m_bloques.clear();
  m_principios.clear();
  if (!bien) lanzar_error_disco();
}

bool tarchivo_datos::escribir_al_final(const char* datos, qsizetype n, qint64& posicion)
{
  exigir(true);
  for (;;) {
    {
      const tcerrojo_final cerrojo(m_fd);
      // Whoever held the lock before may have put another file in the place of this one.
      if (!m_ruta_nueva.isEmpty() || sigue_siendo()) {
        posicion = tamano() / m_tamano * m_tamano;
        if (escribir_en(m_fd, datos, n, posicion)) {
          escrito();
          return true;
        }
        const int error = errno;
        if (ftruncate(m_fd, posicion) != 0) d_track("Eve 403997");
        errno = error;
        return false;
      }
    }
    if (!abrir(O_CREAT)) return false;
  }
}

int tarchivo_datos::anadir(const QByteArray& datos)
{
  if (m_usados > 0) vaciar_pendientes();
  if (auto* p = aplazar()) return p->anadir(datos);
  m_cuantos = 0;
  qint64 posicion = 0;
  if (!escribir_al_final(datos.constData(), m_tamano, posicion)) lanzar_error_disco();
  return int(posicion / m_tamano);
}

void tarchivo_datos::quitar_ultimo(int registro) noexcept
{
  if (auto* p = pendientes()) return p->quitar_ultimo();
  struct stat datos;
  if (m_fd >= 0 && fstat(m_fd, &datos) == 0 && datos.st_size == qint64(registro + 1) * m_tamano &&
      ftruncate(m_fd, qint64(registro) * m_tamano) == 0)
    escrito();
}

bool tarchivo_datos::hay_resto()
{
  return tamano() % m_tamano != 0;
}

void tarchivo_datos::quitar_resto()
{
  if (m_fd < 0) return;
  tcerrojo_final cerrojo(m_fd);
  if (hay_resto() && ftruncate(m_fd, tamano() / m_tamano * m_tamano) != 0) d_track("Eve 403996");
}

bool tarchivo_datos::quitar_ceros()
{
  const int total = registros();
  int quedan = total, inicio = 0;
  for (const QByteArray* datos; quedan > 0 && (datos = bloque(quedan - 1, true, inicio)); --quedan) {
    const char* registro = datos->constData() + inicio;
    if (std::any_of(registro, registro + m_tamano, [](char c) { return c != 0; })) break;
  }
  if (quedan == total) return true;
  d_track("Suc 403994 " + QFile::decodeName(m_ruta) + " " + QString::number(total - quedan));
  const bool quitados = ftruncate(m_fd, qint64(quedan) * m_tamano) == 0;
  escrito();
  return quitados;
}

// A block with what the operation has changed in it. The rest comes from the disk: neighbours kept from single reads
// may be older than the operation's lock.
const QByteArray* tarchivo_datos::bloque_pendiente(int registro, bool atras, int& inicio)
{
  const tpendientes& p = *pendientes();
  if (registro < 0 || registro >= p.registros()) return nullptr;
  const int caben = qMax(1, tamano_bloque_suelto / m_tamano);
  m_primero = atras ? qMax(0, registro - caben + 1) : registro;
  m_cuantos = 0;
  const int fin = atras ? registro + 1 : qMin(p.registros(), registro + caben);
  QByteArray nuevo(qsizetype(fin - m_primero) * m_tamano, Qt::Uninitialized);
  char* destino = nuevo.data();
  for (int i = m_primero, siguiente; i < fin; i = siguiente) {
    siguiente = i + 1;
    const QByteArray* cambiado = p.leer(i);
    while (!cambiado && siguiente < fin && !p.leer(siguiente) && p.en_disco(siguiente) == p.en_disco(i) + siguiente - i)
      ++siguiente;
    const qsizetype bytes = qsizetype(siguiente - i) * m_tamano;
    if (cambiado)
      std::memcpy(destino, cambiado->constData(), size_t(bytes));
    else if (!leer_de(m_fd, destino, bytes, qint64(p.en_disco(i)) * m_tamano))
      return nullptr;
    destino += bytes;
  }
  m_bloque = nuevo;
  m_paso = m_tamano;
  m_cuantos = fin - m_primero;
  inicio = (registro - m_primero) * m_tamano;
  return &m_bloque;
}

void tarchivo_datos::empezar_lectura(int bytes, quint64 generacion)
{
  m_en_pasada = true;
  m_principio = bytes > 0 && bytes + 2 * pagina <= m_tamano ? bytes : 0;
  if (m_principio == 0 || (generacion == m_generacion_principios && m_principio <= m_paso_principios)) return;
  m_principios.clear();
  m_generacion_principios = generacion;
  m_paso_principios = m_principio;
}

// Beginnings read by an earlier pass, while nothing has changed since.
bool tarchivo_datos::recordar_bloque(int registro)
{
  auto conocido = m_principios.upperBound(registro);
  if (m_principio == 0 || conocido == m_principios.begin()) return false;
  --conocido;
  const int cuantos = int(conocido->size() / m_paso_principios);
  if (registro >= conocido.key() + cuantos) return false;
  m_bloque = *conocido;
  m_paso = m_paso_principios;
  m_primero = conocido.key();
  m_cuantos = cuantos;
  return true;
}

// The records from m_primero on, each with its first bytes only when the pass wants no more.
bool tarchivo_datos::leer_bloque(int cuantos)
{
  const qsizetype bytes = qsizetype(cuantos) * m_paso;
  // Records handed out keep their block alive; a block that nobody holds serves again.
  if (!m_bloque.isDetached() || m_bloque.size() != bytes) m_bloque = QByteArray(bytes, Qt::Uninitialized);
  if (m_paso == m_tamano) return leer_de(m_fd, m_bloque.data(), bytes, qint64(m_primero) * m_tamano);
  return leer_principios(m_fd, m_bloque.data(), m_paso, m_tamano, m_primero, cuantos);
}

const QByteArray* tarchivo_datos::bloque(int registro, bool atras, int& inicio)
{
  if (!leido(registro)) {
    m_cuantos = 0;
    if (m_usados > 0) vaciar_pendientes();
    if (pendientes()) return bloque_pendiente(registro, atras, inicio);
    const int total = registros();
    if (registro < 0 || registro >= total) return nullptr;
    if (!recordar_bloque(registro) && !leer_bloque_de(registro, atras, total)) return nullptr;
  }
  inicio = (registro - m_primero) * m_paso;
  return &m_bloque;
}

bool tarchivo_datos::leer_bloque_de(int registro, bool atras, int total)
{
  m_paso = m_principio > 0 ? m_paso_principios : m_tamano;
  const int caben = qMax(1, tamano_bloque / m_paso);
  m_primero = atras ? qMax(0, registro - caben + 1) : registro;
  const int cuantos = atras ? registro - m_primero + 1 : qMin(caben, total - registro);
  if (!leer_bloque(cuantos)) return false;
  m_cuantos = cuantos;
  const bool quieta = m_generacion_principios > 0 && m_generacion_principios % 2 == 0;  // 0: nobody counts
  if (m_principio > 0 && quieta && qint64(total) * m_paso <= maximo_en_bloques)
    m_principios.insert(m_primero, m_bloque);
  return true;
}

void tarchivo_datos::empezar_de_nuevo(bool en_su_sitio)
{
  m_en_pasada = true;
  m_posicion = 0;
  if (en_su_sitio || m_fd < 0) {
    // Emptied only if need be: some disks flush a file at its closing because it once was.
    if (!abrir(O_CREAT) || (tamano() > 0 && ftruncate(m_fd, 0) != 0)) lanzar_error_disco();
    return;
  }
  const QByteArray ruta = m_ruta;
  struct stat antigua;
  const bool con_permisos = fstat(m_fd, &antigua) == 0;
  m_ruta += ".n" + QByteArray::number(numero_sesion);
  const bool abierto = abrir(O_CREAT | O_TRUNC);
  m_ruta_nueva = abierto ? m_ruta : QByteArray();
  m_ruta = ruta;
  if (!abierto) lanzar_error_disco();
  if (con_permisos && fchmod(m_fd, antigua.st_mode & 0777) != 0) d_track("Suc 403995");
}

void tarchivo_datos::empezar_detras()
{
  exigir(true);
  m_en_pasada = true;
  m_posicion = -1;
}

char* tarchivo_datos::sitio_para_escribir()
{
  const qsizetype caben = qsizetype(qMax(1, tamano_bloque / m_tamano)) * m_tamano;
  if (m_usados >= caben && !vaciar_pendientes()) return nullptr;
  m_pendientes.resize(caben);
  m_usados += m_tamano;
  return m_pendientes.data() + m_usados - m_tamano;
}

bool tarchivo_datos::vaciar_pendientes()
{
  const qsizetype n = std::exchange(m_usados, 0);
  if (n == 0) return true;
  m_cuantos = 0;
  if (auto* p = m_posicion < 0 ? aplazar() : nullptr) {
    for (qsizetype i = 0; i < n; i += m_tamano) p->anadir(m_pendientes.mid(i, m_tamano));
    return true;
  }
  qint64 posicion = m_posicion;
  const bool escrito = posicion < 0 ? escribir_al_final(m_pendientes.constData(), n, posicion)
                                    : escribir_en(m_fd, m_pendientes.constData(), n, posicion);
  if (m_posicion >= 0) m_posicion += n;
  m_fallo = m_fallo || !escrito;
  return escrito;
}

bool tarchivo_datos::terminar_pasada()
{
  if (!m_en_pasada) return true;
  if (m_posicion >= 0 || m_usados > 0) escrito();
  vaciar_pendientes();
  m_en_pasada = false;
  m_cuantos = m_principio = 0;
  m_pendientes.clear();
  if (!m_ruta_nueva.isEmpty()) {
    if (m_fallo || fdatasync(m_fd) != 0 || std::rename(m_ruta_nueva.constData(), m_ruta.constData()) != 0) {
      m_fallo = true;
      unlink(m_ruta_nueva.constData());
    }
    m_ruta_nueva.clear();
    escrito();
  }
  m_posicion = -1;
  return !std::exchange(m_fallo, false);
}

bool tarchivo_datos::mover_encima(const QString& origen, const QString& destino)
{
  QFile fichero(origen);
  if (!fichero.open(QIODevice::ReadWrite) || fdatasync(fichero.handle()) != 0) return false;
  tvigencia::caducar_todas();
  if (std::rename(QFile::encodeName(origen).constData(), QFile::encodeName(destino).constData()) == 0) return true;
  if (errno != EXDEV || !CopiarFicheroComprobado(origen, destino)) return false;
  fichero.remove();
  return true;
}
