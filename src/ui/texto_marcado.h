#pragma once
#include <QList>

#include "ui/letra.h"

// Running text on paper. "<B>", "</B>", "<I>" and "</I>", in capitals or not, switch bold and italic on and off; any
// other bracketed text is text.

struct TTramo {  // of one style
  QString texto;
  TLetra letra;
  double x = 0;  // mm from the line's beginning
};

struct TLineaTexto {
  QList<TTramo> tramos;
  double ancho = 0;
};

QString TextoSinMarcas(const QString& texto);

// The lines of the text, each wrapped into the width: after the last blank or ",-./:;" that fits, never within a
// number. A word that is longer than a line is cut at the width. Marks hold until they are taken back.
QList<TLineaTexto> PartirEnLineas(const QString& texto, const TLetra& letra, double ancho, bool con_marcas);
