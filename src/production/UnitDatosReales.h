#pragma once
#include "production/datos_reales.h"
#include "ui/lista.h"
#include "ui/ventana.h"

// What the shop has reported of each operation of a job, beside what was expected of it.
class TFormDatosReales : public TVentana
{
  Q_OBJECT
public:
  TFormDatosReales(const QString& ot, const TComponentesConjunto& trabajo, const TDatosReales& datos);
};
