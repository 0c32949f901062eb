// Doors whose rooms are being built.
#include "costing_data/costing_data.h"
#include "partners/partners.h"
#include "purchasing/purchasing.h"

#define PENDIENTE __attribute__((weak))

PENDIENTE void EditarMaquinaApuntada() {}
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
PENDIENTE void EditarOperacionOMaquina(const QString&) {}
PENDIENTE QString UltimoClienteLeido()
{
  return {};
}
