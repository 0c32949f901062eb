#pragma once
// The cheapest press sheet and paper for a component on its press. Pure, like the calculation it repeats.
#include <functional>
#include <vector>

#include "estimation/calculo.h"

struct TPropuesta {
  int papel = -1;  // among the candidates; -1: none, or a job without paper
  TMedida impresion;
  double coste = 0;
  bool hay = false;
};

// Papers come in the order that decides between equals. An empty press sheet in the job is proposed too; a filled one
// stays. `probar` is told of every pair tried and ends the search by answering false.
TPropuesta proponer_papel_y_pliego(const TEntrada& entrada, const std::vector<TPapel>& papeles,
                                   const std::function<bool()>& probar = {});
