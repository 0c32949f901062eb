#pragma once
#include "documents/documento.h"
#include "purchasing/calculadora_papel.h"
#include "ui/ventana_editable.h"

// One line of a delivery note or an invoice: a work order, an article or a free concept. A purchase order has articles
// only, and what has come of them.
class TFormFacturasAlbaranesConcepto : public TVentanaEditable
{
  Q_OBJECT
public:
  // `documento` is the one that the line belongs to.
  TFormFacturasAlbaranesConcepto(const TDocumentoComercial& documento, const TLineaDocumento& linea);

  void FormShow() override;
  TLineaDocumento Linea() const;

private:
  ui::Pieza GrupoTipo();
  ui::Pieza GrupoLinea();
  void PonerReglas();

  using TConversionUnidad = QString (*)(const QString& texto, const QString& unidad);
  QString Mostrado(const QString& guardado, TConversionUnidad a_interfaz) const;
  QString Guardado(const char* caja, const QString& antes, TConversionUnidad a_interfaz,
                   TConversionUnidad a_disco) const;

  bool EsPedido() const { return m_documento.clase == TClaseDocumento::PEDIDO; }
  QString Tipo() const;
  QString Articulo() const;
  void TipoElegido();
  QString MotivoOT() const;  // why the work order cannot be included; empty: it can
  void OTCambiada();
  void ArticuloCambiado();
  void MostrarArticulo();
  void SoloProveedor();

  double CantidadQueCuenta() const;
  double PrecioUnitario() const;
  void CalcularImporte();
  void CalcularPrecio();
  void CantidadCambiada();
  void PrecioCambiado();
  void ImporteCambiado();

  bool AceptarOT() const;
  void ButtonAceptarClick();

  const TDocumentoComercial& m_documento;
  const TLineaDocumento m_linea;  // as it came
  QString m_unidad;               // of the article
  bool m_importe_escrito = false;
  double m_precio = 0;  // unrounded, of the line or work order that is shown
  TCalculadoraPapel m_calculadora{*this, "EditCantidad", [this] { CantidadCambiada(); }};
};
