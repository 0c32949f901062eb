#pragma once
#include <QString>

#include <vector>

// How a work order's cost differs from that of its quote, item by item.
struct TPartida {
  QString cantidad, coste, importe;  // coste: of a unit, or the time
};
struct TLineaDesviacion {
  QString concepto;
  TPartida presupuesto, ot;  // empty where the item stands only on the other side
  double desviacion = 0;
  QString porcentaje;
};
struct TInformeDesviacion {
  std::vector<TLineaDesviacion> lineas;  // the largest deviation first
  double presupuesto = 0, ot = 0, desviacion = 0;
};

// False: there is nothing to compare, and the user has been told why.
bool AnalizarDesviacion(const QString& ot, TInformeDesviacion& informe);
