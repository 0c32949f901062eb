#pragma once
// The door of this folder: how customers pay and are billed.
#include "invoicing/importes.h"
#include "invoicing/libros.h"
#include "invoicing/pagos.h"
#include "invoicing/plazos.h"
#include "invoicing/ventanas.h"

void AbrirFormasPagoLista();
void AbrirBancosLista();
