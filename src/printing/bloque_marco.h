#pragma once
#include "ui/documento.h"

// Lines at their place in the frame of a page. They wrap, so they may end lower than the layout expects: who places
// something below asks what they cover.
class TBloqueMarco
{
public:
  TBloqueMarco() = default;
  TBloqueMarco(const QPointF& esquina, double ancho, double interlineado, TAlineacion lado = TAlineacion::IZQUIERDA);

  void Poner(const QString& texto, const TLetra& letra);  // nothing when it is empty
  bool Vacio() const { return m_lineas.Vacio(); }
  QRectF Lugar() const;  // what its texts cover
  void Bajar(double y) { m_esquina.setY(y); }
  void Pintar(TLienzo& lienzo) const { m_lineas.Pintar(lienzo, m_esquina, m_ancho); }

private:
  QPointF m_esquina;
  double m_ancho = 0, m_ocupado = 0;
  TAlineacion m_lado = TAlineacion::IZQUIERDA;
  TFlujo m_lineas;
};
