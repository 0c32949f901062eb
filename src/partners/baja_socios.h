#pragma once
#include "tables/tipos.h"

// What is lost with the cards of customers (rcl) or suppliers (rpr). Their documents keep the name; the rest stands on
// the card alone, or on another one of that name.
struct TBajaSocios {
  QString documentos;      // "2 invoices would be left without address and tax number."; empty: none
  QStringList sin_relevo;  // the codes of those whom no other card replaces
};
TBajaSocios ComprobarBaja(trelacion socios, const QStringList& codigos);
