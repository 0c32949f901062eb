#pragma once
#include "invoicing/creacion.h"

// The life of a document after its creation. Each of these is one operation: with all that belongs to it, or not at
// all.

// What has happened to it. First the output, then the books: IMPRESO and EN_FICHERO are said once paper, mail or file
// are out.
enum class TPasoDocumento {
  IMPRESO,     // printed or mailed: an issued one is listed, its receipts are made, its articles leave the store
  EN_FICHERO,  // a PDF file: an issued delivery note is listed, nothing leaves; the others stay as they are
  COBRADO,     // an invoice, with its receipts; the articles of an issued one leave the store
  ANULADO,     // gives back works, lines of delivery notes and articles; its receipts are cancelled
};
TResultadoDocumento PasarDocumento(trelacion r, const QString& codigo, TPasoDocumento paso);
// Before anything is printed: whether the books will be able to follow.
TResultadoDocumento ComprobarImpresion(const TDocumentoComercial& documento);

// Keeps what the user has changed, with its state, and marks and gives back the works and lines that came and went. Its
// receipts stay as they are; articles that have left follow its lines. `permitir` is asked under the locks, with the
// record as it stands and as it will be; false: OTRO_ESTADO. Works that are still in production are completed by what
// takes them; sin_completar: those that could not be.
using TPermitirCambio = std::function<bool(const tvalor& guardado, tvalor& nuevo)>;
TResultadoDocumento GuardarDocumento(const TDocumentoComercial& documento, const TPermitirCambio& permitir = {},
                                     QStringList* sin_completar = nullptr);

// A cancelled one, with its receipts.
TResultadoDocumento BorrarDocumento(trelacion r, const QString& codigo);
// Several in any state. What issued ones held is free again; of the others only the document goes. Those that somebody
// has open stay: `borrados` are the others.
void BorrarDocumentos(trelacion r, const QStringList& codigos, QStringList& borrados);
