#include "documents/importes.h"

#include <numeric>

#include "common/decimal.h"
#include "common/numeros.h"

double RedondearImporte(double importe)
{
  return redondear(importe, decimales_totales) + 0.0;  // no "-0"
}

QString TextoImporte(double importe)
{
  return realat_total(RedondearImporte(importe));
}

TImportesDocumento CalcularImportes(const std::vector<double>& lineas, const TPorcentajesDocumento& p)
{
  TImportesDocumento i;
  i.suma = std::accumulate(lineas.begin(), lineas.end(), 0.0);
  i.descuento = RedondearImporte(i.suma * p.descuento / 100);
  i.base = RedondearImporte(i.suma - i.descuento);
  i.iva = RedondearImporte(i.base * p.iva / 100);
  i.irpf = RedondearImporte(i.base * p.irpf / 100);
  i.total = i.base + i.iva + i.irpf;
  return i;
}
