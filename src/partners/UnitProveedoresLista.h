#pragma once
#include "partners/UnitProveedores.h"
#include "ui/ventana_lista.h"

class TFormProveedoresLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormProveedoresLista();

  TFormProveedores ficha_proveedor;

protected:
  QStringList ElementosBusqueda() const override;
  QString PerdidoAlBorrar() override;
  void Borradas(const QStringList& codigos) override;
};
