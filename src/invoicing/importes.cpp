#include "invoicing/importes.h"

#include <numeric>

#include "common/numeros.h"

TImportesDocumento CalcularImportes(const std::vector<double>& lineas, const TPorcentajesDocumento& p)
{
  TImportesDocumento i;
  i.suma = std::accumulate(lineas.begin(), lineas.end(), 0.0);
  i.descuento = real_total(i.suma * p.descuento / 100);
  i.base = real_total(i.suma - i.descuento);
  i.iva = real_total(i.base * p.iva / 100);
  i.irpf = real_total(i.base * p.irpf / 100);
  i.total = i.base + i.iva + i.irpf;
  return i;
}
