#pragma once
#include "printing/layouts/ventana_diseno.h"
#include "ui/texto_compartido.h"

// The layout of one version of delivery notes, purchase orders or invoices, beside a page of it, and the text of the
// e-mail that brings them.
class TFormImprimirFacturaAlbaranConfigurar : public TVentanaDiseno
{
  Q_OBJECT
public:
  TFormImprimirFacturaAlbaranConfigurar(int tipo, const QString& version);

protected:
  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;
  QString SeccionLeida() const override;
  QString Guardado(const QString& clave, const QString& defecto) const override;
  QString ValorInicial(const QString& clave, const QString& defecto) const override;
  void PintarMuestra() override;

private:
  ui::Pagina PaginaDatos();
  ui::Pagina PaginaRecuadros();
  ui::Pagina PaginaCuerpo();
  ui::Pagina PaginaTotales();
  ui::Pagina PaginaPago();
  ui::Pagina PaginaMensaje();

  const int m_tipo;
  const QString m_version;
  TTextoCompartido m_mensaje;
};

// The layout window of a version, for those who may read the settings. The kind is that of TipoImpresoDocumento.
void ConfigurarFacturaAlbaran(int tipo, const QString& version);
