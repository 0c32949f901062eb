#pragma once
#include "ui/ventana.h"

// A window whose OK stores what was typed. Escape and the frame ask before they drop it; "Cancel" does not.
class TVentanaEditable : public TVentana
{
  Q_OBJECT
public:
  using TVentana::TVentana;
  void reject() override;

protected:
  virtual QString Contenido() const;  // all that a user can change, as text
  void showEvent(QShowEvent* evento) override;

private:
  QString m_al_mostrar;
};
