#pragma once
// What windows ask of articles and papers.
#include "tables/relacion.h"

struct TPrecioArticulo {
  QString unidad, descripcion;
  double coste = 0;
  bool sin_coste = false;  // the card does not say
};
bool a_precio_articulo(const QString& codigo, TPrecioArticulo& precio);
// What the next unit will cost as far as the card knows: the last price paid, or else the average. Empty: nobody knows.
QString CosteConocido(const tvalor& articulo);
QString a_precio_articulo_venta(const QString& codigo);  // of one unit as it is counted: a pound
QString a_precio_articulo_venta_valor(const tvalor& articulo);
QString descripcion_articulo_soporte(trelacion r, const tvalor& valor);
// 500 sheets of a paper that is bought by its weight, in kilograms, which pounds are stored as. 0: any other article.
double KgsPorResma(const tvalor& articulo);
bool ExisteTipoPapelGramaje(const QString& tipo, const QString& gramaje);
bool ExisteTipoPapelGramajeFabricante(const QString& tipo, const QString& gramaje, const QString& fabricante);
bool ExisteTipoPapelGramajeDimensiones(const QString& tipo, const QString& gramaje, const QString& dimensiones);
QStringList ListaArticulosProveedor(const QString& codigo);
