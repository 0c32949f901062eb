#include "shell/enlaces.h"

void CargarForms() {}

void RellenarCombosVentanas() {}
