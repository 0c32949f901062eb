#pragma once
#include "admin/lista_trabajos.h"

class TPanelOperaciones;

// The work orders, one row a job: the components of a set are one. Rows are known by the number of the first.
class TFormOrdenesTrabajoLista : public TVentanaTrabajos
{
  Q_OBJECT
public:
  // cliente: the work orders of one customer, shown from his card.
  explicit TFormOrdenesTrabajoLista(const QString& cliente = {});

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
  QList<std::pair<QString, QString>> Estados() const override;
  QString PerdidoAlBorrar() override;
  void Eliminar(const QStringList& claves, QStringList& borradas) override;

  void FormShow() override;
  void MostrarConsejo() override;

private:
  ui::Pieza Produccion();
  void LabelPartesCursoClick();
  void LabelPartesCompletadasClick();
  bool ElegirParaExtraer(bool materiales, QStringList& ots) const;
  void Extraer(bool materiales);
  void ButtonImprimirClick();
  void ButtonCompletarClick();
  void ButtonDesviacionClick();
  void ButtonLiquidarClick();

  TPanelOperaciones* m_en_curso = nullptr;
};

extern TFormOrdenesTrabajoLista* FormOrdenesTrabajoLista;
