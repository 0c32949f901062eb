#pragma once
#include "purchasing/ficha_articulo.h"

// The card of an article that is no paper: inks, plates, boxes, dies, finished goods.
class TFormArticulos : public TFichaArticulo
{
  Q_OBJECT
public:
  TFormArticulos();

protected:
  void ValorLeido() override;
  void Escrito() override;
  void Reciente(QString& texto, QString& codigo) const override;
  void CosteCambiado() override;

private:
  ui::Pieza PaginaPrecio();
  double CosteBase() const;             // what the sale price is worked out on
  QString PorcentajeBeneficio() const;  // its own, or the general one
  void PorcentajeCambiado();
  void PrecioCambiado();
  void CosteAVenta();
  void VentaACoste();
  void CopiarPorcentaje();
};
