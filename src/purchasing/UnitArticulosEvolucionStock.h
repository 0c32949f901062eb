#pragma once
#include "purchasing/alcance_articulos.h"
#include "ui/ventana_lista.h"

// Of which articles, and for which days. It is kept for the session with what was chosen.
class TFormArticulosEvolucionStockConfigurar : public TVentana
{
  Q_OBJECT
public:
  explicit TFormArticulosEvolucionStockConfigurar(TLista& articulos);

  struct TPeriodo {
    int desde = 0, hasta = 0;  // minute numbers of the days
  };
  TPeriodo Periodo() const;
  TAlcanceArticulos alcance;

protected:
  void FormShow() override;
};

// What the store was worth at the end of each day, by the costs of then and by those of now.
class TFormArticulosEvolucionStock : public TVentanaLista
{
  Q_OBJECT
public:
  TFormArticulosEvolucionStock();
  void Mostrar(const TFormArticulosEvolucionStockConfigurar& eleccion);

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override {}
  void ButtonBorrarClick() override {}

protected:
  QString Ambito() const override;
  void PonerNumero() override;

private:
  TFormArticulosEvolucionStockConfigurar::TPeriodo m_periodo;
  bool m_todos = true;
  QSet<QString> m_codigos;  // in capitals
};
