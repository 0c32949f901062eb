// DISCO_MALO=n: about one in n writes to shared files fails, half of them after some bytes have arrived.
// DISCO_CIEGO=n: about one in n looks at them, openings and reads.
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace
{
int leer_uno_en(const char* variable)
{
  const char* texto = getenv(variable);
  srandom(unsigned(getpid()));
  return texto ? atoi(texto) : 0;
}

bool falla(int uno_en, const char* ruta)
{
  if (uno_en <= 0 || random() % uno_en != 0 || !strstr(ruta, "/shared/")) return false;
  errno = EIO;
  return true;
}
bool falla(int uno_en, int fd)
{
  if (uno_en <= 0) return false;
  char enlace[64], ruta[1024] = {};
  snprintf(enlace, sizeof enlace, "/proc/self/fd/%d", fd);
  return readlink(enlace, ruta, sizeof ruta - 1) > 0 && falla(uno_en, ruta);
}

bool falla(int fd)
{
  static const int uno_en = leer_uno_en("DISCO_MALO");
  return falla(uno_en, fd);
}
template <class T>  // a path or an open file
bool no_se_ve(T cual)
{
  static const int uno_en = leer_uno_en("DISCO_CIEGO");
  return falla(uno_en, cual);
}
}  // namespace

extern "C" {
ssize_t pwrite64(int fd, const void* bytes, size_t n, off64_t lugar)
{
  if (!falla(fd)) return syscall(SYS_pwrite64, fd, bytes, n, lugar);
  if (random() % 2) syscall(SYS_pwrite64, fd, bytes, n / 2, lugar);
  return errno = EIO, -1;
}
ssize_t pwrite(int fd, const void* bytes, size_t n, off_t lugar)
{
  return pwrite64(fd, bytes, n, lugar);
}
ssize_t write(int fd, const void* bytes, size_t n)
{
  if (!falla(fd)) return syscall(SYS_write, fd, bytes, n);
  if (random() % 2) syscall(SYS_write, fd, bytes, n / 2);
  return errno = EIO, -1;
}
int ftruncate64(int fd, off64_t n) noexcept
{
  return falla(fd) ? -1 : int(syscall(SYS_ftruncate, fd, n));
}
int ftruncate(int fd, off_t n) noexcept
{
  return ftruncate64(fd, n);
}

int access(const char* ruta, int modo) noexcept
{
  return no_se_ve(ruta) ? -1 : int(syscall(SYS_access, ruta, modo));
}
int stat64(const char* ruta, struct stat64* s) noexcept
{
  return no_se_ve(ruta) ? -1 : int(syscall(SYS_stat, ruta, s));
}
int stat(const char* ruta, struct stat* s) noexcept
{
  return no_se_ve(ruta) ? -1 : int(syscall(SYS_stat, ruta, s));
}
int statx(int fd, const char* ruta, int modo, unsigned que, struct statx* s) noexcept
{
  return no_se_ve(ruta) ? -1 : int(syscall(SYS_statx, fd, ruta, modo, que, s));
}
int open64(const char* ruta, int modo, ...)
{
  return no_se_ve(ruta) ? -1 : int(syscall(SYS_open, ruta, modo, 0666));
}
int open(const char* ruta, int modo, ...)
{
  return open64(ruta, modo);
}
ssize_t pread64(int fd, void* bytes, size_t n, off64_t lugar)
{
  return no_se_ve(fd) ? -1 : syscall(SYS_pread64, fd, bytes, n, lugar);
}
ssize_t pread(int fd, void* bytes, size_t n, off_t lugar)
{
  return pread64(fd, bytes, n, lugar);
}
ssize_t read(int fd, void* bytes, size_t n)
{
  return no_se_ve(fd) ? -1 : syscall(SYS_read, fd, bytes, n);
}
}
