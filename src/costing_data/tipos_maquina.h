#pragma once
#include <QString>
#include <QStringList>

#include "costing_data/UnitMaquinasEscalado.h"

// The kinds of press, and how the card of a press speaks of each. Numbers are those of the string table.
struct TTipoPrensa {
  enum { CONTINUA = 1, DIGITAL = 2, PLOTTER = 4, PLANCHAS = 8, SIN_PROPONER = 16 };
  const char *codigo, *rotulo;
  int medidas;             // title of the sizes
  int maxima;              // label in cm; the minimum's stands 2 behind it, those in inches 1 before each
  int ayuda;               // of the maximum; the minimum's stands behind it
  int velocidad;           // unit, metric
  int velocidad_pulgadas;  // and in inch mode
  const char* costes;      // bases of cost offered, as letters of TBaseCosteMaquina
  int preparacion;         // "Per plate" or "Per color"
  int rasgos;

  bool es(int rasgo) const { return rasgos & rasgo; }
};
const QList<TTipoPrensa>& tipos_prensa();
const TTipoPrensa& tipo_prensa(const QString& codigo);  // sheet-fed offset when unknown

// What the costs of a press are counted by.
struct TBaseCosteMaquina {
  char letra;
  const char* codigo;
  int rotulo, unidad;
  TClaseEscalado::TCoste escalado;
};
const TBaseCosteMaquina* base_coste(const QString& codigo);  // none when unknown
// Its text in the list of a press; the digital ones pay clicks.
QString rotulo_base_coste(const TBaseCosteMaquina& base, const TTipoPrensa& tipo);
QList<TBaseCosteMaquina> bases_coste(const TTipoPrensa& tipo);
