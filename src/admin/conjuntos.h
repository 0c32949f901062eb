#pragma once
#include <functional>

#include "tables/tipos.h"

// Makes whole jobs of the records of quotes or work orders, given in their order: consecutive records of one set become
// the first of them with the sums of all. Only jobs with an admitted record are passed on.
class TUnirConjuntos
{
public:
  TUnirConjuntos(trelacion origen, std::function<void(const tvalor& trabajo)> tratar);
  void Anadir(const tvalor& v, bool admitido = true);
  void Terminar();  // after the last record

private:
  std::function<void(const tvalor&)> m_tratar;
  int m_conjunto;
  std::vector<std::pair<int, double>> m_sumas;  // part and sum
  tvalor m_primero;
  QString m_conjunto_actual;
  int m_componentes = 0;
  bool m_admitido = false;
};
