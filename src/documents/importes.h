#pragma once
#include <QString>
#include <vector>

// An amount with the decimals of totals, half a cent away from zero.
double RedondearImporte(double importe);
QString TextoImporte(double importe);

// The totals of a delivery note, an invoice or a purchase order. Discount, base, VAT and withholding are each rounded
// before the next one is worked out; the sum of the lines is not.
struct TPorcentajesDocumento {
  double descuento = 0, iva = 0, irpf = 0;  // irpf: withheld, 0 or negative
};
struct TImportesDocumento {
  double suma = 0, descuento = 0, base = 0, iva = 0, irpf = 0, total = 0;
  bool operator==(const TImportesDocumento&) const = default;
};
TImportesDocumento CalcularImportes(const std::vector<double>& lineas, const TPorcentajesDocumento& porcentajes);
