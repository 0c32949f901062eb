#pragma once
// New records: made under the relation's lock, named by the user, filled from the record they copy.

#include "tables/tipos.h"

extern QString valor_clave_propuesto;  // proposed instead of the next identifier; emptied by the next new record

// copiar: fill the new record from the pointed one. tipo: the entity word of h_input, such as "cliente". Afterwards the
// new record is pointed. Cancelled by the user: ok false and r_escape.
void r_apl_nuevo_valor(trelacion r, bool copiar, const QString& tipo, QString& identificador, bool& ok);

// A new record whose program died while its user was asked for the name, more than a day ago.
bool es_alta_abandonada(trelacion r, const tvalor& v);
