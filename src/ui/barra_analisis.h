#pragma once
#include "ui/analisis.h"
#include "ui/controles.h"

class TLista;

// The line of a list that leads to its analysis: "Analysis and charts", then the reports that the list names. Those
// that find no room are in a menu behind them, and a picture opens any report. It is there only where the analysis
// window is.
class TBarraAnalisis : public QWidget
{
  Q_OBJECT
public:
  TBarraAnalisis(TLista* lista, std::function<QString()> alcance);

  void Poner(const TAnalisis& analisis);
  void Abrir(TAperturaAnalisis apertura = {});

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override;

protected:
  void resizeEvent(QResizeEvent* evento) override;
  void showEvent(QShowEvent* evento) override;

private:
  void Rehacer();
  void Colocar();

  TLista* m_lista;
  std::function<QString()> m_alcance;
  TAnalisis m_analisis;
  QList<TInforme> m_puestos;
  TEnlace *m_todo, *m_mas, *m_cualquiera;
  QMenu* m_menu;
  QList<TEnlace*> m_enlaces;
};
