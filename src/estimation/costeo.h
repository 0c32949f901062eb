#pragma once
// The price of a component, from its records and back into them.
#include "estimation/calculo.h"
#include "tables/relacion.h"

// recalculo false: only the print data are filled, nothing is written or shown.
struct TOpcionesCalculo {
  bool recalculo = true, total_forzado = false, es_ot = false;
  int componente = 1;
};

extern int componente_error_calculo;  // component whose costing stopped on a missing field, 0 = none
extern bool falta_formato_acabado, falta_maquina, falta_formato_impresion;
extern bool recordatorio_centimetros;  // the wizard has just reminded of centimetres

// Prices the pointed component and writes its records.
bool a_calcular_pr_valor_apuntado(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones,
                                  tdatos_impresion& datos);
