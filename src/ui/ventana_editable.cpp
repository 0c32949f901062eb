#include "ui/ventana_editable.h"

#include "ui/campos.h"

QString TVentanaEditable::Contenido() const
{
  return TodoLoEscrito(*this);
}

void TVentanaEditable::showEvent(QShowEvent* evento)
{
  if (!evento->spontaneous()) m_al_mostrar = Contenido();
  TVentana::showEvent(evento);
}

void TVentanaEditable::reject()
{
  const bool guardable = isVisible() && Control("ButtonAceptar")->isEnabled();
  if (guardable && Contenido() != m_al_mostrar && SeguirTrabajando()) return;
  TVentana::reject();
}
