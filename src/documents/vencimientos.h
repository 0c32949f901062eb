#pragma once
#include "documents/resultado.h"

using TClaveVencimiento = std::pair<QString, QString>;  // document and instalment: "2/3"

// The receipts of an invoice and the payments of a purchase order are alike: instalments of a document, each paid by
// itself. The document is paid once all of them are.
struct TVencimientos {
  const trelacion &relacion, &documentos;
  const char *documento, *abonado;                   // parts: the document's code, and what has been paid
  const char* pagado;                                // the letter of one that is paid; "E": open, "A": cancelled
  const char *documento_pagado, *documento_abierto;  // what follows for the document
  struct {
    const char *todos, *movido, *pagado;  // "receipts", "has come in", "charged"
    const char* otra_vez;                 // how to have them made anew
  } palabras;
  // And for its goods, within the same operation. antes: the state that it had.
  void (*al_seguir)(TOperacion& operacion, const TDocumentoComercial& documento, const QString& antes);

  QList<TRegistro> De(const QString& codigo_documento) const;
  TRegistro Uno(const TClaveVencimiento& clave) const;
  bool HayDinero(const QString& codigo_documento) const;
  bool EnUso(const QString& codigo_documento) const;         // one of them is open at another workstation
  QString QuienTiene(const TClaveVencimiento& clave) const;  // it or its document; empty: nobody else

  // ---- What the user learns: sentences, empty where there is nothing to tell ----
  // They keep their amounts and dates, while the document has others.
  QString Diferencia(const TDocumentoComercial& doc, bool con_fechas = true) const;
  // Before all of them are paid at once, when their dates no longer matter.
  QString DiferenciaAlPagar(const TDocumentoComercial& doc) const;
  // The document was changed on its tab, which moves none of them.
  QString TrasCambio(const TDocumentoComercial& antes, const TDocumentoComercial& ahora) const;
  // "64.04 of it has been charged." Before they are deleted or cancelled.
  QString YaPagado(const QList<TRegistro>& vencimientos) const;

  // One is paid, or not any more, and its document with it.
  TResultadoDocumento Pagar(const TClaveVencimiento& clave, bool si) const;
  // Those that somebody has open stay: `borrados` are the others.
  void Borrar(const QList<TClaveVencimiento>& claves, QList<TClaveVencimiento>& borrados) const;

  // Within the operation of the document
  // One for each instalment, with what it takes from the document by itself. A set of its own takes the place of an
  // older one, unless money has moved on that. `completar` adds the parts that differ.
  void Emitir(TOperacion& operacion, const TRegistro& doc, const std::vector<TPlazoPago>& plazos,
              const std::function<void(TRegistro& vencimiento)>& completar) const;
  void PagarTodos(TOperacion& operacion, const QString& codigo_documento) const;  // those that are not yet
  void Quitar(TOperacion& operacion, const QString& codigo_documento) const;
};
