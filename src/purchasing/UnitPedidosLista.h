#pragma once
#include "invoicing/lista_documentos.h"
#include "purchasing/pedidos.h"

// The purchase orders, and what becomes of them: sent, received, paid.
class TFormPedidosLista : public TListaDocumentos
{
  Q_OBJECT
public:
  TFormPedidosLista();

  void EditarSeleccionado() override;
  void LabelNuevoClick() override;
  void LabelCopiarClick() override;
  void ListViewChange() override;

protected:
  QList<TColumna> Columnas() const override;
  TLector Lector() const override;
  QList<std::pair<QString, QString>> Estados() const override;
  const QStringList& Socios() const override;
  void OrdenarColumnas() override;
  void OrdenarFilas(bool ultimos) override;
  bool VaPorIndice(const QString& busqueda) const override;
  void RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const override;
  bool ConfirmarBorrado(int numero) override;
  QString PerdidoAlBorrar() override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

private:
  bool PuedeModificar() const;
  void ButtonCompletadoClick();
  void ButtonPagadoClick();

  bool m_con_pagos = false;  // those of the orders that are being deleted go too
};
