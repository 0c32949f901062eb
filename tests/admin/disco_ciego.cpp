#include "disco_ciego.h"

#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <strings.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>

// The system's calls that look at files, with these in front of them.

namespace
{
disco_ciego::TClase clase_ciega = disco_ciego::MIRADAS;
const char* final_ciego = nullptr;
int primera = 0, ciegas = 0, hechas = 0;

bool falla(disco_ciego::TClase clase, const char* ruta)
{
  const bool ausente = clase_ciega == disco_ciego::AUSENTE;
  if (!final_ciego || (clase != clase_ciega && !ausente) || !ruta) return false;
  const size_t largo = strlen(ruta), final = strlen(final_ciego);
  if (ausente ? !strstr(ruta, final_ciego) : largo < final || strcasecmp(ruta + largo - final, final_ciego) != 0)
    return false;
  ++hechas;
  if (hechas < primera || hechas - primera >= ciegas) return false;
  errno = ausente ? ENOENT : EIO;
  return true;
}

bool falla(disco_ciego::TClase clase, int fd)
{
  if (!final_ciego || clase_ciega == disco_ciego::AUSENTE) return false;  // what is open stays so
  char enlace[32], ruta[4096];
  snprintf(enlace, sizeof enlace, "/proc/self/fd/%d", fd);
  const ssize_t n = readlink(enlace, ruta, sizeof ruta - 1);
  if (n < 0) return false;
  ruta[n] = 0;
  return falla(clase, ruta);
}

template <class F>
F real(const char* nombre)
{
  return reinterpret_cast<F>(dlsym(RTLD_NEXT, nombre));
}
}

void disco_ciego::cegar(TClase clase, const char* final, int desde, int cuantas)
{
  clase_ciega = clase;
  final_ciego = final;
  primera = desde;
  ciegas = cuantas;
  hechas = 0;
}

int disco_ciego::curar()
{
  final_ciego = nullptr;
  return hechas;
}

#define SISTEMA(resultado, nombre, argumentos, valores, fallo, ...)     \
  extern "C" resultado nombre argumentos                                \
  {                                                                     \
    static const auto sistema = real<resultado(*) argumentos>(#nombre); \
    return falla(disco_ciego::__VA_ARGS__) ? fallo : sistema valores;   \
  }

SISTEMA(int, stat, (const char* ruta, struct stat* s) noexcept, (ruta, s), -1, MIRADAS, ruta)
SISTEMA(int, stat64, (const char* ruta, struct stat64* s) noexcept, (ruta, s), -1, MIRADAS, ruta)
SISTEMA(int, access, (const char* ruta, int modo) noexcept, (ruta, modo), -1, MIRADAS, ruta)
SISTEMA(int, statx, (int d, const char* ruta, int f, unsigned que, struct statx* s) noexcept, (d, ruta, f, que, s), -1,
        MIRADAS, ruta)
SISTEMA(int, open, (const char* ruta, int modo, ...), (ruta, modo, 0666), -1, MIRADAS, ruta)
SISTEMA(int, open64, (const char* ruta, int modo, ...), (ruta, modo, 0666), -1, MIRADAS, ruta)
SISTEMA(ssize_t, read, (int fd, void* b, size_t n), (fd, b, n), -1, MIRADAS, fd)
SISTEMA(DIR*, opendir, (const char* ruta), (ruta), nullptr, LISTAS, ruta)
SISTEMA(int, openat, (int d, const char* ruta, int modo, ...), (d, ruta, modo, 0666), -1, LISTAS,
        modo& O_DIRECTORY ? ruta : nullptr)
