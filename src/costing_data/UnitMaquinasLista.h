#pragma once
#include "costing_data/UnitMaquinas.h"
#include "ui/ventana_lista.h"

class TFormMaquinasLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormMaquinasLista();

protected:
  bool Linea(const tvalor& valor, QStringList& textos, int& estado) const override;
  QString Celda(int columna, const tvalor& valor) const override;

private:
  TFormMaquinas m_ficha;
};
