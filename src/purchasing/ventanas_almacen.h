#pragma once
#include "tables/operations/registro.h"
#include "ui/diseno.h"

// What the windows of goods entry and counting share.

// The article, when the user may change its stock: `area` is that of the list from which he does. Refusals are told.
TRegistro ArticuloParaMover(int area, const QString& codigo);

QLabel* RotuloArticulo(const TRegistro& articulo);  // "Article: OFF80-70 - Offset 80 70x100"
QLabel* LoteArticulo(const TRegistro& articulo);    // see TextoLote
int LargoComentario();                              // what a movement has room for, beside the user's name
