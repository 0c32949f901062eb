#pragma once
#include "partners/UnitClientes.h"
#include "ui/ventana_lista.h"

class TFormClientesLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormClientesLista();

  void FormShow() override;
  void ListViewChange() override;

  TFormClientes ficha_cliente;

protected:
  void Fuente(trelacion& fuente) override;
  QStringList ElementosBusqueda() const override;
  QString PerdidoAlBorrar() override;
  void Borradas(const QStringList& codigos) override;
};
