#pragma once
#include "printing/documents/contenido_documento.h"
#include "ui/documento.h"

// A delivery note, an order or an invoice laid out on its sheet. Where the version prints boxes, its settings place the
// blocks: addressee, number, columns and the height from which totals and payment stand. On a preprinted sheet each
// value stands exactly at its place.
TDocumento DocumentoFacturaAlbaran(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                                   const QSizeF& hoja);

// ---- Its pieces ----

// What stands on every page: letterhead, addressee, number, and the titles of the columns.
using TMarcoDocumento = std::function<void(TLienzo& lienzo, int pagina, int paginas)>;
TMarcoDocumento MarcoDocumento(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                               const QSizeF& hoja);
// Where the lines begin: lower than the version says when an address or a reference takes more room.
double InicioCuerpo(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                    const QSizeF& hoja);
// Totals beside payment, on one page.
TFlujo PieDocumento(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                    const QRectF& cuerpo);

// The values of the last page on a preprinted sheet.
void PintarEnPreimpreso(TLienzo& lienzo, const TContenidoDocumento& contenido,
                        const topciones_factura_albaran& opciones, const QSizeF& hoja);
// What stands there below the lines: discount or expenses, and due dates that find no room at their place.
TFlujo BajoLineasEnPreimpreso(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                              const QSizeF& hoja);

double AnchoReferencias(const topciones_factura_albaran& opciones);  // of their column
// Where the lines begin, and where their last column ends.
double IzquierdaCuerpo(const topciones_factura_albaran& opciones);
double DerechaCuerpo(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones);
constexpr double saliente_recuadro = 3;  // how far boxes reach beyond what they hold
QColor ColorRecuadro(const topciones_factura_albaran& opciones);
QColor FondoRecuadro(const topciones_factura_albaran& opciones);
