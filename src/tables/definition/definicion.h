#pragma once
// Definition files.

#include "tables/tipos.h"

extern QString version_base_datos;

void r_read_definicion_texto(trelacion& r, const QString& nombre, bool& ok);
void s_desencriptar_corto(const QString& destino, const QString& origen, bool& ok);

// The data folder keeps the definitions that its tables were written with. Records fit the program's own definition
// while names, kinds and lengths of the parts are the same; some may be indexed only since. Both names without ".dft".
enum class tdefinicion_guardada { NINGUNA, IGUAL, OTROS_INDICES, OTRA };
tdefinicion_guardada r_comparar_definicion(const QString& guardada, const QString& actual);
