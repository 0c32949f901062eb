#pragma once
#include "invoicing/ficha_documento.h"
#include "purchasing/pedidos.h"

// The tab of one purchase order.
class TFormPedidos : public TFichaDocumento
{
  Q_OBJECT
public:
  TFormPedidos();

  void CrearNuevo(bool copia = false) override;
  void CrearNuevoDesdeArticulos(const QStringList& codigos);
  void EscribirApuntado(bool& ok) override;

protected:
  QString Rotulo() const override;
  void Preparar() override;
  void ValorLeido() override;
  void FormShow() override;
  bool Comprobar() override;
  bool Guardar() override;
  void Escrito() override;
  void Reciente(QString& texto, QString& codigo) const override;
  void ActualizarLista() override;
  void Cerrada() override;
  bool PuedeCambiar() const override;
  void MostrarLineas(int elegida) override;
  void MostrarImportes() override;

private:
  ui::Pieza Cabecera();
  ui::Pieza PaginaImportes();
  void PonerCampos();
  void PonerReglas();

  TDocumentoComercial NuevoSegun(const TDocumentoComercial& leido) const;

  void CodigoProveedorCambiado();
  void TomarDeProveedor();
  void NombreProveedorCambiado();

  TDocumentoComercial m_leido;  // as it was read
  std::optional<TDocumentoComercial> m_preparado;
};
