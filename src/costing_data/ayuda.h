#pragma once
#include "ui/diseno.h"

// The links beside the costs of presses and operations.
inline TEnlace* AyudaCosteHora()
{
  return ui::EnlaceManual("LabelAyudaCosteHora", "How to determine the cost of the hour", "ManualCalculoCostes.htm");
}
inline TEnlace* AyudaCosteGolpe()
{
  return ui::EnlaceManual("LabelAyudaCosteGolpe", "How to determine the unit cost", "ManualCalculoCostes.htm");
}
