#pragma once
#include "printing/layouts/ventana_diseno.h"

// The layout of one version of the work order's sheets, beside the first page of a route sheet.
class TFormImprimirOrdenTrabajoConfigurar : public TVentanaDiseno
{
  Q_OBJECT
public:
  explicit TFormImprimirOrdenTrabajoConfigurar(const QString& version);

protected:
  void PintarMuestra() override;
};

// For those who may read the settings.
void ConfigurarOrdenTrabajo(const QString& version);
