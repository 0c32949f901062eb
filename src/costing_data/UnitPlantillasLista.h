#pragma once
#include "costing_data/UnitPlantillas.h"
#include "ui/ventana_lista.h"

class TFormPlantillasLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormPlantillasLista();

protected:
  QString Celda(int columna, const tvalor& valor) const override;
  QString MotivoDeQuedarse() const override;
  void Borradas(const QStringList& codigos) override;

private:
  TFormPlantillas m_ficha;
};
