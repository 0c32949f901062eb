#pragma once
// Loading relations; parallel and history relations.

#include "tables/tipos.h"

extern bool importando_otra_version;
extern bool indices_rehechos_en_sesion;

void r_cargar(trelacion& r, const QString& nombre, bool& ok);
void r_nombre(trelacion r, const QString& nombre, bool& ok);
// The parallel relation that the definition of a relation names, such as "pr2/Presupuesto/Número/Variante"; kept as
// long as the program runs, whatever becomes of the data folder.
QString& paralela_definida(const QString& relacion);
void r_cargar_paralela(trelacion& paralela, trelacion principal, trelacion clave, bool& ok);
void r_apuntar_valor_paralela(trelacion principal, trelacion clave, trelacion paralela, bool& ok);
void r_cargar_y_apuntar_valor_paralela(trelacion& paralela, trelacion principal, trelacion clave, bool& ok);
void r_crear_relacion_historico(trelacion& nueva, trelacion origen, bool& ok);
void r_volcar_valores_binario(trelacion r, bool& ok);
