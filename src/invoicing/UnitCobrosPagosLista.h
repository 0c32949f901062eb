#pragma once
#include "admin/lista_registros.h"
#include "invoicing/UnitCobrosPagos.h"

// The receipts of customers or the payments to suppliers: one row each, known by its document and its instalment.
class TFormCobrosPagosLista : public TVentanaRegistros
{
  Q_OBJECT
public:
  // socio: those of one customer, shown from his card.
  explicit TFormCobrosPagosLista(const TClaseCobrosPagos& clase, const QString& socio = {});

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override;
  void ListViewChange() override;

protected:
  QList<TColumna> Columnas() const override;
  TLector Lector() const override;
  bool Apuntar(const QString& clave) const override;
  QString Nombre(const QString& clave) const override;
  bool VaPorIndice(const QString& busqueda) const override;
  void RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const override;
  QString Totales(const TCifrasRegistro& suma, int filas, int elegidas) const override;
  QList<std::pair<QString, QString>> Estados() const override;
  const QStringList& Socios() const override;
  void OrdenarColumnas() override;
  void OrdenarFilas(bool ultimos) override;
  QString PerdidoAlBorrar() override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

private:
  bool EsRecibos() const { return &m_clase == &clase_recibos; }
  QList<TRegistro> Elegidos() const;
  bool PuedePagarse() const;
  bool EstaPagado(int fila) const;
  void ButtonCobrarClick();
  void Cartera(bool todo);

  const TClaseCobrosPagos& m_clase;
  TFormCobrosPagos m_ficha;
};
