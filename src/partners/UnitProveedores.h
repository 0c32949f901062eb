#pragma once
#include "partners/ficha_socio.h"

class TFormProveedores : public TFichaSocio
{
  Q_OBJECT
public:
  TFormProveedores();

protected:
  void Escrito() override;
};
