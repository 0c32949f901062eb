#pragma once
#include <QtGui>

#include "ui/documento.h"

// A list as it goes on paper.
struct TListadoImpreso {
  QString titulo;
  QString explicacion, totales;  // empty: left out
  std::function<void(TLienzo& lienzo, const QRectF& lugar)> grafico = {};
  struct TColumnaImpresa {
    QString titulo;
    int ancho = 0;  // share of the width
    bool derecha = false;
  };
  QList<TColumnaImpresa> columnas;
  int filas = 0;
  std::function<QString(int fila, int columna)> celda;
  double letra = 8;       // points
  double separacion = 3;  // between columns
};

// On the chosen printer, which was prepared before. False: the user has been told.
bool ImprimirListado(const TListadoImpreso& listado, bool apaisado);
TDocumento DocumentoListado(const TListadoImpreso& listado, const QSizeF& hoja);
