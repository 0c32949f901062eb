#pragma once
#include "tables/tipos.h"
#include "ui/campos.h"

// How fast an operation runs when its hours are calculated: one productivity, or several by the quantity, and the
// least time that a job takes. It works on the record of the operation's card.
class TFormOperacionesProductividad : public TVentana
{
  Q_OBJECT
public:
  explicit TFormOperacionesProductividad(tvalor& valor);

  void Leer();
  void Escribir();

protected:
  void FormShow() override;

private:
  void ButtonVariasProductividadesClick();
  void ButtonAceptarClick();

  tvalor& m_valor;
  TCampos campos{this};
};
