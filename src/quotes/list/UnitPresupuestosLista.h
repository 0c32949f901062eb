#pragma once
#include "quotes/list/linea_presupuesto.h"
#include "ui/ventana_lista.h"

class TUnirConjuntos;

// The quotes, one row a job: the components of a set are one. Rows are known by their key, "1500" or "1500/2".
class TFormPresupuestosLista : public TVentanaLista
{
  Q_OBJECT
public:
  // cliente: the quotes of one customer, shown from his card.
  explicit TFormPresupuestosLista(const QString& cliente = {});
  ~TFormPresupuestosLista() override;

  void RellenarLista(bool& ok) override;
  void ApuntarSeleccionado(bool& ok) override;
  void EditarSeleccionado() override;
  void SeleccionarApuntado() override;
  void ActualizarLineaSeleccionada() override;
  void AnadirLineaConValorApuntado() override;
  void BorrarLineasSeleccionadas() override;
  void LabelNuevoClick() override;
  void LabelCopiarClick() override;
  void ButtonListarClick() override;
  void ButtonExportarClick() override;
  void ListViewChange() override;
  void Buscar(const QString& texto) override;
  QString Busqueda() const override;

  // What the sheet has kept, in every list on the screen. The table points at the job.
  static void TrabajoCreado();
  static void TrabajoCambiado();

protected:
  void FormShow() override;
  void ComboBoxBuscarChange() override;
  void BorrarUno() override;
  void BorrarVarios() override;

private:
  // The selected quotes in one letter: on paper, as a file, by e-mail
  bool UnaOferta() const;  // they are few, and of one customer
  void EntregarOferta(bool (*entregar)(const QStringList& presupuestos));
  void ButtonPrepararOTClick();

  // Filling
  void CargarComboBuscar();
  void PonerControlesBusqueda();
  void PonerColumnas();
  void CambiarColumnas();
  void RecorrerBusqueda(const QString& busqueda, TUnirConjuntos& trabajos) const;
  void RecorrerNumero(const QString& numero, TUnirConjuntos& trabajos) const;
  void PonerNumero() override;
  void PonerTotales();

  // One row
  bool LeerApuntado(TLineaPresupuesto& linea) const;
  int FilaDe(const TLineaPresupuesto& linea) const;
  void PonerLinea(int fila, const TLineaPresupuesto& linea);
  int Guardar(const TCifrasPresupuesto& cifras);
  const TCifrasPresupuesto& Cifras(int fila) const { return m_cifras[size_t(ListView->Estado(fila))]; }

  std::vector<TCifrasPresupuesto> m_cifras;  // a row's state is its place here
  QString m_cliente, m_por_elegir;           // the job to select when the window is shown
  QStringList m_clientes;                    // names that the search box offers
};

extern TFormPresupuestosLista* FormPresupuestosLista;
