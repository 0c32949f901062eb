// Of folders that are still being written.
#include "partners/partners.h"
#include "purchasing/purchasing.h"

__attribute__((weak)) QString UltimoClienteLeido()
{
  return {};
}
__attribute__((weak)) bool CrearPapel(const TPapelPropuesto&)
{
  return false;
}
