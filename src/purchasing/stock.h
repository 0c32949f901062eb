#pragma once
#include "tables/tipos.h"

// The recount of ActualizarReservasPedidosArticuloApuntado on a record in memory.
void RecontarArticulo(tvalor& articulo);

// Tells the user that a movement was not posted, and leaves it in the trace.
void AvisarMovimientoFallido(const QString& articulo);
