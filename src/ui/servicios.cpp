#include "ui/servicios.h"

#include "common/errores.h"
#include "ui/ventana_lista.h"

TServiciosVentanas servicios_ventanas;

bool PermisoVentana(int area, int derecho)
{
  return !servicios_ventanas.tiene_permiso || servicios_ventanas.tiene_permiso(area, derecho);
}

void RenovarAjustes()
{
  if (!servicios_ventanas.renovar_ajustes) return;
  for (QWidget* ventana : QApplication::topLevelWidgets())
    if (ventana->isVisible() && qobject_cast<TVentana*>(ventana) && !qobject_cast<TVentanaLista*>(ventana)) return;
  try {
    servicios_ventanas.renovar_ajustes();
  } catch (const ErrorES&) {
    // The folder is away: they stay as they are, and the command itself, perhaps a "Close", comes next.
  }
}
