#pragma once
#include <QTextEdit>

#include "ui/documento.h"

// A page of a text report as a reader wants it, in a window and on paper: rows of "-" and "=" are fine lines, heads
// and totals are bold.

void PonerHojaInforme(QTextEdit& hoja, const QStringList& lineas);
int AnchoHojaInforme();  // of the control that shows one
TDocumento DocumentoInforme(const QList<QStringList>& paginas, const QString& titulo);
