// DISCO_MALO=n: about one in n writes to shared files fails, half of them after some bytes have arrived.
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace
{
bool falla(int fd)
{
  static const int uno_en = [] {
    const char* texto = getenv("DISCO_MALO");
    srandom(unsigned(getpid()));
    return texto ? atoi(texto) : 0;
  }();
  if (uno_en <= 0 || random() % uno_en != 0) return false;
  char enlace[64], ruta[1024] = {};
  snprintf(enlace, sizeof enlace, "/proc/self/fd/%d", fd);
  if (readlink(enlace, ruta, sizeof ruta - 1) <= 0 || !strstr(ruta, "/shared/")) return false;
  errno = EIO;
  return true;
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
}
