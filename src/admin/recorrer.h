#pragma once
#include "common/Txt.h"
#include "tables/search/recorrido.h"
#include "tables/relacion.h"

// Calls f(const tvalor&) for every record of a table, in its order. The table points afterwards at the record that it
// pointed at before. False when a record could not be read.
template <class F>
bool Recorrer(trelacion r, F&& f)
{
  const int apuntado = r_ordinal_valor_apuntado(r);
  const bool leidos = r_recorrer(r, {}, [&](int, const tvalor& v) {
    f(v);
    return true;
  });
  if (apuntado >= 0) r_seek(r, apuntado);
  return leidos;
}

// The same for the last records only.
template <class F>
bool RecorrerUltimos(trelacion r, int cuantos, F&& f)
{
  const int numero = r_cardinal(r);
  if (numero == 0) return true;
  const int primero = std::max(0, numero - cuantos);
  tvalor v;
  r_seek(r, primero);
  r_reset_en_valor_apuntado(r);
  for (int i = primero; i < numero && r_leer_siguiente_valor(r, v); ++i) f(std::as_const(v));
  r_close(r);
  return !r_fallo(r);
}
