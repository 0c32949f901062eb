#pragma once
#include "ui/ficha.h"

// The card of a sales agent.
class TFormAgentes : public TFicha
{
  Q_OBJECT
public:
  TFormAgentes();

protected:
  void ActualizarLista() override;
  void Creada() override {}
};
