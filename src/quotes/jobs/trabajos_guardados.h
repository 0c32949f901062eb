#pragma once
#include "estimation/pru.h"

// Jobs as they are stored: header record, detail record and description file of each component, kept together when a
// job is copied, put back or deleted. "principal" is the relation of the headers (pr1 or ot), "paralela" that of the
// details (pr2 or ot2). Every routine answers whether all of its work was done; the user is told by the caller, who
// also holds the principal relation's lock.

// Key of a header record: "1500/2" of a quote, "Nº OT" of a work order.
QString LeerClaveTrabajo(trelacion principal, const tvalor& valor);
bool ApuntarTrabajo(trelacion principal, const QString& clave);

// The first component of the pointed record's set; a single job stays as it is.
bool a_apuntar_primer_componente_conjunto(trelacion principal);

// With a set number in `opciones`: a working copy, every component under its own key. Without: a new set in the
// tables, whose first key is left in `copia`.
bool a_crear_copia_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela,
                                                 const TOpcionesCopia& opciones, TCopia& copia);

// Put a copy in the place of the stored job that `principal` points at. copia.clave: the copy's key, for a set its set
// number. Without relations in it, the copy is another job of the tables.
bool a_reemplazar_presupuesto_apuntado(trelacion principal, trelacion paralela, const TCopia& copia);
bool a_reemplazar_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela, const TCopia& copia);
bool a_reemplazar_ot_apuntada(trelacion principal, trelacion paralela, const TCopia& copia);
bool a_reemplazar_ot_apuntada_conjunto(trelacion principal, trelacion paralela, const TCopia& copia);

// Overwrite the stored record that bears the key of the value; false when there is none.
bool a_reemplazar_rpr1_segun_presupuesto_variante(trelacion r, const tvalor& valor);
bool a_reemplazar_rpr2_segun_presupuesto_variante(trelacion r, const tvalor& valor);
bool a_reemplazar_rot_segun_numero_ot(trelacion r, const tvalor& valor);
bool a_reemplazar_rot2_segun_numero_ot(trelacion r, const tvalor& valor);

// Delete the pointed job, with its whole set.
bool a_eliminar_presupuesto_apuntado(trelacion principal, trelacion paralela, bool con_espera);
bool a_eliminar_ot_apuntada(trelacion principal, trelacion paralela, bool con_espera);
// Only the pointed component.
bool a_eliminar_presupuesto_apuntado_simple(trelacion principal, trelacion paralela);
bool a_eliminar_ot_apuntada_simple(trelacion principal, trelacion paralela);
// One component out of a working copy of its set.
bool a_quitar_de_copia(trelacion principal, trelacion paralela, const QString& clave);
