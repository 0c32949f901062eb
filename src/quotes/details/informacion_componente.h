#pragma once

class TFormPresupuestos;

// Small windows that only show: what the front tab of the sheet has no room for.
void MostrarCroquisImpresion(const TFormPresupuestos& hoja);
void MostrarCroquisPrecorte(const TFormPresupuestos& hoja);
void MostrarInformacionSoporte(const TFormPresupuestos& hoja);
void MostrarInformacionBeneficio(const TFormPresupuestos& hoja);  // of the whole job
