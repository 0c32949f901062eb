#pragma once
#include "invoicing/campos_pago.h"
#include "ui/ficha.h"

// The tab of one delivery note or invoice.
class TFormFacturasAlbaranes : public TFicha
{
  Q_OBJECT
public:
  explicit TFormFacturasAlbaranes(const trelacion& documentos);  // ral or rfa

protected:
  QString Rotulo() const override;
  void Preparar() override;
  void ValorLeido() override;
  void FormShow() override;
  bool Comprobar() override;
  bool Guardar() override;
  void Reciente(QString& texto, QString& codigo) const override;
  void ActualizarLista() override;
  void Cerrada() override;

private:
  ui::Pieza Cabecera();
  ui::Pieza GrupoLineas();
  ui::Pieza PaginaImportes();
  ui::Pieza PaginaObservaciones();
  void PonerCampos();
  void PonerReglas();

  bool EsAlbaran() const { return relacion == ral; }
  bool PuedeCambiar() const;
  TDocumentoComercial Documento() const;  // as the window shows it

  void CodigoClienteCambiado();
  void NombreClienteCambiado();
  void CompletarCliente();
  void ConfirmarCliente();

  void MostrarLineas(int elegida);
  void EditarLinea(int fila);  // -1: a new one
  void BorrarLinea();
  void MostrarImportes(const TImportesDocumento& importes);

  TDocumentoComercial m_documento;  // as it was read, with the lines as they are by now
  tvalor m_leido;
  QString m_codigo_cliente, m_cliente;  // confirmed
  TCamposPago m_pago{*this};
};
