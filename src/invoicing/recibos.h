#pragma once
#include "documents/vencimientos.h"

// The receipts of an invoice, one for each instalment. It is charged once all of them are.
extern const TVencimientos recibos_clientes;

// ---- Within the operation of the invoice ----

// A set of its own takes the place of an older one, unless money has come in on that.
void EmitirRecibos(TOperacion& operacion, const TRegistro& factura, const std::vector<TPlazoPago>& plazos);
// The invoice has another customer: he owes them now, as they are.
void PasarRecibosASuCliente(TOperacion& operacion, const TRegistro& factura);
void AnularRecibos(TOperacion& operacion, const QString& factura);
