#pragma once
#include "admin/cuenta_bancaria.h"
#include "ui/ficha.h"
#include "ui/ventana_lista.h"

// The company's own bank accounts.
class TFormBancos : public TFicha
{
  Q_OBJECT
public:
  TFormBancos();

protected:
  void Preparar() override;
  void ValorLeido() override;
  void Escrito() override;

private:
  TCampoCuenta m_cuenta{*this};
};

class TFormBancosLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormBancosLista();

protected:
  QString PerdidoAlBorrar() override;

private:
  TFormBancos m_ficha;
};
