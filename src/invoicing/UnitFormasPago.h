#pragma once
#include "ui/ficha.h"
#include "ui/ventana_lista.h"

// How customers pay an invoice, and the company its suppliers.
class TFormFormasPago : public TFicha
{
  Q_OBJECT
public:
  TFormFormasPago();

protected:
  void Preparar() override;
  void ValorLeido() override;
  void AntesDeEscribir() override;

private:
  void TipoCambiado();
  void DescripcionCambiada();
};

class TFormFormasPagoLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormFormasPagoLista();

private:
  TFormFormasPago m_ficha;
};
