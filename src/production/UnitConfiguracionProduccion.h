#pragma once
#include "ui/texto_compartido.h"

// What operators choose from when work stands still, and how often the monitor looks.
class TFormConfiguracionProduccion : public TVentana
{
  Q_OBJECT
public:
  explicit TFormConfiguracionProduccion(bool pagina_monitor);

private:
  void Leer();
  bool Escribir();

  TTextoCompartido m_tipos;
};
