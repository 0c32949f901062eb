#pragma once
// New records: named by the user, filled from the record they copy, stored when their card is accepted.

#include "tables/tipos.h"

extern QString valor_clave_propuesto;  // proposed instead of the next identifier; emptied by the next new record

struct tnuevo_valor {
  tvalor valor, mitad;  // with its half in the parallel relation, if it has one
};

// copiar: fill the new record from the pointed one. tipo: the entity word of h_input, such as "cliente". Nothing is
// stored yet. Cancelled by the user: ok false and r_escape.
void r_apl_nuevo_valor(trelacion r, bool copiar, const QString& tipo, tnuevo_valor& nuevo, QString& identificador,
                       bool& ok);
// Stores it with its other half and points at it. False: another record has its identifier by now.
bool r_guardar_nuevo_valor(trelacion r, const tnuevo_valor& nuevo);
// Then the user is asked for another one. False: he has cancelled.
bool r_renombrar_nuevo_valor(trelacion r, const QString& tipo, tnuevo_valor& nuevo, QString& identificador);

// Their numbers are proposed no more: documents may still name the records, which are about to be deleted under their
// table's lock. Whoever wants one of them types it.
void r_recordar_borrados(trelacion r, const QStringList& claves);
// Whether a deleted record may have borne it: of names without a number nobody knows.
bool r_pudo_borrarse(trelacion r, const QString& clave);

// A new record of an earlier version, whose program died while its user was asked for the name, more than a day ago.
bool es_alta_abandonada(trelacion r, const tvalor& v);
