// The way from "New quote" to the sheet.
#include "admin/admin.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/quotes.h"

void LanzarAsistenteNuevoPresupuesto(bool es_ot)
{
  if (!TienePermiso(es_ot ? tarea::OT : tarea::PRE, derecho::CREAR)) return;
  static QPointer<TFormAsistenteNuevoPresupuestoFondo> asistente;
  if (!asistente) {
    asistente = new TFormAsistenteNuevoPresupuestoFondo;
    // Before the application goes, whose fonts and screens it needs.
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, asistente, [] { delete asistente; });
  }
  if (!asistente->Preguntar(es_ot)) return;
  if (!CrearPresupuestoDesdeAsistente(asistente->Respuestas())) return;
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
