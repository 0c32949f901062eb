#include "tables/sharing/cerrojo_tabla.h"

#include "common/Txt.h"
#include "tables/sharing/vigencia.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/uio.h>
#include <unistd.h>

namespace
{
struct tcabecera_nota {
  quint64 generacion = 0;  // of the change it belongs to; any later one makes it void
  qint64 posicion = -1;
  quint32 es_final = 0;
  quint32 bytes = 0;
  quint64 suma = 0;
};
constexpr qint64 lugar_nota = 64;
constexpr quint32 maximo_nota = 8 << 20;
// The locked byte lies far behind the contents: some file servers refuse reads of a locked range.
constexpr qint64 lugar_cerrojo = qint64(1) << 61;

struct flock cerrojo(short tipo)
{
  struct flock c {
  };
  c.l_type = tipo;
  c.l_whence = SEEK_SET;
  c.l_start = lugar_cerrojo;
  c.l_len = 1;
  return c;
}

// Tells a note written whole from one that its program did not live to finish.
quint64 suma_de(const QByteArray& bytes)
{
  quint64 suma = 1469598103934665603u ^ quint64(bytes.size());
  const char* p = bytes.constData();
  const char* fin = p + bytes.size();
  for (; fin - p >= 8; p += 8) {
    quint64 palabra;
    std::memcpy(&palabra, p, 8);
    suma = (suma ^ palabra) * 1099511628211u;
    suma ^= suma >> 29;
  }
  for (; p < fin; ++p) suma = (suma ^ uchar(*p)) * 1099511628211u;
  return suma;
}
}

tcerrojo_tabla::~tcerrojo_tabla()
{
  if (m_fd >= 0) close(m_fd);
}

bool tcerrojo_tabla::abrir(bool crear)
{
  if (m_fd >= 0) return true;
  m_fd = open(m_ruta.constData(), O_RDWR | O_CLOEXEC | (crear ? O_CREAT : 0), 0666);
  struct stat datos;
  if (m_fd < 0 || fstat(m_fd, &datos) != 0) return m_fd >= 0;
  m_dispositivo = datos.st_dev;
  m_nodo = datos.st_ino;
  return true;
}

bool tcerrojo_tabla::disponible()
{
  return abrir();
}

// A restored backup may have put another file in this one's place.
bool tcerrojo_tabla::sigue_siendo() const
{
  struct stat presente;
  return stat(m_ruta.constData(), &presente) == 0 && presente.st_ino == m_nodo && presente.st_dev == m_dispositivo;
}

bool tcerrojo_tabla::tomar()
{
  while (!m_mio) {
    if (!abrir()) return false;
    auto c = cerrojo(F_WRLCK);
    if (fcntl(m_fd, F_OFD_SETLK, &c) != 0) {
      if (errno == EINTR) continue;
      if (errno == EAGAIN || errno == EACCES) return false;
      // A disk without locks: this session can only be its sole user.
    }
    if (sigue_siendo()) {
      m_mio = true;
    } else {
      close(m_fd);
      m_fd = -1;
    }
  }
  return true;
}

void tcerrojo_tabla::soltar()
{
  if (!m_mio) return;
  auto c = cerrojo(F_UNLCK);
  fcntl(m_fd, F_OFD_SETLK, &c);
  m_mio = false;
}

// After a file could not be opened: it is not there, or not for this user.
static void exigir_que_falte()
{
  constexpr std::array sin_fichero{ENOENT, ENOTDIR, EACCES, EPERM, EROFS};
  if (std::ranges::find(sin_fichero, errno) == sin_fichero.end()) throw ErrorES(St(901));
}

bool tcerrojo_tabla::de_otro()
{
  if (m_mio) return false;
  if (!abrir(false)) return exigir_que_falte(), false;
  auto c = cerrojo(F_WRLCK);
  return fcntl(m_fd, F_OFD_GETLK, &c) == 0 && c.l_type != F_UNLCK;
}

tcerrojo_tabla::testado tcerrojo_tabla::estado()
{
  testado leido;
  if (!abrir(false)) return exigir_que_falte(), testado();
  const auto inicio = std::chrono::steady_clock::now();
  const auto n = pread(m_fd, &leido, sizeof leido, 0);
  if (n < 0) throw ErrorES(St(901));
  tvigencia::ha_tardado(std::chrono::steady_clock::now() - inicio);
  // Earlier versions wrote less.
  return n >= ssize_t(2 * sizeof leido.generacion) ? leido : testado();
}

tcerrojo_tabla::testado tcerrojo_tabla::estado_del_disco()
{
  if (!m_mio && m_fd >= 0) {
    close(m_fd);
    m_fd = -1;
  }
  return estado();
}

static tcabecera_nota cabecera_de(quint64 generacion, const tcerrojo_tabla::tnota& nota)
{
  return {generacion, nota.posicion, nota.es_final, quint32(nota.bytes.size()), suma_de(nota.bytes)};
}

static bool escribir_en(int fd, std::initializer_list<QByteArrayView> trozos, qint64 lugar)
{
  std::array<iovec, 4> partes;
  size_t n = 0;
  ssize_t total = 0;
  for (const QByteArrayView& trozo : trozos) {
    partes[n++] = {const_cast<char*>(trozo.data()), size_t(trozo.size())};
    total += trozo.size();
  }
  return pwritev(fd, partes.data(), int(n), lugar) == total;
}

template <typename T>
static QByteArrayView bytes_de(const T& dato)
{
  return {reinterpret_cast<const char*>(&dato), qsizetype(sizeof dato)};
}

bool tcerrojo_tabla::poner_estado(const testado& nuevo, const tnota* nota)
{
  if (!abrir()) return false;
  if (!nota) return pwrite(m_fd, &nuevo, sizeof nuevo, 0) == ssize_t(sizeof nuevo);
  static constexpr char hueco[lugar_nota - sizeof nuevo] = {};
  const auto cabecera = cabecera_de(nuevo.generacion, *nota);
  return escribir_en(m_fd, {bytes_de(nuevo), bytes_de(hueco), bytes_de(cabecera), nota->bytes}, 0);
}

bool tcerrojo_tabla::anotar(quint64 generacion, const tnota& nota)
{
  const auto cabecera = cabecera_de(generacion, nota);
  return abrir() && escribir_en(m_fd, {bytes_de(cabecera), nota.bytes}, lugar_nota);
}

tcerrojo_tabla::tnota tcerrojo_tabla::nota(quint64 generacion)
{
  tcabecera_nota c;
  if (!abrir(false) || pread(m_fd, &c, sizeof c, lugar_nota) != ssize_t(sizeof c) || c.generacion != generacion ||
      c.bytes > maximo_nota || (c.bytes == 0 && !c.es_final))
    return {};
  tnota n{c.posicion, c.es_final != 0, QByteArray(qsizetype(c.bytes), '\0')};
  const auto leidos = pread(m_fd, n.bytes.data(), c.bytes, lugar_nota + qint64(sizeof c));
  if (leidos != ssize_t(c.bytes) || suma_de(n.bytes) != c.suma) return {};
  return n;
}
