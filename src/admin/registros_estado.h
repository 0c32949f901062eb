#pragma once
// Passes that read only some records of a table, by their numbers. Lists and figures of a state go this way.
#include <vector>

#include "common/Txt.h"
#include "tables/relacion.h"

std::vector<int> RegistrosDesde(trelacion r, int primero);
// Those in one of the states, with the other components of their sets, as the indexes tell; all where they do not.
std::vector<int> RegistrosEnEstado(trelacion r, const QByteArray& letras);

// ultima_parte: how far each is read, 0: to its end. Throws ErrorES when one could not be read.
template <class F>
void RecorrerRegistros(trelacion r, const std::vector<int>& numeros, int ultima_parte, F&& tratar)
{
  if (numeros.empty()) return;
  r_seek(r, numeros.front());
  r_reset_en_valor_apuntado(r, ultima_parte);
  tvalor v;
  for (const int i : numeros) {
    if (r_ordinal_valor_apuntado(r) != i) r_seek(r, i);
    if (!r_leer_siguiente_valor(r, v)) break;
    tratar(i, std::as_const(v));
  }
  r_close(r);
  if (r_fallo(r)) throw ErrorES(St(901));
}
