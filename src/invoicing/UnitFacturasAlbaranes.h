#pragma once
#include "invoicing/ficha_documento.h"

// The tab of one delivery note or invoice.
class TFormFacturasAlbaranes : public TFichaDocumento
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
  bool PuedeCambiar() const override;
  void MostrarLineas(int elegida) override;
  void MostrarImportes() override;

private:
  ui::Pieza Cabecera();
  ui::Pieza PaginaImportes();
  ui::Pieza PaginaObservaciones();
  void PonerCampos();
  void PonerReglas();

  bool EsAlbaran() const { return relacion == ral; }

  void CodigoClienteCambiado();
  void NombreClienteCambiado();
  bool FaltaCliente() const;  // a code that nobody has
  void ConfirmarCliente();
  QStringList ClientesDeSusOTs() const;

  void PonerImportes(const TImportesDocumento& importes);

  int m_inicio_carga = 0;
  tvalor m_leido;
  QString m_codigo_cliente, m_cliente;  // confirmed
  QStringList m_sin_completar;          // works that it has taken unfinished
};
