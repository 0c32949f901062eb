/*
 * Declares the calls that create, describe, walk, count and release relations, all by the number
 * that r_crear hands out. Moving and reading are separate: the r_apuntar functions and r_seek only
 * set the cursor, which belongs to the relation and is thus shared by whoever uses the same
 * number. Calls with an ok parameter report failure there.
 */
#pragma once
// Relations in memory: slots, cursor, counting, marks, initial values, empty copies.

#include "tables/tipos.h"

void r_crear(trelacion& r, bool& ok);
bool r_creada(trelacion r);
void r_liberar(trelacion r);       // gives the slot back; files stay as they are
void r_vaciar_tabla_relaciones();  // forgets every relation, for the start of a session
void r_descripcion(trelacion r, const QString& texto);
void r_atributos_relacion(trelacion r, quint32 atributos);
void r_teclas_base(trelacion r, const tteclas& teclas);
void r_copiar_definicion_entera_on();
void r_copiar_definicion_entera_off();
void r_h_espere_on();
void r_h_espere_off();
extern bool h_espere_activo;

bool r_escape(trelacion r);
int r_tecla(trelacion r);
bool r_ninguno(trelacion r);
bool r_igual(trelacion r);

// The flags are kept per part of the relation, not per record, so they speak of the value last
// written, whichever record it was for.
bool r_valor_parte_modificado(trelacion r, const QString& parte);
void r_marcar_valor_parte_como_modificado(trelacion r, const QString& parte);
void r_marcar_valor_parte_como_no_modificado(trelacion r, const QString& parte);
void r_marcar_todos_los_valores_parte_como_no_modificados(trelacion r);

int r_cardinal(trelacion r);
// Counts only the list in memory, even for a relation on disk, where r_cardinal counts the file.
int r_cardinal_ram(trelacion r);
int nregs_registro_disco(trelacion r, const QString& fichero);
bool r_vacia(trelacion r);

// The cursor, from 0, or -1 for none. r_apuntador_disco gives the same number but traces a
// relation that is not on disk.
int r_ordinal_valor_apuntado(trelacion r);
int r_apuntador_disco(trelacion r);
void r_apuntar_primer_valor(trelacion r);
void r_apuntar_ultimo_valor(trelacion r);
void r_apuntar_siguiente_valor(trelacion r);
void r_apuntar_anterior_valor(trelacion r);
void r_seek(trelacion r, int numero);

bool r_es_marcado_valor(const tvalor& v, int marcas);
bool r_es_marcado_valor_apuntado(trelacion r, int marcas);
void r_reset_valor(tvalor& v);

QString siguiente_numero(const QString& texto);
void r_inicializar_valor_pasado(trelacion r, tvalor& v);
void r_inicializar_valor_apuntado(trelacion r);

void r_calcular_tamano_registro(trelacion r);
void r_crear_primer_nodo(trelacion r, bool& ok);
void r_copiar_vacia(trelacion& nueva, trelacion origen, bool& ok);
constexpr int opcion_ensanchar_partes = 1;  // parts up to 96 become 4 longer, room for totals
void r_copiar_vacia_por_nombres_partes(trelacion& nueva, trelacion origen, const QString& nombres, int opciones,
                                       bool& ok);

QString tipos_at(ttipo_parte tipo);
ttipo_parte tipos_dt(const QString& texto);
QString valores_iniciales_at(tvalor_inicial valor);
tvalor_inicial valores_iniciales_dt(const QString& texto);
