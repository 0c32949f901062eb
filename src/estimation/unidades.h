#pragma once
// Units of measure: imperial ones in metric ones, and what the units of an operation count.
#include <array>
#include <bitset>

inline constexpr double LIBRAS_KG = 2.20462262, PIES_METRO = 3.2808399, PIES2_METRO2 = 10.7639104, CM_PULGADA = 2.54,
                        CM2_PULGADA2 = 6.4516, METROS_PIE = 0.3048, METROS2_PIE2 = 0.09290304, GRAMOS_LIBRA = 453.59237;

using TLetras = std::bitset<128>;

struct TUnidadOperacion {
  enum { SIEMPRE, PULGADAS, LIBRAS } cuando;  // offered only where the program shows such measures
  char letra;                                 // of the card's "Atributos"
  int precedencia;                            // of several letters on an old card the lowest counts
  int texto;                                  // of the string table, as the card lists it
  const char* palabra;                        // beside a quantity
  bool con_decimales;                         // areas, lengths and weights
};
inline constexpr char SIN_UNIDAD = 'Z';                            // the user says how many
extern const std::array<TUnidadOperacion, 26> UNIDADES_OPERACION;  // as the card lists them
const TUnidadOperacion& unidad_operacion(const TLetras& letras);
