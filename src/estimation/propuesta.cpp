#include "estimation/propuesta.h"
#include "common/formatos.h"

#include <algorithm>
#include <cmath>

namespace
{
double milimetros_enteros(double x)
{
  if (medidas_pulgadas && std::abs(x / 2.54 * 16 - std::round(x / 2.54 * 16)) < 1e-4) return x;
  return std::floor(x * 10 + 1e-6) / 10;
}

// The sheets that a guillotine makes of a paper with one to four cuts each way. What the press cannot take is
// trimmed off: 35x50 becomes 33x48.
void formatos_de(const TMedida& papel, const TTarjeta& maquina, double borde, std::vector<TMedida>& formatos)
{
  formatos.clear();
  for (int a = 1; a <= 4; ++a)
    for (int b = 1; b <= 4; ++b) {
      const TMedida corte{milimetros_enteros((papel.alto - 2 * borde) / a),
                          milimetros_enteros((papel.ancho - 2 * borde) / b)};
      TMedida f{corte.menor(), corte.mayor()};
      if (!maquina.maxima.vacia())
        f = {std::min(f.alto, maquina.maxima.menor()), std::min(f.ancho, maquina.maxima.mayor())};
      if (f.vacia()) continue;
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

class TBusquedaPliego
{
public:
  explicit TBusquedaPliego(const TEntrada& entrada)
      : e(para_elegir(entrada)),
        exacto(e.tipo == 'L' || e.tipo == 'R'),
        buscar(e.impresion.vacia()),
        dada(buscar && exacto ? e.acabado : e.impresion)
  {
  }
  void sin_papel();
  void con_papeles(const std::vector<TPapel>& papeles, const std::function<bool()>& probar);
  TPropuesta mejor;

private:
  void comparar(int papel, const TMedida& formato);
  void formatos(std::vector<TMedida>& lista) const;

  TEntrada e;
  const bool exacto, buscar;  // the press sheet is the finished piece; it is to be found
  const TMedida dada;
  TPuntos puntos;
  TResultado r;
};

void TBusquedaPliego::comparar(int papel, const TMedida& formato)
{
  e.impresion = formato;
  r = calcular_elegido(e);
  if (r.fallo != TFallo::Ninguno) return;
  TPuntos p{r.por_partes, r.hojas_sueltas, r.importe_papel, r.kgs};
  if (buscar && !exacto) p = {r.por_partes, r.hojas_sueltas, r.total, -formato.m2()};
  if (mejor.hay && !p.mejor_que(puntos)) return;
  puntos = p;
  mejor = {papel, formato, coste_impresion(r), true};
}

void TBusquedaPliego::sin_papel()
{
  const TMedida& maxima = e.maquina->maxima;
  const TMedida formato = dada.vacia() && !e.maquina->continua() ? TMedida{maxima.menor(), maxima.mayor()} : dada;
  if (!formato.vacia()) comparar(-1, formato);
}

// Those in which the paper at hand may enter the press.
void TBusquedaPliego::formatos(std::vector<TMedida>& lista) const
{
  lista.clear();
  if (e.papel.tal_cual)
    lista.push_back(e.papel.medida);
  else if (!dada.vacia())
    lista.push_back(dada);
  else if (!e.papel.bobina && !e.maquina->continua())
    formatos_de(e.papel.medida, *e.maquina, e.margenes.desbarbado, lista);
}

void TBusquedaPliego::con_papeles(const std::vector<TPapel>& papeles, const std::function<bool()>& probar)
{
  std::vector<TMedida> lista;
  for (size_t i = 0; i < papeles.size(); ++i) {
    e.papel = papeles[i];
    formatos(lista);
    for (const TMedida& f : lista) {
      if (probar && !probar()) return;
      comparar(int(i), f);
    }
  }
  // No paper divides into sheets that take two pages side by side: then with more waste.
  const TMedida mayor{e.maquina->maxima.menor(), e.maquina->maxima.mayor()};
  if (!buscar || e.tipo != 'P' || mayor.vacia() || e.maquina->continua() || (mejor.hay && !puntos.hojas_sueltas))
    return;
  for (size_t i = 0; i < papeles.size(); ++i) {
    e.papel = papeles[i];
    if (!e.papel.tal_cual && !e.papel.bobina) comparar(int(i), mayor);
  }
}
}

TPropuesta proponer_papel_y_pliego(const TEntrada& e, const std::vector<TPapel>& papeles,
                                   const std::function<bool()>& probar)
{
  if (!e.maquina) return {};
  TBusquedaPliego busqueda(e);
  if (papeles.empty())
    busqueda.sin_papel();
  else
    busqueda.con_papeles(papeles, probar);
  return busqueda.mejor;
}
