#pragma once
#include "purchasing/ficha_articulo.h"
#include "purchasing/purchasing.h"

// The card of a paper or another print medium.
class TFormPapeles : public TFichaArticulo
{
  Q_OBJECT
public:
  TFormPapeles();

  void EditarApuntado() override;
  // A new paper with what another window proposes for it.
  bool CrearPropuesto(const TPapelPropuesto& propuesto);

protected:
  void FormShow() override;
  void Preparar() override;
  void ValorLeido() override;
  bool Comprobar() override;
  void Escrito() override;
  void Reciente(QString& texto, QString& codigo) const override;
  void CosteCambiado() override;
  void RotularUnidad() override;

private:
  void PonerCampos();
  void PonerReglas();
  void PonerPropuesto();
  void PonerMedidas();  // sizes of sheets, or widths of rolls
  void PonerGrados();   // where papers go by their weight
  void SepararCopiativo();
  void TipoSoporteCambiado();
  void RepartirCoste(double coste);
  QString MotivoMedida(const QString& medida) const;
  bool SugerirUnidades();
  void AvisarMedidaDudosa();
  bool Continuo() const { return Marcado("RadioButtonContinuo"); }
  double AnchoRollo() const;  // in cm

  QString m_tipo_leido;
  std::optional<TPapelPropuesto> m_propuesto;
  bool m_sugerencia_dada = false;
};
