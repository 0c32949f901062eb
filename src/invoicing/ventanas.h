#pragma once
#include "documents/documento.h"

// The windows of delivery notes, invoices and purchase orders. `r` is `ral`, `rfa` or `rpe`, `codigo` the whole code.

void AbrirAlbaranesLista();
void AbrirFacturasLista();
void AbrirDocumentosCliente(trelacion r, const QString& nombre);  // those of one customer, over his card

// The wizard for a new delivery note or invoice.
void CrearAlbaran();
void CrearFactura();

// The tab of one document, from reading to storing. False: it was not kept.
bool EditarDocumento(trelacion r, const QString& codigo);
// One line: nothing when the user gave up. `documento` tells what the line belongs to.
std::optional<TLineaDocumento> EditarLineaDocumento(const TDocumentoComercial& documento, const TLineaDocumento& linea);

// To paper, into a file, or by e-mail, with dialog and questions; afterwards the books follow, and so do the lists that
// are open. True: it went out and all is booked. Failures have been told.
bool ImprimirDocumentoConDialogo(trelacion r, const QString& codigo);
bool GenerarPdfDocumento(trelacion r, const QString& codigo);
bool EnviarDocumentoPorCorreo(trelacion r, const QString& codigo);

// Receipts and payments
void AbrirRecibosLista();
void AbrirRecibosPendientes();  // those not charged yet
void AbrirRecibosCliente(const QString& nombre);
void AbrirPagosLista();

// What has become of a document, told to the lists that show it or what hangs together with it.
void DocumentoCreado(trelacion r, const QString& codigo);
void DocumentoCambiado(trelacion r, const QString& codigo);
void DocumentoBorrado(trelacion r, const QString& codigo);
