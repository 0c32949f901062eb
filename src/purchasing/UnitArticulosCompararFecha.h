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
  // As it was accepted last, whatever the boxes say.
  bool Muestra(TDato dato) const { return comparando && m_datos[dato]; }
  int Momento() const { return m_momento; }              // minute number
  const QString& TextoFecha() const { return m_fecha; }  // as the columns name it

protected:
  void FormShow() override;

private:
  int MomentoElegido() const;
  void ButtonAceptarClick();

  std::array<bool, NUMERO_DATOS> m_datos{};
  int m_momento = 0;
  QString m_fecha;
};
