#pragma once
#include "invoicing/documento.h"

// The receipts of an invoice, one for each instalment. It is charged once all of them are.

enum class TResultadoDocumento {
  HECHO,
  NO_ESTA,
  EN_USO,            // open at another workstation
  OTRO_ESTADO,       // it is no longer in a state from which this can be done
  NUMERO_NO_VALIDO,  // no number, or too long with its company
  NUMERO_USADO,      // another document bears it
  YA_INCLUIDO,       // another document has taken one of its works or lines meanwhile
  SIN_LINEAS,
  DEMASIADAS_LINEAS,
  DEMASIADOS_PLAZOS,  // more instalments than there can be
};
// What to tell the user; empty when all went well.
QString MotivoDocumento(TResultadoDocumento resultado, TClaseDocumento clase);

// ---- Within the operation of the invoice ----

// A set of its own takes the place of an older one, unless money has come in on that.
void EmitirRecibos(TOperacion& operacion, const TRegistro& factura, const std::vector<TPlazoPago>& plazos);
void AnularRecibos(TOperacion& operacion, const QString& factura);
bool RegistroEnUso(const TRegistro& registro);
// What receipts and payments say of their terms: "Receipt 30 60 days. 5 20".
QString DescripcionPlazos(const TRegistro& documento);
