#pragma once
#include "documents/resultado.h"

// The life of a purchase order: "E" issued, "L" listed (sent to the supplier), "C" completed, "P" with its payments,
// "G" paid. Each of these is one operation without a window; MotivoDocumento tells why something was not done.
//
// What articles have on order counts while their order is listed. Whatever changes an order recounts its articles.

// ---- New orders: plain data, until GuardarPedido or the card stores them ----

TDocumentoComercial NuevoPedido();
TDocumentoComercial CopiaPedido(const TDocumentoComercial& modelo);  // nothing of it has come yet

struct TPedidoPreparado {
  TDocumentoComercial pedido;
  bool con_necesidades = false;  // quantities are proposed
  bool sin_sitio = false;        // there were more articles than an order can hold
};
// One line for each article, with what it lacks up to its minimum, in whole packs.
TPedidoPreparado PrepararPedido(const QStringList& articulos);
// What is missing up to the minimum stock, and the same in whole packs.
double NecesidadArticulo(const tvalor& articulo);
double RedondearAPaquetes(const tvalor& articulo, double cantidad);

// What a supplier's card brings along: name, VAT, payment method. False: there is none.
bool PonerProveedor(TDocumentoComercial& pedido, const QString& codigo);
// The terms of a payment method and the account that it uses.
bool PonerFormaPago(TDocumentoComercial& pedido, const QString& codigo);

// The next number that neither an order nor the payments of a deleted one bear.
QString ProponerNumeroPedido();

// ---- Stored orders ----

// Stores a new order, or what the user has changed since `leido`: what others received meanwhile stays.
TResultadoDocumento GuardarPedido(const TDocumentoComercial& pedido, const TDocumentoComercial* leido = nullptr);

// Whether the user is to be asked if the rest has come.
bool TienePendiente(const TDocumentoComercial& pedido);
// Of what is still to come: the store cannot take them in.
QStringList ArticulosSinFicha(const TDocumentoComercial& pedido);
// Received and its payments made. entrar_pendiente: what is still to come goes into the store; otherwise the order is
// worth what has come.
TResultadoDocumento CompletarPedido(const QString& codigo, bool entrar_pendiente);
TResultadoDocumento PagarPedido(const QString& codigo);
// Those that somebody has open stay: `borrados` are the others. con_pagos: also the payments that were only made.
void BorrarPedidos(const QStringList& codigos, bool con_pagos, QStringList& borrados);

// ---- Within the operation of an order ----

// Sets what its articles, and others that it held before, have on order.
void AnotarPedidoEnArticulos(TOperacion& operacion, const TDocumentoComercial& pedido, const QStringList& otros = {});
