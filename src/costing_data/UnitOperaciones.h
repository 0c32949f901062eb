#pragma once
#include "ui/ficha.h"

// The card of an operation before or after printing: what it costs, by the hour or by the unit, and which quantity of
// the job its units are.
class TFormOperaciones : public TFicha
{
  Q_OBJECT
public:
  TFormOperaciones();

protected:
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;
  void Reciente(QString& texto, QString& codigo) const override;

private:
  ui::Pieza PorHora();
  ui::Pieza PorUnidad();
  ui::Pieza PaginaUnidades();
  ui::Pieza PaginaCaracteristicas();
  ui::Pieza PaginaOferta();
  void PonerCampos();
  void PonerReglas();
  void ButtonHorasAutomaticasClick();
  void ButtonVariosCostesClick();
  void PonerTextoDetallar();
  bool PorUnidades() const { return Marcado("RadioButtonPorUnidades"); }
  bool ManualesLeidas() const;

  bool m_por_unidades = false;      // what the scale in the record holds: unit costs, or productivities
  QStringList m_escalado_apartado;  // that of the other kind
};
