#pragma once
#include "production/desviacion.h"
#include "ui/lista.h"
#include "ui/ventana.h"

// Where a work order has cost more or less than its quote.
class TFormDesviaciones : public TVentana
{
  Q_OBJECT
public:
  TFormDesviaciones(const QString& ot, const TInformeDesviacion& informe);
  bool Imprimir() const;  // at once, on the prepared printer

private:
  void ButtonImprimirClick();

  QString m_ot, m_totales;
  TLista* ListView;
};
