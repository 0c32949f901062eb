#include "estimation/propuesta.h"

#include <algorithm>
#include <cmath>

namespace
{
double milimetros_enteros(double x)
{
  return std::floor(x * 10 + 1e-6) / 10;
}

// The sheets that a guillotine makes of a paper with one to four cuts each way, as far as the press takes them.
void formatos_de(const TMedida& papel, const TTarjeta& maquina, double borde, std::vector<TMedida>& formatos)
{
  formatos.clear();
  for (int a = 1; a <= 4; ++a)
    for (int b = 1; b <= 4; ++b) {
      const TMedida corte{milimetros_enteros((papel.alto - 2 * borde) / a),
                          milimetros_enteros((papel.ancho - 2 * borde) / b)};
      const TMedida f{corte.menor(), corte.mayor()};
      if (f.vacia() || (!maquina.maxima.vacia() && !cabe_en(f, maquina.maxima))) continue;
      if (!maquina.minima.vacia() && !cabe_en(maquina.minima, f)) continue;
      if (std::none_of(formatos.begin(), formatos.end(), [&](const TMedida& o) { return misma_medida(o, f); }))
        formatos.push_back(f);
    }
}

// What is compared: a proposed sheet by all that it changes, a given one by the paper alone.
struct TPuntos {
  bool por_partes = false, hojas_sueltas = false;
  double coste = 0, desempate = 0;
  bool mejor_que(const TPuntos& o) const
  {
    if (por_partes != o.por_partes) return o.por_partes;
    if (hojas_sueltas != o.hojas_sueltas) return o.hojas_sueltas;
    if (std::abs(coste - o.coste) > 1e-9) return coste < o.coste;
    return desempate < o.desempate - 1e-9;
  }
};
}

TPropuesta proponer_papel_y_pliego(TEntrada e, const std::vector<TPapel>& papeles, const std::function<bool()>& probar)
{
  TPropuesta mejor;
  if (!e.maquina) return mejor;
  const bool exacto = e.tipo == 'L' || e.tipo == 'R';  // the press sheet is the finished piece
  const bool buscar = e.impresion.vacia();
  const TMedida dada = buscar && exacto ? e.acabado : e.impresion;
  TPuntos puntos;
  TResultado r;
  const auto comparar = [&](int papel, const TMedida& formato) {
    e.impresion = formato;
    calcular_impresion(e, r);
    if (r.fallo != TFallo::Ninguno) return;
    TPuntos p{r.por_partes, r.hojas_sueltas, r.importe_papel, r.kgs};
    if (buscar && !exacto) p = {r.por_partes, r.hojas_sueltas, coste_impresion(r), -formato.m2()};
    if (mejor.hay && !p.mejor_que(puntos)) return;
    puntos = p;
    mejor = {papel, formato, coste_impresion(r), true};
  };

  if (papeles.empty()) {
    const TMedida& maxima = e.maquina->maxima;
    const TMedida formato = dada.vacia() && !e.maquina->continua() ? TMedida{maxima.menor(), maxima.mayor()} : dada;
    if (!formato.vacia()) comparar(-1, formato);
    return mejor;
  }
  std::vector<TMedida> formatos;
  for (size_t i = 0; i < papeles.size(); ++i) {
    e.papel = papeles[i];
    if (e.papel.tal_cual) {
      formatos.assign(1, e.papel.medida);
    } else if (!dada.vacia()) {
      formatos.assign(1, dada);
    } else if (e.papel.bobina || e.maquina->continua()) {
      continue;
    } else {
      formatos_de(e.papel.medida, *e.maquina, e.margenes.desbarbado, formatos);
    }
    for (const TMedida& f : formatos) {
      if (probar && !probar()) return mejor;
      comparar(int(i), f);
    }
  }
  // No paper divides into sheets that take two pages side by side: then with more waste.
  const TMedida mayor{e.maquina->maxima.menor(), e.maquina->maxima.mayor()};
  if (buscar && e.tipo == 'P' && !mayor.vacia() && !e.maquina->continua() && (!mejor.hay || puntos.hojas_sueltas))
    for (size_t i = 0; i < papeles.size(); ++i) {
      e.papel = papeles[i];
      if (!e.papel.tal_cual && !e.papel.bobina) comparar(int(i), mayor);
    }
  return mejor;
}
