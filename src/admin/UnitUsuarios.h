/*
 * Declares the user window, a TFicha that overrides its steps from preparing to after writing.
 */
#pragma once
#include "ui/ficha.h"

class TFormUsuarios : public TFicha
{
  Q_OBJECT
public:
  TFormUsuarios();

protected:
  void Preparar() override;
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;
  bool Guardar() override;
  void Escrito() override;
};
