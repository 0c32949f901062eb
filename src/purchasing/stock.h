#pragma once
#include <vector>

#include "tables/tipos.h"

// The recount of ActualizarReservasPedidosArticuloApuntado on a record in memory. pedido: an order that it may not know
// of yet.
void RecontarArticulo(tvalor& articulo, const QString& pedido = {});
// An article that has got its tab only now may be on order already.
void ContarPedidosArticulo(const QString& codigo);

// Why its stock, reservations and documents, which hold bare figures, do not let it be counted in `unidad` from now on.
// Empty: it may be.
QString MotivoOtraUnidad(tvalor articulo, const QString& unidad);

// What is typed as a lot: "1 000" of "1 000 sheets / pack".
QString CifraDelLote(const QString& escrito);

// What the store holds of articles that are to be deleted, behind the question. Empty: nothing.
QString AvisoBorrarArticulos(const QStringList& codigos);

// Tells the user that a movement was not posted, and leaves it in the trace.
void AvisarMovimientoFallido(const QString& articulo);
QString MotivoMovimientoFallido(const QString& articulo);

struct TDocumentoComercial;
struct TLineaDocumento;
// What was still to come on a line, after the order has been written as received. Throws ErrorES when it cannot.
void EntrarDePedido(const TDocumentoComercial& pedido, const TLineaDocumento& linea);

// The lines of an order that hold an article: it may stand on several.
struct TLineaPedido {
  int numero = 0;  // 1 to 80
  double pedida = 0, servida = 0;

  double Pendiente() const;
};
std::vector<TLineaPedido> LineasPedidoConArticulo(const tvalor& pedido, const QString& codigo);
