#pragma once
#include "estimation/pru.h"
#include "ui/ventana.h"

// The face of the search for the best press. While the engine costs one press after the other, the window shows the
// ranking and can only be cancelled; then the user confirms the cheapest press or takes another.
class TFormPresupuestosBusquedaMaquina : public TVentana
{
  Q_OBJECT
public:
  TFormPresupuestosBusquedaMaquina();

  void Abrir(const QString& componente);
  bool Paso(const QString& estado, const std::vector<TCandidata>& candidatas);  // false: cancelled
  int Elegir(int preseleccion, bool modal);                                     // -1: none

  void reject() override;  // the frame does not close the window during the search

private:
  void RellenarListView(const std::vector<TCandidata>& candidatas);
  void PonerEleccion(int preseleccion);
  void ButtonAceptarClick();
  void ButtonCancelarClick();

  TLista* ListView;
  QString m_componente;
  bool m_cancelada = false, m_puede_cerrar = false;
};
