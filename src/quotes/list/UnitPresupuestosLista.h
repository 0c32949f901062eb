#pragma once
#include "admin/lista_trabajos.h"

// The quotes, one row a job: the components of a set are one. Rows are known by their key, "1500" or "1500/2".
class TFormPresupuestosLista : public TVentanaTrabajos
{
  Q_OBJECT
public:
  // cliente: the quotes of one customer, shown from his card.
  explicit TFormPresupuestosLista(const QString& cliente = {});

  void EditarSeleccionado() override;
  void LabelNuevoClick() override;
  void LabelCopiarClick() override;
  void ListViewChange() override;

protected:
  QList<TColumna> Columnas() const override;
  TLector Lector() const override;
  bool Apuntar(const QString& clave) const override;
  QString Totales(const TCifrasRegistro& suma, int filas, int elegidas) const override;
  void OrdenarColumnas() override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

private:
  // The selected quotes in one letter: on paper, as a file, by e-mail
  bool UnaOferta() const;  // they are few, and of one customer
  void EntregarOferta(bool (*entregar)(const QStringList& presupuestos));
  void ButtonPrepararOTClick();
};

extern TFormPresupuestosLista* FormPresupuestosLista;
