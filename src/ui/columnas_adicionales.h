#pragma once
#include "ui/ventana.h"

// Asks which groups of columns a list shows besides its usual ones.
class TFormColumnasAdicionales : public TVentana
{
  Q_OBJECT
public:
  struct TGrupo {
    QString titulo, casilla;
    bool puesto = false;
  };
  // directas: of the listed record itself; indirectas: of a card behind it, such as the customer's.
  TFormColumnasAdicionales(const TGrupo& directas, const TGrupo& indirectas);
};

// False: left as they were.
bool ElegirColumnasAdicionales(TFormColumnasAdicionales::TGrupo& directas,
                               TFormColumnasAdicionales::TGrupo& indirectas);
