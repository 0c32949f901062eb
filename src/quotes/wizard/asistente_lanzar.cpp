// The way from "New quote" to the sheet.
#include "admin/admin.h"
#include "estimation/pru.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/quotes.h"
#include "ui/ventana_sesion.h"

void LanzarAsistenteNuevoPresupuesto(bool es_ot)
{
  const int area = es_ot ? tarea::OT : tarea::PRE;
  // The new job opens in its sheet, which is read.
  if (!TienePermiso(area, derecho::CREAR) || !TienePermiso(area, derecho::LEER)) return;
  static TFormAsistenteNuevoPresupuestoFondo* creado = nullptr;
  auto& asistente = VentanaSesion(creado);
  if (!asistente.Preguntar(es_ot, CrearPresupuestoDesdeAsistente)) return;
  MostrarAlertas(asistente.Respuestas().codigo_cliente, area);
  EditarTrabajoApuntado({es_ot, true, false});
}

void CrearPresupuesto()
{
  LanzarAsistenteNuevoPresupuesto(false);
}
void CrearOTSinPresupuesto()
{
  LanzarAsistenteNuevoPresupuesto(true);
}
