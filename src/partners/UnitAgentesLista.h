#pragma once
#include "ui/ventana_lista.h"

class TFormAgentes;

class TFormAgentesLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormAgentesLista();
  ~TFormAgentesLista() override;

protected:
  void FormShow() override;

private:
  std::unique_ptr<TFormAgentes> m_ficha;
};
