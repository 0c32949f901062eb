#include "estimation/geometria.h"

#include <algorithm>
#include <cmath>
#include <limits>

// Sizes and quantities that nobody means, such as 0.000001 cm, give numbers beyond every int.
static int en_int(double x)
{
  constexpr double maximo = std::numeric_limits<int>::max();
  return std::isnan(x) ? 0 : int(std::clamp(x, -maximo, maximo));
}

int parte_entera(double x)
{
  return en_int(std::floor(x + 1e-6));
}
int entero_por_exceso(double x)
{
  return en_int(std::ceil(x - 1e-6));
}

bool misma_medida(const TMedida& a, const TMedida& b)
{
  return std::abs(a.mayor() - b.mayor()) < 1e-6 && std::abs(a.menor() - b.menor()) < 1e-6;
}

bool cabe_en(const TMedida& pieza, const TMedida& hoja)
{
  return pieza.mayor() <= hoja.mayor() + 1e-6 && pieza.menor() <= hoja.menor() + 1e-6;
}

namespace
{
void quedarse_mejor(TEncaje& mejor, const TEncaje& otro)
{
  if (otro.piezas > mejor.piezas) mejor = otro;
}

// How many lie in a row. Pieces of a hair's breadth must neither overflow the products nor take for ever.
constexpr int maximo_fila = 20000;
int en_fila(double largo, double paso)
{
  return std::min(parte_entera(largo / paso), maximo_fila);
}

// Two bands along "largo": lines of "paso1" holding "caben1" pieces each, then lines of "paso2".
void encajar_bandas(double largo, double paso1, int caben1, double paso2, int caben2, int arreglo, TEncaje& mejor)
{
  for (int n1 = 1; n1 <= maximo_fila && n1 * paso1 <= largo + 1e-6; ++n1) {
    const int n2 = en_fila(largo - n1 * paso1, paso2);
    if (n2 <= 0) return;
    quedarse_mejor(mejor, {n1 * caben1 + n2 * caben2, 'M', arreglo, n1, n2, caben1 % 2 == 0 && caben2 % 2 == 0});
  }
}
}

TEncaje encajar(double alto_util, double ancho_util, const TMedida& pieza, double calle, unsigned permitido)
{
  TEncaje mejor;
  const double h = pieza.alto + calle, w = pieza.ancho + calle;
  if (pieza.vacia() || h <= 0 || w <= 0 || alto_util <= 0 || ancho_util <= 0) return mejor;
  const int alto_h = en_fila(alto_util, h), alto_w = en_fila(alto_util, w);
  const int ancho_h = en_fila(ancho_util, h), ancho_w = en_fila(ancho_util, w);
  const int derechas = alto_h * ancho_w, giradas = alto_w * ancho_h;
  if (permitido & ENCAJE_DERECHO) quedarse_mejor(mejor, {derechas, 'S', 1, 0, 0, derechas % 2 == 0});
  if (permitido & ENCAJE_GIRADO) quedarse_mejor(mejor, {giradas, 'N', 1, 0, 0, giradas % 2 == 0});
  if (permitido & ENCAJE_MIXTO) {
    encajar_bandas(alto_util, h, ancho_w, w, ancho_h, 1, mejor);
    encajar_bandas(ancho_util, h, alto_w, w, alto_h, 2, mejor);
  }
  return mejor;
}

TRejilla rejilla_paginas(double alto_util, double ancho_util, const TMedida& pagina, double calle, uint64_t plegados)
{
  TRejilla mejor;
  if (pagina.vacia() || pagina.menor() + calle <= 0) return mejor;
  const TMedida pareja{pagina.alto, 2 * pagina.ancho};
  for (const TMedida& p : {pareja, pareja.girada()}) {
    constexpr int bastantes = 32;  // no sheet is folded to more pages
    const int filas = std::min(parte_entera(alto_util / (p.alto + calle)), bastantes),
              columnas = std::min(parte_entera(ancho_util / (p.ancho + calle)), bastantes);
    for (int f = filas; f > 0; --f)
      for (int c = columnas; c > 0; --c) {
        const int paginas = 2 * f * c;
        if (paginas <= mejor.paginas || !(plegados & bit_paginas(paginas))) continue;
        mejor = {paginas, {f * (p.alto + calle) - calle, c * (p.ancho + calle) - calle}};
      }
  }
  if (mejor.paginas) return mejor;
  const TEncaje una = encajar(alto_util, ancho_util, pagina, calle, ENCAJE_DERECHO | ENCAJE_GIRADO);
  if (una.piezas) mejor = {1, una.orientacion == 'N' ? pagina.girada() : pagina};
  return mejor;
}
