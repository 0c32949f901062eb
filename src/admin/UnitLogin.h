#pragma once
#include "ui/ventana.h"

// Who works here? Closed with OK it leaves the user and his rights in force.
class TFormLogin : public TVentana
{
  Q_OBJECT
public:
  TFormLogin();
  void ButtonAceptarClick();

protected:
  void FormShow() override;
};
