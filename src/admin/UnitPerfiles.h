#pragma once
#include "ui/ficha.h"

class TFormPerfiles : public TFicha
{
  Q_OBJECT
public:
  TFormPerfiles();

protected:
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;

private:
  QLayout* Derechos();
  void Alternar(int fila, int columna);  // -1: all of them
};
