#pragma once
#include "purchasing/calculadora_papel.h"

// The stock of an article as it was counted. OK posts the difference to the stock that the window showed.
class TFormPapelesRegularizarStock : public TVentana
{
  Q_OBJECT
public:
  explicit TFormPapelesRegularizarStock(const TRegistro& articulo);

private:
  void ButtonAceptarClick();

  const TRegistro m_articulo;
  const QString m_unidad;
  TCalculadoraPapel m_calculadora{*this, QStringLiteral("EditStock")};
};

// True: the article has changed.
bool AbrirRegularizarStock(int area, const QString& articulo);
