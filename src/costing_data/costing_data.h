#pragma once
#include <QString>

// The door of this folder: presses, operations, products and templates.

void AbrirMaquinasLista();
void AbrirOperacionesLista();
void AbrirProductosLista();
void AbrirPlantillasLista();

// The card of the record that `rop` points at: that of a press or that of an operation.
void EditarMaquinaApuntada();
void EditarOperacionApuntada();
void EditarPlantillaApuntada();  // the one that `rti` points at
// The card, of whichever kind, that bears the code; tells the user when there is none.
void EditarOperacionOMaquina(const QString& codigo);

// Puts the machine proposal window behind the estimation engine. Called once, at start-up.
void IniciarPropuestaMaquinas();
// Whether that window tells what each press would cost; returns whether it did. A customer may be looking on.
bool MostrarCostesPropuesta(bool si);
