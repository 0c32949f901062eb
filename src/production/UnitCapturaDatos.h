#pragma once
#include "ui/ventana.h"

// A second, simpler way to begin a job report. What was chosen here is completed and saved in the capture window.
class TFormCapturaDatos : public TVentana
{
  Q_OBJECT
public:
  TFormCapturaDatos();

protected:
  void FormShow() override;

private:
  void ComboBoxTipoChange();
  void ComboBoxOTChange();
  void LabelLimpiarCamposClick();
  void ButtonAceptarClick();
  bool Elegido(const char* caja) const;
};
