#pragma once
#include "documents/documento.h"

// What a command takes along of the customer's money: sentences for its question, empty where nothing is lost.

// The next document begins from the works, the delivery notes and the card.
QString PerdidoAlAnular(const TDocumentoComercial& documento);
// What was paid in advance and this invoice does not take off, nor will the next one.
QString PerdidoAlEmitir(const TDocumentoComercial& factura);
// Lines were taken off an invoice on its tab: the deposit of their delivery note belongs to the next one.
QString AnticipoDeAlbaranesQuitados(const TDocumentoComercial& antes, const TDocumentoComercial& ahora);
// Several at once, which gives nothing back of those that have left the house.
QString PerdidoAlBorrarVarios(trelacion r, const QStringList& codigos);
// The document moves to the customer that it names now, and keeps the terms of the one before.
QString QuedaDelOtroCliente(const TDocumentoComercial& documento, const QString& codigo_antes);
