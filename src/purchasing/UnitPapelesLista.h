#pragma once
#include "purchasing/UnitArticulosCompararFecha.h"
#include "purchasing/UnitArticulosEvolucionStock.h"
#include "purchasing/UnitArticulosMovimientos.h"
#include "purchasing/UnitPapeles.h"
#include "purchasing/UnitPapelesModificarCoste.h"
#include "purchasing/datos_proveedor.h"
#include "purchasing/pasado.h"

// The stock of papers and print media and, when asked for, of every other article. From here goods are ordered,
// received and counted, and the past of the store is looked at.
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
  QString PerdidoAlBorrar() override;
  void Borradas(const QStringList& codigos) override;
  bool eventFilter(QObject* objeto, QEvent* evento) override;

private:
  ui::Pieza Acciones();  // on the selected rows
  ui::Pieza Vistas();    // other columns, and windows that look back
  void PonerColumnas();  // those of the groups that are switched on
  void HacerSitio();
  void CambiarGrupos();
  void SumarValor();
  QString TextoTotales(bool seleccion) const;
  void Refrescar(const QString& codigo);
  void LabelMaximosMinimosClick();
  void LabelColumnasAdicionalesClick();
  void LabelCompararInventarioClick();
  void LabelExtraerMovimientosClick();
  void LabelEvolucionInventarioClick();
  void ButtonPedidoClick();
  void ButtonEntradaClick(bool produccion);
  void ButtonRegularizarClick();
  void ButtonModificarCosteClick();
  void LeerPasado();  // again when something has moved
  QStringList Comparacion(const tvalor& valor) const;

  bool m_necesidades = false, m_adicionales = false, m_proveedor = false;
  double m_valor = 0;  // of all rows
  mutable TDatosProveedor m_proveedores;
  std::unique_ptr<TPasado> m_pasado;  // while the list compares
  quint64 m_movimientos_leidos = 0;   // their generation
  // Kept with what was chosen in them.
  TFormArticulosCompararFechaConfigurar m_comparar;
  TFormArticulosMovimientosConfigurar m_elegir_movimientos{*ListView};
  TFormArticulosEvolucionStockConfigurar m_elegir_evolucion{*ListView};
  TFormPapelesModificarCoste m_costes;
  std::unique_ptr<TFormArticulosMovimientos> m_movimientos;
  std::unique_ptr<TFormArticulosEvolucionStock> m_evolucion;
};
