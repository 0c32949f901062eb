#pragma once
#include <QtGui>

class QPagedPaintDevice;

// A list as it goes on paper.
struct TListadoImpreso {
  QString titulo;
  QString explicacion, totales;  // empty: left out
  QPixmap grafico;
  struct TColumnaImpresa {
    QString titulo;
    int ancho = 0;  // share of the width
    bool derecha = false;
  };
  QList<TColumnaImpresa> columnas;
  int filas = 0;
  std::function<QString(int fila, int columna)> celda;
  double letra = 8;  // points
};

// Paints it page after page. False when the device could not print.
bool ImprimirListado(QPagedPaintDevice& papel, const TListadoImpreso& listado);
