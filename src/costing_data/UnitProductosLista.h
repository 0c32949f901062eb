#pragma once
#include "costing_data/UnitProductos.h"
#include "ui/ventana_lista.h"

class TFormProductosLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormProductosLista();

protected:
  QStringList ElementosBusqueda() const override;

private:
  TFormProductos m_ficha;
};
