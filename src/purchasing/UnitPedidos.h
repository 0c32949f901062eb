#pragma once
#include "invoicing/campos_pago.h"
#include "purchasing/pedidos.h"
#include "ui/ficha.h"

// The tab of one purchase order.
class TFormPedidos : public TFicha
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

private:
  ui::Pieza Cabecera();
  ui::Pieza GrupoLineas();
  ui::Pieza PaginaImportes();
  void PonerCampos();
  void PonerReglas();

  TDocumentoComercial NuevoSegun(const TDocumentoComercial& leido) const;
  TDocumentoComercial Documento() const;  // as the window shows it
  bool PuedeCambiar() const;

  void CodigoProveedorCambiado();
  void TomarDeProveedor(bool tambien_nombre);
  void NombreProveedorCambiado();

  void MostrarLineas(int elegida);
  void EditarLinea(int fila);  // -1: a new one
  void BorrarLinea();
  void MostrarImportes();

  TDocumentoComercial m_leido;      // as it was read
  TDocumentoComercial m_documento;  // its lines are those of the window
  std::optional<TDocumentoComercial> m_preparado;
  TCamposPago m_pago{*this};
};
