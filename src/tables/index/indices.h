#pragma once
// Index files: one sorted file per indexed part beside the data file, kept in step with the records.
#include <functional>

#include "tables/tipos.h"

// Range of the next rebuild: 0 every record, n the last n, -n one record at random among the last n.
extern int alcance_rehacer_indices;
// The progress bar of a long operation: told each new percentage. None: {}.
using tprogreso = std::function<void(int porcentaje)>;

// The seek inside one index file. Position -1: below the first entry; the entry count: above the last.
void r_indice_apuntar_interna(trelacion r, int parte, const QString& valor, int& registro, int& posicion, bool& ok);

// Changing the entries.
void r_indice_anadir_valor_parte(trelacion r, int parte, const QString& valor, bool& ok);
void r_indice_anadir_valor_apuntado(trelacion r, bool& ok);
void r_indice_anadir_valor(trelacion r, const tvalor& v, bool& ok);  // v: what the pointed record holds
void r_indice_eliminar_valor_apuntado_parte(trelacion r, int parte, bool& ok);
void r_indice_eliminar_valor_apuntado(trelacion r, bool& ok);
// The pointed record has been overwritten: moves the entries of the keys that changed.
void r_indice_cambiar_valor_apuntado(trelacion r, const tvalor& antes, const tvalor& despues, bool& ok);

bool r_tiene_claves(trelacion r, const tvalor& v);  // some indexed part holds a value

// Seeking and walking. The walks wrap round at both ends; r_igual tells whether the key stayed the same.
void r_indice_leer_apuntador_parte(trelacion r, int parte, int& registro, bool& ok);
void r_indice_apuntar(trelacion r, const QString& parte, const QString& valor, bool& ok);
void r_indice_apuntar_primero_valor(trelacion r, const QString& parte, const QString& valor, bool& ok);
void r_indice_apuntar_primero(trelacion r, int parte, bool& ok);
void r_indice_apuntar_siguiente(trelacion r, int parte, bool& ok);
void r_indice_apuntar_anterior(trelacion r, int parte, bool& ok);

// Whole index files.
void r_indice_eliminar(trelacion r, bool& ok);
// Of an indexed part that has these attributes too.
bool r_indice_falta_algun_fichero(trelacion r, quint32 atributos = atributo_parte::CLAVE_UNICA);
bool r_indice_faltan_todos_ficheros(trelacion r);
bool r_indice_tamano_indice_incorrecto(trelacion r, int parte);
bool r_indice_tamano_indice_incorrecto_diferencia(trelacion r, int parte, int tolerancia);
bool r_indice_alguna_parte(trelacion r);
int r_indice_primera_parte_con_indice(trelacion r);
void r_indice_rehacer(trelacion r, const tprogreso& barra, bool& ok);

void r_reset_cursor_campo(trelacion r);
bool r_algun_valor_parte_modificado(trelacion r);
int r_indice_primer_campo_vacio(const tvalor& valor, int primera, int ultima, int paso);
