#pragma once
#include "ui/lista.h"
#include "ui/ventana.h"

// The start screen at a press: a new job report, or the end of one that is open.
class TFormRecogidaDatosAbrirCerrar : public TVentana
{
  Q_OBJECT
public:
  TFormRecogidaDatosAbrirCerrar();

protected:
  void FormShow() override;
  bool eventFilter(QObject* objeto, QEvent* evento) override;

private:
  void RellenarListView();
  void Elegir(bool cerrar);
  void ButtonContinuarClick();

  TLista* ListView;
};
