#pragma once
// The door of this folder: how customers pay and are billed.
#include "invoicing/libros.h"
#include "invoicing/recibos.h"
#include "invoicing/ventanas.h"

void AbrirFormasPagoLista();
void AbrirBancosLista();
