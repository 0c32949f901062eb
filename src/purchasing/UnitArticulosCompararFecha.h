#pragma once
#include "ui/ventana.h"

// The comparison of a list of articles with the store at another moment. It is kept for the session with what was
// chosen.
class TFormArticulosCompararFechaConfigurar : public TVentana
{
  Q_OBJECT
public:
  enum TDato { STOCK, COSTE_MEDIO, ULTIMO_COSTE, PRECIO_VENTA, NUMERO_DATOS };

  TFormArticulosCompararFechaConfigurar();

  bool comparando = false;
  bool Muestra(TDato dato) const;  // only while it compares
  int Momento() const;             // minute number
  QString TextoFecha() const;      // as the columns name it

protected:
  void FormShow() override;

private:
  void ButtonAceptarClick();
};
