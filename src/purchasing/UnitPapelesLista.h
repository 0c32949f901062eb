#pragma once
#include "purchasing/UnitPapeles.h"
#include "ui/ventana_lista.h"

// The stock of papers and print media and, when asked for, of every other article.
class TFormPapelesLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormPapelesLista();

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override;
  void ActualizarLineaSeleccionada() override;
  void AnadirLineaConValorApuntado() override;
  void ButtonListarClick() override;
  void ListViewChange() override;

  TFormPapeles ficha_papel;

protected:
  bool Linea(const tvalor& valor, QStringList& celdas, int& estado) const override;
  void Rellenada() override;
  QStringList ElementosBusqueda() const override;
  bool ConfirmarBorrado(int numero) override;
  void Borradas(const QStringList& codigos) override;

private:
  void PonerColumnas();  // those of the groups that are switched on
  void CambiarGrupos();
  void LabelMaximosMinimosClick();
  void SumarValor();
  const QStringList& DatosProveedor(const QString& codigo) const;

  bool m_necesidades = false;
  double m_valor = 0;  // of all rows
  mutable QHash<QString, QStringList> m_proveedores;
};
