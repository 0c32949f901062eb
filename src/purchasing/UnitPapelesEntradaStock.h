#pragma once
#include "purchasing/operaciones_almacen.h"
#include "purchasing/calculadora_papel.h"

// An article comes into the store, bought or made in the shop. OK posts it.
class TFormPapelesEntradaStock : public TVentana
{
  Q_OBJECT
public:
  TFormPapelesEntradaStock(const TRegistro& articulo, bool produccion);

private:
  void CosteCambiado();
  void RepartirCoste(double coste);
  void ButtonAceptarClick();

  const TRegistro m_articulo;
  const bool m_produccion;
  const QString m_unidad;
  const double m_ancho;  // of a roll, in cm; 0: anything else
  TCalculadoraPapel m_calculadora{*this, QStringLiteral("EditCantidad")};
};

// The launcher of both lists of articles, whose area tells the right to enter goods. True: the article has changed.
bool AbrirEntradaStock(int area, const QString& articulo, bool produccion);
