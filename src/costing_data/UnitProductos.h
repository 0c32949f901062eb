#pragma once
#include "ui/ficha.h"

// The card of a product: a kind of job that is sold often, with the template and the margin that it starts from.
class TFormProductos : public TFicha
{
  Q_OBJECT
public:
  TFormProductos();

protected:
  void ValorLeido() override;
  void AntesDeEscribir() override;

private:
  void LinkLabelFichaPlantillaClick();
};
