#pragma once
#include "ui/ventana.h"

// One printed component on the quote sheet: what is printed, on which press and paper, and what comes of it.
// Its controls bear the component's number behind their name.
class TComponenteHoja : public QWidget
{
  Q_OBJECT
public:
  explicit TComponenteHoja(int numero);

private:
  ui::Pieza Impresion() const;
  ui::Pieza Papel() const;
  ui::Pieza Croquis() const;
  ui::Pieza Resultado() const;

  int n;
};
