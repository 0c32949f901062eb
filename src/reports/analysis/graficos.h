#pragma once
#include "reports/analysis/resultado.h"
#include "ui/lienzo.h"

// The charts of the reports, painted at their real size in millimetres: in a window with its colours, on paper on
// white. Each is drawn from the result, whatever order its grid has.

struct TAspectoGrafico {
  enum TColores { AZULES, VERDES, VARIADO };
  TColores colores = VERDES;
  QColor fondo = Qt::white, texto = Qt::black;
  TLetra letra;
  double punto = 0;  // a dot of the screen: fine lines are put on whole dots; 0 on paper

  QColor Serie(int n = 0) const;     // of the n-th sector, the first the strongest
  QColor Suave(double parte) const;  // the text's colour, that much of it
  double EnPunto(double x) const;
  double Fina() const { return punto > 0 ? punto : 0.1; }
};

struct TOpcionesGrafico {
  bool base_cero = false;
  int media_movil = 0;  // periods; 0: none
};

void PintarGrafico(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& resultado,
                   const TAspectoGrafico& aspecto, const TOpcionesGrafico& opciones);

// What the window offers for an evolution.
QList<int> MediasMoviles(size_t periodos);
int MediaMovilPropuesta(size_t periodos);
bool PuedeBaseCero(const TResultadoInforme& resultado);

namespace graficos
{
void Anillo(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a);
void Evolucion(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a,
               const TOpcionesGrafico& opciones);
void Distribucion(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a);
}
