#pragma once
#include "ui/ficha.h"

// What the cards of papers and of other articles share: supplier, costs, stock and the optional details of a record of
// `ar`. The stock is only shown; a changed cost is posted as a movement.
class TFichaArticulo : public TFicha
{
  Q_OBJECT
protected:
  TFichaArticulo(const QString& nombre, const QString& rotulo, int area, const QString& entidad);

  // Pieces of the layout
  ui::Pieza GrupoProveedor();
  ui::Pieza CamposCoste(std::initializer_list<ui::Renglon> mas = {});
  ui::Pieza PaginaExistencias();
  ui::Pieza PaginaDetalles();
  void PonerCamposComunes();  // after the window is composed

  virtual void CosteCambiado() {}  // the user has typed one
  QString Unidad() const;          // code of the unit chosen
  // Quantities and costs of one unit stand on the card as the article is counted, in pounds or feet.
  Campo CampoCantidad(const QString& control, const QString& parte, const TConversion& conversion);
  Campo CampoCoste(const QString& control, const QString& parte);

  void Preparar() override;
  void ValorLeido() override;
  bool Comprobar() override;
  void EscribirApuntado(bool& ok) override;
  void AntesDeEscribir() override;
  void Escrito() override;

  void BuscarCodigoProveedor();
  virtual void RotularUnidad();  // the unit is shown, or has been changed

private:
  bool CosteModificado(const QString& control) const;
  QString UnidadLeida() const;
  void MostrarExistencias();
  void MostrarItems(const char* rotulo, const QString& lista, double total, int varios, int uno);
  bool OtraCantidad(const QString& control) const;
  QString MotivoUnidad() const;
  void VerProveedor();

  QHash<QString, QString> m_costes_leidos;  // by control, as shown when the card was opened
  QString m_unidad_leida;
  bool m_costes_modificados = false;
};
