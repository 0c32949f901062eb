#pragma once
#include "printing/contenido_oferta.h"
#include "ui/documento.h"

// The letter that holds an offer: all its texts, ready to be laid out.
struct TCartaOferta {
  // The addressee
  QString nombre, razon_social, direccion, poblacion, provincia;
  QString id, telefono, fax, contacto;

  QString numero, fecha;  // of the first quote
  QString saludo, despedida, pie;
  QImage membrete;
  QList<TTrabajoOferta> trabajos;
  bool con_suma = false;
  TIvaOferta iva;
};

// Which quotes the sum adds up: "Quote No. 1500 + 1501". One priced for several quantities has no part in it.
QString RotuloSuma(const TCartaOferta& carta, const topciones_oferta& opciones);
TDocumento DocumentoOferta(const TCartaOferta& carta, const topciones_oferta& opciones, const QSizeF& hoja);

// The sheet that a version asks for, such as "A4 297x210", in millimetres; empty when the text tells none.
QSizeF LeerHojaDeFormato(const QString& formato);
QSizeF HojaDeFormato(const QString& formato);  // A4 when it tells none
// The sheet of a document: that of its layout in a file, the printer's own, turned like it, on paper.
QSizeF HojaDeSalida(const QString& formato, const QString& archivo);
