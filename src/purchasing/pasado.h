#pragma once
#include <functional>
#include <vector>

#include "tables/tipos.h"

// The store as it was. Nothing is kept of the past but the movements: one pass over them gives stock and costs of every
// article at any moment. A moment is a minute number (common/fechas.h).

struct TExistencias {
  double stock = 0, coste_medio = 0, ultimo_coste = 0, precio_venta = 0;
  bool inventariable = true;  // else what comes and goes leaves its stock alone
};
TExistencias LeerExistencias(const tvalor& articulo);  // as they are now

class TPasado
{
public:
  TPasado();  // reads the movements

  // Those of its last movement up to then, or the present ones when nothing has moved since. Before its first movement:
  // the stock before it, at that movement's costs. False: the article has never moved.
  bool En(const QString& articulo, int momento, const TExistencias& ahora, TExistencias& entonces) const;

  // What the articles were worth at the end of each day, the newest first: both days included, down to the day before
  // the first movement.
  struct TDia {
    int momento = 0;  // 00:00 of that day
    // At the costs and prices of then, and at those of now: average cost, last cost, sale price.
    std::array<double, 3> entonces{}, ahora{};
  };
  std::vector<TDia> Evolucion(const std::function<bool(const QString& articulo)>& incluido, int desde, int hasta) const;

private:
  struct TMovido {
    int momento;
    TExistencias despues;
  };
  struct THistoria {
    double primera = 0;  // what the first movement brought
    std::vector<TMovido> movimientos;

    double Antes(bool inventariable) const;  // the stock before it
  };
  QHash<QString, THistoria> m_historias;  // by the article's code in capitals
  int m_primero = 0;
};
