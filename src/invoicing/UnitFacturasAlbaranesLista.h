#pragma once
#include "invoicing/lista_documentos.h"
#include "tables/relacion.h"

// The delivery notes or the invoices: one row a document, known by its code.
class TFormFacturasAlbaranesLista : public TListaDocumentos
{
  Q_OBJECT
public:
  // r: `ral` or `rfa`. cliente: those of one customer, shown from his card.
  explicit TFormFacturasAlbaranesLista(const trelacion& r, const QString& cliente = {});

  void EditarSeleccionado() override;
  void LabelNuevoClick() override;
  void ListViewChange() override;

protected:
  QList<TColumna> Columnas() const override;
  TLector Lector() const override;
  QList<std::pair<QString, QString>> Estados() const override;
  void OrdenarColumnas() override;
  void OrdenarFilas(bool ultimos) override;
  bool ConfirmarBorrado(int numero) override;
  QString PerdidoAlBorrar() override;
  void BorrarUno() override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

private:
  bool EsAlbaranes() const { return relacion == ral; }
  void ButtonCobrarClick();
};
