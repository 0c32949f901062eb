#include "estimation/unidades.h"

using U = TUnidadOperacion;
const std::array<TUnidadOperacion, 26> UNIDADES_OPERACION{
    {{U::SIEMPRE, 'J', 16, 67, "copies", false},    {U::SIEMPRE, 'P', 18, 69, "sheets", false},
     {U::SIEMPRE, 'B', 22, 73, "sheets", false},    {U::SIEMPRE, 'H', 23, 74, "sheets", false},
     {U::SIEMPRE, 'O', 17, 68, "passes", false},    {U::SIEMPRE, 'R', 24, 75, "strokes", false},
     {U::SIEMPRE, 'L', 15, 66, "plates", false},    {U::LIBRAS, '/', 7, 715, "lb", true},
     {U::PULGADAS, '|', 1, 709, "sq ft", true},     {U::PULGADAS, '@', 2, 710, "sq in", true},
     {U::PULGADAS, '#', 3, 711, "in", true},        {U::PULGADAS, '$', 4, 712, "sq in", true},
     {U::PULGADAS, '%', 5, 713, "sq in", true},     {U::PULGADAS, '&', 6, 714, "sq ft", true},
     {U::SIEMPRE, 'K', 19, 70, "kg", true},         {U::SIEMPRE, 'M', 8, 59, "m²", true},
     {U::SIEMPRE, '2', 9, 60, "cm²", true},         {U::SIEMPRE, '1', 10, 61, "cm", true},
     {U::SIEMPRE, '4', 11, 62, "cm²", true},        {U::SIEMPRE, '6', 12, 63, "cm²", true},
     {U::SIEMPRE, '7', 13, 64, "m²", true},         {U::SIEMPRE, 'G', 20, 71, "pages", false},
     {U::SIEMPRE, 'Q', 21, 72, "originals", false}, {U::SIEMPRE, 'T', 25, 76, "inks", false},
     {U::SIEMPRE, '3', 14, 65, "job", false},       {U::SIEMPRE, SIN_UNIDAD, 99, 77, "units", false}}};

const TUnidadOperacion& unidad_operacion(const TLetras& letras)
{
  const TUnidadOperacion* primera = &UNIDADES_OPERACION.back();
  for (const TUnidadOperacion& u : UNIDADES_OPERACION)
    if (letras.test(size_t(u.letra)) && u.precedencia < primera->precedencia) primera = &u;
  return *primera;
}
