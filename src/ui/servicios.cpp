#include "ui/servicios.h"

TServiciosVentanas servicios_ventanas;

bool PermisoVentana(int area, int derecho)
{
  return !servicios_ventanas.tiene_permiso || servicios_ventanas.tiene_permiso(area, derecho);
}
