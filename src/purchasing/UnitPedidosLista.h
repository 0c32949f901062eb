#pragma once
#include "admin/lista_registros.h"
#include "purchasing/pedidos.h"

// The purchase orders, and what becomes of them: sent, received, paid.
class TFormPedidosLista : public TVentanaRegistros
{
  Q_OBJECT
public:
  TFormPedidosLista();

  void EditarSeleccionado() override;
  void LabelNuevoClick() override;
  void LabelCopiarClick() override;
  void ListViewChange() override;

protected:
  void FormShow() override;
  QList<TColumna> Columnas() const override;
  TLector Lector() const override;
  bool Apuntar(const QString& clave) const override;
  QString Totales(const TLineaRegistro& suma, int filas, bool seleccion) const override;
  QList<std::pair<QString, QString>> Estados() const override;
  const QStringList& Socios() const override;
  void OrdenarColumnas() override;
  void OrdenarFilas(bool ultimos) override;
  bool ConfirmarBorrado(int numero) override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

private:
  QChar EstadoElegido() const;  // the letter of the one selected order; null: none, or several
  void Entregar(bool (*entrega)(trelacion r, const QString& codigo));
  bool PuedeModificar() const;
  void ButtonCompletadoClick();
  void ButtonPagadoClick();
  void Avisar(TResultadoDocumento resultado, const QString& codigo);

  bool m_con_pagos = false;  // those of the orders that are being deleted go too
};
