#pragma once
// Removing and replacing single records together with their index entries.
#include "tables/tipos.h"

// The current record and the half that belongs to it in the parallel relation, under the relation's lock.
void r_eliminar_valor_apuntado(trelacion r, bool& ok);
// The following expect their caller to hold the lock.
void r_eliminar_valor_apuntado_interna(trelacion r, bool& ok);
void r_reemplazar_valor_apuntado_con_indices(trelacion r, const tvalor& valor, bool& ok);
void r_eliminar_ultimo_valor_con_indices(trelacion r, bool& ok);
// Withdraws the record that holds the value, quickly when it is the last one. Takes the lock itself.
void r_comprobar_y_eliminar_ultimo_valor_con_indices(trelacion r, const QString& parte, const QString& valor, bool& ok);
