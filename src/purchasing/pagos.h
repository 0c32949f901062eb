#pragma once
#include "documents/vencimientos.h"

// The payments of a purchase order to its supplier, one for each instalment.
extern const TVencimientos pagos_proveedores;

// ---- Within the operation of the order ----

// A set of its own takes the place of an older one, unless money has gone out on that.
void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos);
// The order has another supplier: he is owed them now, as they are.
void PasarPagosASuProveedor(TOperacion& operacion, const TRegistro& pedido);
