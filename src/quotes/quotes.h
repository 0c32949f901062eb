#pragma once
#include <functional>

#include <QString>

#include "estimation/descripcion_ampliada.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "estimation/trabajos_guardados.h"

// The door of this folder: quotes, the sheet that edits quotes and work orders, and TTrabajoAbierto, which opens them
// without it.

void EditarPlantillaDescripcionAmpliada();  // what new extended descriptions begin with
void AbrirPresupuestosLista();
bool PresupuestoAceptado(const QString& aceptado);     // by its part "Acep.": yes, or the number of its work order
void AbrirPresupuestosCliente(const QString& nombre);  // those of one customer, over his card
// At start-up: from then on quotes that the sheet keeps show in their list.
void IniciarPresupuestosLista();

// The wizard asks for a new job, which then opens in the sheet.
void CrearPresupuesto();
void CrearOTSinPresupuesto();

// The sheet on the job that `rpr1` or `rot` points at, whichever of its components that is. Afterwards the table
// points at the job's first component.
void EditarPresupuestoApuntado();
void EditarOTApuntada(bool solo_lectura = false);

// What a list of jobs does when the sheet has kept one, which its table then points at. Whoever owns the list fills it.
struct TListaTrabajos {
  std::function<void()> creado;                         // a new job: adds its line, selects it, shows the list
  std::function<void(const QString& numero)> cambiado;  // rewrites the selected line, which bears this number now
  std::function<QString()> buscado;                     // what its user has searched for: the customer of a new job?
};
extern TListaTrabajos lista_presupuestos, lista_ots;
