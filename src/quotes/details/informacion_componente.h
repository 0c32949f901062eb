#pragma once
#include "quotes/details/satelites.h"

// Small windows that only show: what the front tab of the sheet has no room for.
void MostrarCroquisImpresion(const TTrabajoAbierto& trabajo, int componente);
void MostrarCroquisPrecorte(const TTrabajoAbierto& trabajo, int componente);
void MostrarInformacionSoporte(const TTrabajoAbierto& trabajo, const TVistaTrabajo& vista);
void MostrarInformacionBeneficio(const TTrabajoAbierto& trabajo);  // of the whole job
