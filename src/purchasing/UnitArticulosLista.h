#pragma once
#include "purchasing/UnitArticulos.h"
#include "ui/ventana_lista.h"

// The articles that are no papers.
class TFormArticulosLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormArticulosLista();

  TFormArticulos ficha_articulo;

protected:
  bool Linea(const tvalor& valor, QStringList& textos, int& estado) const override;
  QString Celda(int columna, const tvalor& valor) const override;
  QStringList ElementosBusqueda() const override;
  bool ConfirmarBorrado(int numero) override;
  QString PerdidoAlBorrar() override;
  void ListViewChange() override;

private:
  void ButtonEntradaClick(bool produccion);
};
