#pragma once
#include "ui/ventana.h"

// The average cost of several articles, by a percentage or to one value. OK changes them. It is kept for the session,
// with its choices.
class TFormPapelesModificarCoste : public TVentana
{
  Q_OBJECT
public:
  TFormPapelesModificarCoste();
  bool Cambiar(const QStringList& articulos);  // true: something has changed

protected:
  void FormShow() override;

private:
  void ButtonAceptarClick();

  QStringList m_articulos;
  QString m_unidad;  // of all of them; empty: they differ
};
