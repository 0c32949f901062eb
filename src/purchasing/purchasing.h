#pragma once
#include "purchasing/pagos.h"
#include "purchasing/pedidos.h"
#include "purchasing/stock.h"
#include "tables/tipos.h"

// The door of this folder: papers and other articles, and their stock.

void AbrirPapelesLista();
void AbrirArticulosLista();  // what is no paper: inks, boxes, dies, finished goods

// The card of the article that `rar` points at.
void EditarPapelApuntado();
void EditarOtroArticuloApuntado();
void EditarArticuloApuntado();  // whichever of the two fits

// A new paper. What is given is proposed to the user; sizes and grammage as stored.
struct TPapelPropuesto {
  QString codigo, tipo, gramaje, dimensiones, fabricante;
  bool continuo = false;  // a roll: dimensiones is its width
};
// Asks for the code and opens the card. True when the paper was kept; `rar` then points at it.
bool CrearPapel(const TPapelPropuesto& propuesto = {});

// As ImportarPorNombres, for articles. Another stock in the file counts as a count.
struct TDetalleImportacion;
void ImportarArticulos(const QString& archivo, int modo, int& escritos, QStringList& desconocidos, bool& ok,
                       TDetalleImportacion& detalle);

// "Lot / Package of 500 sheets"; empty: its size is not known.
QString TextoLote(const TRegistro& articulo);

// ---- Purchase orders ----

void AbrirPedidosLista();
bool EditarPedidoApuntado();           // the one that `rpe` points at; false: it was not kept
void CrearPedido(bool copia = false);  // a new one, or a copy of the one pointed at
// With a line for each article; those that run short propose their quantity.
void CrearPedidoDesdeArticulos(const QStringList& codigos);

// ---- Stock. It changes through movements only ----

// Posts one movement and changes the article's stock and costs by its kind: C purchase, F own production,
// R regularisation, M change of cost, I issue to a work order, V sale. `cantidad` is signed: what leaves is negative.
// socio: the supplier's code (C) or the customer's (V). valor_unitario: cost (C, F) or price (I, V) of one unit.
// proveedores is needed by C only, clientes by V only. Nothing is shown to the user.
void p_hacer_movimiento_articulo(trelacion articulos, trelacion movimientos, trelacion clientes, trelacion proveedores,
                                 const QString& codigo, const QString& fecha, const QString& tipo, double cantidad,
                                 const QString& documento, const QString& socio, const QString& valor_unitario,
                                 const QString& gastos, const QString& comentario, bool& ok);

// What work orders have reserved of an article and what is ordered of it: quantities by document.
using TItemsArticulo = QList<std::pair<QString, double>>;
namespace items_articulo
{
inline const QString RESERVAS = QStringLiteral("OTs Reservas");
inline const QString PEDIDOS = QStringLiteral("Pedidos");
}
TItemsArticulo LeerItemsArticulo(const tvalor& articulo, const QString& lista);
// What a work order reserves of it; 0 takes it out. False, and nothing is changed, when the record has no room for it.
bool PonerReserva(tvalor& articulo, const QString& ot, double cantidad);

// Drops what is no longer reserved or on order from the article that `rar` points at, and sums the rest. The caller
// holds the locks of `pe` and `ar`, taken in that order.
void ActualizarReservasPedidosArticuloApuntado();
// Line (1 to 80) of the order that `rpe` points at which holds the article; 0: none.
int LocalizarArticuloPedidoApuntado(const QString& codigo);
