#pragma once
// Data files: reading, appending and replacing records, passes over a whole table.

#include "tables/tipos.h"

// Reads answer false when there was nothing to read or the read failed. The value record is then as it was; after
// a failure inside a pass it is empty.
bool r_leer_valor_apuntado(trelacion r, tvalor& v);
void r_anadir_valor(trelacion r, const tvalor& v, bool& ok);
void r_anadir_valor_disco(trelacion r, const tvalor& v, bool& ok);
void r_anadir_valor_ram(trelacion r, const tvalor& v, bool& ok);
// Refuses a record whose last read failed.
void r_reemplazar_valor_apuntado(trelacion r, const tvalor& v, bool& ok);
void RegistrarModificacionValor(trelacion r, tvalor& v, bool& ok);

// hasta: the highest part that the pass needs, 0 for all. Of long records (documents with their lines) only that much
// is then read.
void r_reset(trelacion r, int hasta = 0);
void r_reset_en_valor_apuntado(trelacion r, int hasta = 0);
bool r_leer_siguiente_valor(trelacion r, tvalor& v);
bool r_leer_anterior_valor(trelacion r, tvalor& v);
void r_apuntar_anterior_valor_file(trelacion r);
void r_rewrite(trelacion r);
void r_append(trelacion r);
void r_write_valor(trelacion r, const tvalor& v, bool& ok);
void r_close(trelacion r);
// True when a record could not be read or written since the pass began (r_reset, r_rewrite, r_append ...).
// Ask it after r_close, before the result of the pass replaces anything.
bool r_fallo(trelacion r);

void r_salvar(trelacion r, bool& ok);
void r_eliminar_ultimo_valor_ram(trelacion r);
void r_read_binario(trelacion r, bool& ok);
void r_read_texto(trelacion r, const QString& nombre, bool& ok);
void r_renombrar(trelacion r, const QString& nombre, bool& ok);
// Puts the records of a rewritten copy in the place of the relation's own, in one step: whoever reads meanwhile
// sees the old table or the new one. The copy is left empty; the relation's indexes are to be rebuilt or replaced by
// the caller. On failure the relation is as it was.
void r_sustituir_datos(trelacion r, trelacion copia, bool& ok);
trelacion r_indice_relacion_por_nombre(const QString& nombre);

// The data file of a disk relation as it is now, for the other routines of the engine.
tarchivo_datos& r_archivo(trelacion r);
// Folder of the relation's files as it stands in front of their names: empty for a local relation.
QString r_prefijo(trelacion r);
// Name of one of its files: r_fichero(rcl, ".vab"), r_fichero(rcl, ".1"). Goes through RutaReal like any other.
QString r_fichero(trelacion r, const QString& extension);
