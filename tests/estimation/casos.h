#pragma once
// Presses, operations, papers and jobs of a small printing house, as plain figures.
#include <cstring>

#include "estimation/calculo.h"

namespace casos
{
inline TLetras letras(const char* texto)
{
  TLetras l;
  for (; *texto; ++texto) l.set(size_t(*texto));
  return l;
}

inline void escala(TTarjeta& t, std::initializer_list<std::pair<int, double>> tramos)  // bound 0: open
{
  size_t i = 0;
  for (const auto& [hasta, valor] : tramos) t.escala[i++] = {hasta, valor, hasta > 0, true};
  t.sin_escala = !t.escala[0].acotado;
}

inline TTarjeta prensa(const char* atributos, TTipoMaquina tipo, TBaseCoste costes, int cuerpos,
                       std::initializer_list<std::pair<int, double>> tramos)
{
  TTarjeta t;
  t.letras = letras(atributos);
  t.tipo = tipo;
  t.costes = costes;
  t.cuerpos = cuerpos;
  escala(t, tramos);
  t.margenes = {1, 0.5, 0.5, 0.5, 0.4, 0};
  return t;
}

inline TTarjeta offset4()
{
  TTarjeta t =
      prensa("INA", TTipoMaquina::OffsetPliego, TBaseCoste::Horas, 4, {{2000, 4000}, {10000, 8000}, {0, 8000}});
  t.tiempo_preparacion = 0.1;
  t.tiempo_prep_impreso = 0.25;
  t.coste_hora_prod = 80;
  t.coste_hora_prep = 60;
  t.coste_plancha = 9;
  t.coste_tinta = 20;
  t.metros_unidad_tinta = 350;
  t.consumo_tinta_min = 0.05;
  t.aumento_fijo = 50;
  t.porcentaje_aumento = 3;
  t.maxima = {52, 74};
  t.minima = {21, 28};
  return t;
}
inline TTarjeta offset2()
{
  TTarjeta t = prensa("IUA5", TTipoMaquina::OffsetPliego, TBaseCoste::Golpes, 2, {{0, 0.004}});
  t.coste_preparacion = 6;
  t.coste_prep_impreso = 4;
  t.coste_minimo = 15;
  t.coste_plancha = 5;
  t.coste_tinta = 16;
  t.metros_unidad_tinta = 350;
  t.consumo_tinta_min = 0.05;
  t.aumento_fijo = 30;
  t.porcentaje_aumento = 2;
  t.maxima = {36, 52};
  return t;
}
inline TTarjeta offset1()
{
  TTarjeta t = prensa("IA", TTipoMaquina::OffsetPliego, TBaseCoste::Horas, 1, {{0, 5000}});
  t.tiempo_preparacion = 0.15;
  t.tiempo_prep_impreso = 0.2;
  t.coste_hora_prod = t.coste_hora_prep = 50;
  t.coste_plancha = 12;
  t.coste_tinta = 16;
  t.metros_unidad_tinta = 350;
  t.consumo_tinta_min = 0.05;
  t.aumento_fijo = 30;
  t.porcentaje_aumento = 2;
  t.maxima = {70, 100};
  return t;
}
inline TTarjeta digital()
{
  TTarjeta t =
      prensa("IUN", TTipoMaquina::DigitalPequeno, TBaseCoste::Pasadas, 4, {{100, 0.12}, {1000, 0.08}, {0, 0.08}});
  t.coste_prep_impreso = 3;
  t.aumento_fijo = 2;
  t.margenes = {0.5, 0.5, 0.5, 0.5, 0.4, 0};
  t.maxima = {33, 48};
  return t;
}
inline TTarjeta plotter()
{
  TTarjeta t = prensa("IUC", TTipoMaquina::DigitalGrande, TBaseCoste::Metros2, 4, {{0, 9}});
  t.coste_prep_impreso = 2;
  t.maxima = {160, 100000};
  return t;
}

inline TTarjeta por_hora(const char* atributos, double velocidad, double preparacion, double hora, double minimo = 0)
{
  TTarjeta t;
  t.letras = letras(atributos);
  escala(t, {{0, velocidad}});
  t.tiempo_preparacion = preparacion;
  t.coste_hora_prod = t.coste_hora_prep = hora;
  t.tiempo_minimo = minimo;
  return t;
}
inline TTarjeta por_unidad(const char* atributos, double coste, double preparacion, double minimo = 0)
{
  TTarjeta t;
  t.letras = letras(atributos);
  escala(t, {{0, coste}});
  t.coste_preparacion = preparacion;
  t.coste_minimo = minimo;
  return t;
}

inline const TTarjeta OFFSET4 = offset4(), OFFSET2 = offset2(), OFFSET1 = offset1(), DIGI = digital(),
                      PLOTTER = plotter();
inline const TTarjeta CORTE = por_hora("P", 5000, 0.08, 30, 0.1), PLEGADO = por_hora("H", 4000, 0.33, 35),
                      GRAPA = por_unidad("UJ", 0.03, 15), ENCOLADO = por_unidad("UJ", 0.25, 5);
inline TTarjeta plastificado()
{
  TTarjeta t = por_unidad("UEJ", 0.04, 0, 60);
  t.con_margen_especial = true;
  t.margen_especial = 15;
  return t;
}
inline const TTarjeta PLASTIFICADO = plastificado();

inline TPapel papel(TMedida medida, double gramaje, TUnidad unidad, double coste)
{
  TPapel p;
  p.hay = true;
  p.medida = medida;
  p.gramaje = gramaje;
  p.unidad = unidad;
  p.coste = coste;
  return p;
}

inline TEntrada trabajo(char tipo, double copias, TMedida acabado, int cara, int dorso, const TTarjeta& maquina,
                        TMedida impresion, const TPapel& soporte, double mancha, double margen,
                        std::initializer_list<const TTarjeta*> operaciones)
{
  TEntrada e;
  e.tipo = tipo;
  e.copias = copias;
  e.acabado = acabado;
  e.tintas_cara = cara;
  e.tintas_dorso = dorso;
  e.maquina = &maquina;
  e.margenes = maquina.margenes;
  e.impresion = impresion;
  e.papel = soporte;
  e.mancha = mancha;
  e.margen = margen;
  size_t i = 0;
  for (const TTarjeta* t : operaciones) {
    e.lineas[i].tarjeta = t;
    e.lineas[i++].se_hace = true;
  }
  return e;
}

inline TEntrada folleto()
{
  TEntrada e = trabajo('G', 5000, {21, 29.7}, 4, 4, OFFSET4, {50, 70}, papel({70, 100}, 135, TUnidad::Kg, 0.95), 30, 40,
                       {&CORTE, &PLEGADO});
  e.tiro_retiro = 'N';
  return e;
}
inline TEntrada cubierta()
{
  return trabajo('G', 2000, {21, 29.6}, 4, 4, OFFSET4, {35, 50}, papel({70, 100}, 135, TUnidad::Kg, 0.95), 40, 35,
                 {&GRAPA});
}
inline TEntrada tripa()
{
  TEntrada e = trabajo('P', 2000, {21, 14.8}, 4, 4, OFFSET4, {50, 70}, papel({70, 100}, 135, TUnidad::Kg, 0.95), 30, 35,
                       {&PLEGADO});
  e.hojas = 16;
  return e;
}
}
