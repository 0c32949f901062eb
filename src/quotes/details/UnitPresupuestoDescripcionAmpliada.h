#pragma once
#include "estimation/descripcion_ampliada.h"
#include "ui/ventana.h"

// Edits the extended description of a job, or the template that new ones may begin with.
class TFormPresupuestoDescripcionAmpliada : public TVentana
{
  Q_OBJECT
public:
  explicit TFormPresupuestoDescripcionAmpliada(bool modo_plantilla = false, bool solo_lectura = false);

  void Poner(const TDescripcionAmpliada& descripcion);
  TDescripcionAmpliada Descripcion() const;
  void reject() override;  // Escape or the window's own button

private:
  ui::Pieza Seccion(int cual);
  void LeerPlantilla();
  void UsarPlantilla(int cual);
  void ConfigurarPlantilla();
  void Restaurar();

  QStringList Textos() const;

  TDescripcionAmpliada m_plantilla;
  QStringList m_puesto;  // Textos() as they were given
  const bool m_modo_plantilla, m_solo_lectura;
};
