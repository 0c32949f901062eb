/*
 * Stands in front of the C library's calls that write, resize, rename, link, delete, flush or
 * reserve files, and can make them fail from a chosen one on. Each wrapper asks falla, which
 * counts the calls on data files since cortar and kills the process or sets errno once the limit
 * is reached; otherwise the real function runs. The state is global to the process, so a fork has
 * its own copy and cortar must be called in the process it is meant for.
 */
#include "escrituras.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/uio.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <set>

// The system's calls that change files, with these in front of them.

namespace
{
escrituras::TCorte corte = escrituras::NINGUNO;
int siguiente = 0, limite = 0;

// Traces are no data.
bool es_dato(const char* ruta)
{
  const size_t n = strlen(ruta);
  return strncmp(ruta, escrituras::carpeta, strlen(escrituras::carpeta)) == 0 &&
         !(n > 2 && strcmp(ruta + n - 2, ".t") == 0) && !strstr(ruta, "/st.tt");
}

bool es_dato(int fd)
{
  char enlace[32], ruta[4096];
  // A descriptor has no path of its own, so /proc gives it. readlink writes no final zero, hence
  // the byte kept free.
  snprintf(enlace, sizeof enlace, "/proc/self/fd/%d", fd);
  const ssize_t n = readlink(enlace, ruta, sizeof ruta - 1);
  if (n < 0) return false;
  ruta[n] = 0;
  return es_dato(ruta);
}

// On a full disk what takes no more room goes on working, and so does what has been reserved.
std::set<ino_t> reservados;
bool necesita_sitio(int fd, off64_t hasta)
{
  // In a file of 100 bytes a write that ends at 90 needs no room; one that ends at 110 does,
  // unless the file was reserved.
  struct stat s;
  return fstat(fd, &s) == 0 && hasta > s.st_size && !reservados.contains(s.st_ino);
}

template <class T>
bool falla(T donde, bool con_sitio = false)
{
  // es_dato comes before the count, so other files do not use up numbers. With limite 3, calls 1
  // and 2 pass, and the third and those after it are cut.
  if (corte == escrituras::NINGUNO || !es_dato(donde) || ++siguiente < limite) return false;
  if (corte == escrituras::MUERTE) raise(SIGKILL);
  if (corte == escrituras::SIN_SITIO && !con_sitio) return false;
  errno = corte == escrituras::SIN_SITIO ? ENOSPC : EIO;
  return true;
}

template <class F>
F real(const char* nombre)
{
  // RTLD_NEXT skips the wrapper itself, which would otherwise call itself without end.
  return reinterpret_cast<F>(dlsym(RTLD_NEXT, nombre));
}
}

void escrituras::cortar(TCorte nuevo, int numero)
{
  corte = nuevo;
  siguiente = 0;
  limite = numero;
}

int escrituras::hechas()
{
  return siguiente;
}

const char* escrituras::carpeta = "/";

// The last arguments go to falla: the file and, for calls that may need room, whether they do.
// Without the second, a full disk lets the call through.
#define SISTEMA(resultado, nombre, argumentos, valores, ...)            \
  extern "C" resultado nombre argumentos                                \
  {                                                                     \
    static const auto sistema = real<resultado(*) argumentos>(#nombre); \
    return falla(__VA_ARGS__) ? resultado(-1) : sistema valores;        \
  }

SISTEMA(ssize_t, write, (int fd, const void* b, size_t n), (fd, b, n), fd,
        necesita_sitio(fd, lseek(fd, 0, SEEK_CUR) + off64_t(n)))
SISTEMA(ssize_t, pwrite, (int fd, const void* b, size_t n, off_t p), (fd, b, n, p), fd,
        necesita_sitio(fd, p + off_t(n)))
SISTEMA(ssize_t, pwrite64, (int fd, const void* b, size_t n, off64_t p), (fd, b, n, p), fd,
        necesita_sitio(fd, p + off64_t(n)))
SISTEMA(int, ftruncate, (int fd, off_t n) noexcept, (fd, n), fd)
SISTEMA(int, ftruncate64, (int fd, off64_t n) noexcept, (fd, n), fd)
SISTEMA(int, rename, (const char* de, const char* a) noexcept, (de, a), a)
SISTEMA(int, linkat, (int d, const char* de, int e, const char* a, int f) noexcept, (d, de, e, a, f), a)
SISTEMA(int, unlink, (const char* ruta) noexcept, (ruta), ruta)
SISTEMA(int, fsync, (int fd), (fd), fd)
SISTEMA(int, fdatasync, (int fd), (fd), fd)

extern "C" int fallocate(int fd, int modo, off_t p, off_t n)
{
  static const auto sistema = real<int (*)(int, int, off_t, off_t)>("fallocate");
  if (falla(fd, true)) return -1;
  struct stat s;
  if (fstat(fd, &s) == 0) reservados.insert(s.st_ino);
  return sistema(fd, modo, p, n);
}
