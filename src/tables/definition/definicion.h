#pragma once
// Definition files.

#include "tables/tipos.h"

extern QString version_base_datos;

void r_read_definicion_texto(trelacion& r, const QString& nombre, bool& ok);
void s_desencriptar_corto(const QString& destino, const QString& origen, bool& ok);
