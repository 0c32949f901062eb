#pragma once
// How pieces lie on sheets. Lengths in cm; the height of a sheet runs along its travel through the press.
#include <cstdint>

struct TMedida {
  double alto = 0, ancho = 0;
  bool vacia() const { return alto <= 0 || ancho <= 0; }
  double m2() const { return alto * ancho / 10000; }
  TMedida girada() const { return {ancho, alto}; }
  double mayor() const { return alto > ancho ? alto : ancho; }
  double menor() const { return alto > ancho ? ancho : alto; }
};

// Whole numbers of a quotient that may carry the dust of binary fractions.
int parte_entera(double x);
int entero_por_exceso(double x);

bool misma_medida(const TMedida& a, const TMedida& b);    // in either position
bool cabe_en(const TMedida& pieza, const TMedida& hoja);  // in either position

enum : unsigned { ENCAJE_DERECHO = 1, ENCAJE_GIRADO = 2, ENCAJE_MIXTO = 4, ENCAJE_LIBRE = 7 };

struct TEncaje {
  int piezas = 0;
  char orientacion = 'S';                     // S upright, N turned, M two bands
  int arreglo = 1, cuenta1 = 0, cuenta2 = 0;  // M: bands one above the other (1) or side by side (2), lines in each
  bool simetrico = false;                     // every line holds an even number of pieces: the sheet can be turned
};

// Pieces of alto x ancho on a surface that already has one gutter added to each side.
TEncaje encajar(double alto_util, double ancho_util, const TMedida& pieza, double calle, unsigned permitido);

struct TRejilla {
  int paginas = 0;  // on one side of the sheet
  TMedida medida;   // the pages with their gutters
};

// Sets of page counts, one bit each.
constexpr uint64_t bit_paginas(int n)
{
  return n > 0 && n < 64 ? uint64_t(1) << n : 0;
}
constexpr uint64_t PLEGADOS_USUALES = bit_paginas(2) | bit_paginas(4) | bit_paginas(6) | bit_paginas(8) |
                                      bit_paginas(12) | bit_paginas(16) | bit_paginas(24) | bit_paginas(32);

// The largest grid of pages, joined in pairs at the spine, whose number of pages can be folded.
TRejilla rejilla_paginas(double alto_util, double ancho_util, const TMedida& pagina, double calle, uint64_t plegados);
