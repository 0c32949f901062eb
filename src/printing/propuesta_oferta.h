#pragma once
#include "printing/contenido_oferta.h"

// What the dialogs of an offer begin with: the customer of the first quote, and what his card and the version say.
struct TPropuestaOferta {
  QString codigo_cliente, cliente;
  QString trabajo, numero;  // of the first quote, as customers read them
  bool emitido = false;     // it has not left yet
  double importe = 0;       // of all quotes
  QStringList versiones;
  QString version;
  TIvaOferta iva;
  bool puede_sumar = false;  // several quotes, each with one price
};

// The quotes by their keys, "1500/2". False: one of them cannot be read; the user has been told.
bool ProponerOferta(const QStringList& presupuestos, TPropuestaOferta& propuesta);
// Whether an offer in this version names VAT to this customer, unless the user wants it otherwise.
bool OfertaConIva(const QString& version, const QString& codigo_cliente);
// The customer's maximum risk allows this offer, or the user goes on in spite of it.
bool RiesgoOfertaAceptable(const TPropuestaOferta& propuesta);

// Whether the user last wanted the sum of all quotes, in the print or the e-mail dialog: PDF files follow him.
extern bool suma_oferta_elegida;
