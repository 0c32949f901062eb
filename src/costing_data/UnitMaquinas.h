#pragma once
#include "costing_data/tipos_maquina.h"
#include "ui/ficha.h"

// The card of a printing press. It takes another shape for each kind of press and each basis of its costs.
class TFormMaquinas : public TFicha
{
  Q_OBJECT
public:
  TFormMaquinas();

protected:
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;
  void Reciente(QString& texto, QString& codigo) const override;

private:
  ui::Pieza PaginaCaracteristicas();
  ui::Pieza PaginaCostes();
  ui::Pieza CostesPorHora();
  ui::Pieza CostesPorUnidad();
  ui::Pieza PaginaTinta();
  ui::Pieza PaginaMargenes();
  void PonerCampos();
  void PonerReglas();

  const TTipoPrensa& Tipo() const;
  const TBaseCosteMaquina& Base() const;
  bool PorHoras() const { return Base().escalado == TClaseEscalado::HORAS; }

  void Aconsejar();
  void PonerTextosTipo();
  void SepararVelocidadesDeCostes();
  void PonerBasesCoste();
  void ComboBoxTipoMaquinaChange();
  void CheckBoxVolteoClick();
  void ComboBoxCuerposChange();
  void ButtonConfigurarProductividadesClick();

  TConversion TipoMaquina() const;
  TConversion TipoCostes() const;
  TConversion MedidaMaxima() const;
  QString ConfiguracionCuerpos() const;
  QString RechazoMaxima(const QString& medida) const;
  QString RechazoMinima(const QString& medida) const;

  bool m_por_horas = true;          // what the scale in the record holds: speeds, or unit costs
  QStringList m_escalado_apartado;  // that of the other kind
};
