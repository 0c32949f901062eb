#pragma once
#include "ui/lista.h"
#include "ui/operacion.h"

// What the shop works on now, small enough to stand beside a list. A click leads into the production monitor.
class TPanelOperaciones : public TLista
{
  Q_OBJECT
public:
  explicit TPanelOperaciones(const QString& nombre);
  void Rellenar();

private:
  void AjustarAltura();

  quint64 m_generacion = 0;
  TTemporizador m_reloj;
};
