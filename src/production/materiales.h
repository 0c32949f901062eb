#pragma once
// The materials of work orders: reserved in the store when production begins, taken out of it when the job is done.
#include <QStringList>

#include "tables/relacion.h"

// Within an operation that names `ot`, `ar`, and for the issue `arm`.
// The reservations of one order, as its records ask for now; an order that is not listed has none.
void ReservarMateriales(const TRegistro& ot, QStringList& sin_reservar);
// What an earlier completion has taken out, and the order uses no more, comes back.
void SacarMateriales(const TRegistro& ot);
