/*
 * Declares a TFicha window that overrides three steps of its base and toggles cells by row and
 * column.
 */
#pragma once
#include "ui/ficha.h"

class TFormPerfiles : public TFicha
{
  Q_OBJECT
public:
  TFormPerfiles();

protected:
  void ValorLeido() override;
  void AntesDeEscribir() override;
  bool Guardar() override;

private:
  QLayout* Derechos();
  QString Letras(int area) const;
  void Alternar(int fila, int columna);  // -1: all of them
};
