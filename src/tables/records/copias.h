#pragma once
// Copies, extracts and deletions. The caller removes every new relation with r_eliminar.
#include "tables/index/indices.h"

extern bool permitir_vaciar_relacion_compartida;  // emptying a shared table is meant
// One-shot options of the next extract, cleared by it.
extern bool copia_con_apuntar_completo;  // seek the first record with retries and repair
extern bool copia_limitada_200;          // give up beyond 200 records
extern bool copia_limite_superado;       // result: the last limited extract gave up
extern bool espere_sin_progreso;         // draw no progress

void r_eliminar_valores(trelacion r, bool& ok);
void r_eliminar_valores_sin_indices(trelacion r, bool& ok);
void r_descargar(trelacion r);
void r_eliminar(trelacion r);

// Part lists are names separated by "/".
void r_copiar(trelacion& nueva, trelacion origen, bool& ok);
void r_sacar_indices_partes(trelacion r, const QString& partes, QList<int>& numeros, int& cuantas, bool& ok);
void r_copiar_partes_por_nombres(trelacion& nueva, trelacion origen, const QString& partes, bool& ok);
void r_copiar_valor_partes_por_nombres(tvalor& destino, const tvalor& origen, trelacion r_destino, trelacion r_origen,
                                       bool& ok);
void r_copiar_valor_partes_por_nombres_no_vacios(tvalor& destino, const tvalor& origen, trelacion r_destino,
                                                 trelacion r_origen, bool& ok);
void r_copiar_por_nombres_partes(trelacion& nueva, trelacion plantilla, trelacion origen, const tprogreso& barra,
                                 bool& ok);

void r_copiar_por_valor_parte_igual(trelacion& nueva, trelacion origen, const QString& parte, const QString& valor,
                                    bool& ok);
void r_copiar_por_valor_parte_en(trelacion& nueva, trelacion origen, const QString& parte, const QString& texto,
                                 bool& ok);
void r_copiar_por_valor_parte_incluye(trelacion& nueva, trelacion origen, const QString& parte, const QString& lista,
                                      bool& ok);
void r_copiar_por_busqueda(trelacion& nueva, trelacion origen, const QString& partes, const QString& busqueda,
                           bool& ok);
void r_copiar_ultimos_valores(trelacion& nueva, trelacion origen, int cuantos, bool& ok);

void r_marcar_valores_off(trelacion r, int marca, const tprogreso& barra, bool& ok);
void r_eliminar_valores_marcados(trelacion r, int marca, const tprogreso& barra, bool& ok);

void r_encadenar(trelacion destino, trelacion origen, bool& ok);
void r_unir(trelacion& nueva, trelacion primera, trelacion segunda, bool& ok);
bool r_pertenece_write(trelacion r, const tvalor& valor);
