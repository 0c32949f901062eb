#pragma once
#include "ui/ventana.h"

// Which documents of a work order go on paper.
class TFormImprimirOrdenTrabajo : public TVentana
{
  Q_OBJECT
public:
  explicit TFormImprimirOrdenTrabajo(const QString& ot);
  void FormShow() override;

private:
  void ExigirPrecios(const QString& casilla);
  void ButtonImprimirClick();

  const QString m_ot;
};

// Opens the dialog, unless the risk of the customer forbids to launch the order.
void ImprimirOrdenTrabajo(const QString& ot);
