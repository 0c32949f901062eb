#pragma once
// A company with 50,000 quotes, and windows over them, shown where no one sees them.
#include "puesto.h"
#include "support/presupuestos.h"

inline void CargarPresupuestos()
{
  CargarTablas({{"pr1", &rpr1}, {"pr2", &rpr2}, {"cl", &rcl}, {"cf", &rcf}});
  TEmpresaConPresupuestos::Llenar(50000);
  bloqueos_activos = marcas_bloqueo_activas = true;
}

// A work order of every quote; `completar` puts more into it. The table of orders is loaded.
inline void LlenarOrdenes(const std::function<void(tvalor& ot, int numero)>& completar)
{
  r_rewrite(rot);
  int numero = 0;
  bool ok;
  Recorrer(rpr1, [&](const tvalor& v) {
    tvalor ot;
    r_copiar_valor_partes_por_nombres(ot, v, rot, rpr1, ok);
    r_evp_por_nombre(ot, rot, "Nº OT", QString::number(++numero));
    completar(ot, numero);
    r_write_valor(rot, ot, ok);
  });
  r_close(rot);
  r_indice_rehacer(rot, {}, ok);
}

// Until everything is on the screen.
inline void Pintar(TVentana& ventana)
{
  ventana.repaint();
  QCoreApplication::processEvents();
}
