#pragma once
#include <QLineF>
#include <QList>
#include <QRectF>

#include "estimation/calculo.h"
#include "ui/lienzo.h"

// How a paper sheet is cut into press sheets, and how the printed pieces lie on a press sheet. Lengths are those of
// the job; a sheet higher than wide lies on its side.
struct TCroquis {
  QSizeF hoja;  // empty: there is nothing to draw
  QList<QRectF> piezas;
  QList<QLineF> plegados;   // of the first piece
  bool sin_cortes = false;  // the paper goes to the press as it comes
  bool mixto = false;       // some pieces upright, some turned
};
TCroquis CroquisPrecorte(const tdatos_impresion& datos);
TCroquis CroquisPliego(const tdatos_impresion& datos);

// As large as fits the place, from its top left corner. On paper in black. False: nothing to draw.
bool DibujarCroquisPrecorte(TLienzo& lienzo, const QRectF& lugar, const TCroquis& croquis, bool para_imprimir);
