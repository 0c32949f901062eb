#pragma once
#include "invoicing/recibos.h"

// The payments of a purchase order to its supplier, one for each instalment.

// ---- Within the operation of the order ----

// A set of its own takes the place of an older one, unless money has gone out on that.
void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos);
// One of them is open at another workstation.
bool PagosEnUso(const QString& pedido);
void PagarPagos(TOperacion& operacion, const QString& pedido);
void QuitarPagos(TOperacion& operacion, const QString& pedido);
