#pragma once
#include "ui/ventana.h"

// Where this workstation has its data, and whether it only captures job reports.
class TFormConfigurarInstalacionEnRed : public TVentana
{
  Q_OBJECT
public:
  TFormConfigurarInstalacionEnRed();
  void Editar();
  void ButtonAceptarClick();

private:
  bool PrepararCarpeta(const QString& carpeta);
};
