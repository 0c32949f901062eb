#pragma once
#include "costing_data/UnitOperaciones.h"
#include "ui/ventana_lista.h"

class TFormOperacionesLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormOperacionesLista();

protected:
  bool Linea(const tvalor& valor, QStringList& textos, int& estado) const override;
  QString Celda(int columna, const tvalor& valor) const override;

private:
  TFormOperaciones m_ficha;
};
