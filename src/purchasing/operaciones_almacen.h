#pragma once
#include <QStringList>

#include <optional>

#include "tables/operations/registro.h"

// What people do in the store: goods come in, are counted, cost something else. Plain data, no window; each is one
// operation. Quantities and costs are as stored: kilograms and metres.

struct TEntradaAlmacen {
  QString articulo;
  bool produccion = false;  // made in the shop, not bought
  double cantidad = 0;      // below 0: sent back
  QString documento;        // the purchase order, or the work order that made it; may be empty
  QString coste, comentario;
  double exceso_admitido = 0;  // beyond what was ordered, as the user knows
};
// Why it cannot come in like this; empty: it can.
QString MotivoEntrada(const TEntradaAlmacen& entrada);
// What it would bring beyond the quantity ordered.
double ExcesoEntrada(const TEntradaAlmacen& entrada);
// Empty: it is in the store. Otherwise why not, and nothing has happened.
QString AnotarEntrada(const TEntradaAlmacen& entrada);

// The count found so much more or less than the stock that was shown.
QString AnotarRecuento(const QString& articulo, double diferencia, const QString& comentario);

// A new average cost: by a percentage, rounded as the user sees it, or one value.
struct TCambioCostes {
  QString porcentaje;  // "5"
  int decimales = 4;
  QString coste;  // instead of the percentage
};
// Those that somebody has open keep their cost: `en_uso`.
QString CambiarCostes(const QStringList& articulos, const TCambioCostes& cambio, QStringList& en_uso);
