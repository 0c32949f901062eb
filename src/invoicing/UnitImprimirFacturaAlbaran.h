#pragma once
#include "invoicing/emision.h"
#include "ui/ventana.h"

// How a delivery note, an invoice or a purchase order goes on paper: copies and version.
class TFormImprimirFacturaAlbaran : public TVentana
{
  Q_OBJECT
public:
  explicit TFormImprimirFacturaAlbaran(TEmision& emision);
  void FormShow() override;

private:
  void ButtonImprimirClick();

  TEmision& m_emision;
};
