#pragma once
// A company with 50,000 quotes, and windows over them, shown where no one sees them.
#include "puesto.h"
#include "support/presupuestos.h"

inline void CargarPresupuestos()
{
  const std::pair<const char*, trelacion*> tablas[] = {{"pr1", &rpr1}, {"pr2", &rpr2}, {"cl", &rcl}, {"cf", &rcf}};
  for (const auto& [nombre, relacion] : tablas) {
    bool ok = false;
    r_cargar(*relacion, nombre, ok);
    if (!ok) qFatal("%s", nombre);
  }
  TEmpresaConPresupuestos::Llenar(50000);
  bloqueos_activos = marcas_bloqueo_activas = true;
}

// Until everything is on the screen.
inline void Pintar(TVentana& ventana)
{
  ventana.repaint();
  QCoreApplication::processEvents();
}
