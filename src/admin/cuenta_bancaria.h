#pragma once
#include "ui/ventana.h"

// The boxes "MaskEditCuenta" and "CheckBoxSinMascara" of a card: an account number in the country's format, unless the
// company wants none.
class TCampoCuenta
{
public:
  explicit TCampoCuenta(TVentana& ventana) : m_ventana(ventana) {}
  static ui::Renglon Renglon(const QString& rotulo);
  void Preparar();  // once the window is composed
  void Leido();     // the account is shown
  void Escribir();  // the choice, for everybody

private:
  void PonerMascara();

  TVentana& m_ventana;
  bool m_sin_mascara = false;
};

// An account that does not fit the format is shown without it: nothing of it may get lost.
void MostrarCuenta(QLineEdit* caja, const QString& cuenta, const QString& mascara);
