// Doors whose rooms are being built.
#include "partners/partners.h"
#include "purchasing/purchasing.h"

#define PENDIENTE __attribute__((weak))

PENDIENTE void EditarClienteApuntado() {}
PENDIENTE void EditarAgenteApuntado() {}
PENDIENTE bool CrearCliente(const QString&)
{
  return false;
}
PENDIENTE void EditarPapelApuntado() {}
PENDIENTE bool CrearPapel(const TPapelPropuesto&)
{
  return false;
}
PENDIENTE void EditarArticuloApuntado() {}
PENDIENTE QString UltimoClienteLeido()
{
  return {};
}
