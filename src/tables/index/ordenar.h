#pragma once
// Sorting: a new relation with the source's records in the order asked for. Equal records keep their order.
#include "tables/tipos.h"

// In front of a part's name it asks for descending order.
extern QChar marca_orden_descendente;

void r_ordenar_por_parte(trelacion& nueva, trelacion origen, const QString& parte, bool& ok);
// partes: names separated by "/", each with its own direction.
void r_ordenar_por_partes(trelacion& nueva, trelacion origen, const QString& partes, bool& ok);
void r_ordenar_quick_sort(trelacion& nueva, trelacion origen, const QString& partes, bool& ok);
