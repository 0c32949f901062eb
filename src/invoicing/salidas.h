#pragma once
#include "documents/documento.h"

// The goods of a document: what it has taken out of the store is told by the stock movements that bear its code, so
// that each of these may be asked for again. All within the operation of the document; a movement that cannot be
// recorded throws ErrorES.

// Letters in the "Atributos" of a delivery note.
namespace letra_albaran
{
inline const QString SALIDA = QStringLiteral("S");   // a print or mail has let its goods out, even when there were none
inline const QString EMITIDO = QStringLiteral("E");  // it was only issued when everything on it was billed
}
bool TieneLetraAlbaran(const TDocumentoComercial& documento, const QString& letra);
void PonerLetraAlbaran(TRegistro& albaran, const QString& letra, bool si);

// Posts what is still missing, and puts back what is no longer on the document.
void SacarArticulos(const TDocumentoComercial& documento);
// After a change of lines or of their letters: once its goods were let out, the store follows what the document says.
void AjustarArticulos(const TDocumentoComercial& antes, const TDocumentoComercial& ahora);
// Puts back one line, as far as it has left.
void DevolverLinea(const TDocumentoComercial& documento, const TLineaDocumento& linea);
// Puts back what has left, whatever the lines are now.
void DevolverArticulos(const TDocumentoComercial& documento);
// Whether the next print would take something out.
bool EsperanArticulos(const TDocumentoComercial& documento);
bool TieneArticulosFuera(const TDocumentoComercial& documento);
// Whether the goods of one of its lines have left with it.
bool HaSalido(const TDocumentoComercial& documento, const TLineaDocumento& linea);
