#pragma once
#include <optional>

#include "ui/ventana_lista.h"

class TBuscador;
class TUnirConjuntos;

// A job as a row of its list, and the figures behind it for totals and sorting.
struct TLineaTrabajo {
  QString clave;
  QStringList celdas;
  int numero = 0, variante = 1, conjunto = 0;  // conjunto 0: a single job
  double importe = 0, ejemplares = 0, porcentaje = 0;
  double otro = 0;  // what the list sums besides: accepted quotes, deviations of work orders
};

// What the lists of quotes and of work orders share: one row a job, the components of a set being one; the customers or
// the last ones in the search box; sums of all rows or of the selected ones; columns that are shown on demand.
class TVentanaTrabajos : public TVentanaLista
{
  Q_OBJECT
public:
  struct TPalabras {  // numbers of the string table
    int ultimos, ultimos_resultado, existentes, cuantos, actualizar, buscar;
    int columnas_titulo, columnas_propias;  // the group of additional columns that the job itself has
  };
  // cliente: the jobs of one customer, shown from his card.
  TVentanaTrabajos(const QString& nombre, const QString& rotulo, const trelacion& relacion, int area,
                   const QString& clave, const TPalabras& palabras, const QString& cliente);
  ~TVentanaTrabajos() override;

  void RellenarLista(bool& ok) override;
  void ApuntarSeleccionado(bool& ok) override;
  void SeleccionarApuntado() override;
  void ActualizarLineaSeleccionada() override;
  void AnadirLineaConValorApuntado() override;
  void BorrarLineasSeleccionadas() override;
  void ButtonListarClick() override;
  void ButtonExportarClick() override;
  void ListViewChange() override;
  void Buscar(const QString& texto) override;
  QString Busqueda() const override;
  void MostrarColumnas(bool propias, bool del_cliente);

  // What has become of the job that the table points at, in every list of it on the screen. A new one brings
  // `principal` there when there is none.
  static void TrabajoCreado(trelacion r, TVentanaTrabajos* principal);
  static void TrabajoCambiado(trelacion r);

protected:
  using TLector = std::function<TLineaTrabajo(const tvalor& trabajo)>;  // a set: its first record with the sums of all

  virtual QList<TColumna> Columnas() const = 0;
  virtual TLector Lector() const = 0;  // for one filling
  virtual bool Apuntar(const QString& clave) const = 0;
  virtual QString Totales(const TLineaTrabajo& suma, int filas, bool seleccion) const = 0;
  virtual void OrdenarColumnas() {}
  // Deletes what nobody has open; the rows to take away are `borradas`.
  virtual void Eliminar(const QStringList& claves, QStringList& borradas) = 0;
  // States to choose from: a caption and the letters it stands for. None: no box for them.
  virtual QList<std::pair<QString, QString>> Estados() const { return {}; }

  // pie: beside the totals; debajo: below them.
  void ComponerTrabajos(const QString& explicacion, std::initializer_list<ui::Pieza> enlaces,
                        std::initializer_list<ui::Pieza> pie, const ui::Pieza& debajo = {});
  const TLineaTrabajo& Cifras(int fila) const { return m_cifras[size_t(ListView->Estado(fila))]; }
  // Equal values of a column begin with the newest job.
  void OrdenarPorFecha(const QString& columna, int sentido = 1);
  static QString Media(double suma, int filas, int decimales = 2);

  void FormShow() override;
  void ComboBoxBuscarChange() override;
  void PonerNumero() override;
  void BorrarUno() override;
  void BorrarVarios() override;

  bool columnas_propias = false, columnas_cliente = false;
  int estadisticas = 0;  // of searches: 0 quotes, 1 work orders

private:
  void CargarComboBuscar();
  void PonerControlesBusqueda();
  void PonerColumnas();
  void LabelColumnasAdicionalesClick();
  bool EsEspecial(const QString& texto) const;
  QString Letras() const;  // of the chosen state
  void RecorrerBusqueda(const QString& busqueda, TUnirConjuntos& trabajos) const;
  void RecorrerNumero(const QString& numero, TUnirConjuntos& trabajos) const;
  void PonerTotales();
  bool LeerApuntado(TLineaTrabajo& linea) const;
  int FilaDe(const TLineaTrabajo& linea) const;
  void PonerLinea(int fila, const TLineaTrabajo& linea);
  int Guardar(const TLineaTrabajo& cifras);

  const TPalabras m_palabras;
  std::vector<TLineaTrabajo> m_cifras;  // a row's state is its place here
  QString m_cliente, m_por_elegir;      // the job to select when the window is shown
  QStringList m_clientes;               // names that the search box offers
  static QList<TVentanaTrabajos*> listas;
};

// What a list shows of a job's customer when asked for more.
class TDatosCliente
{
public:
  static QList<TColumna> Columnas();
  static QStringList Ids();
  const QStringList& Leer(const QString& codigo);

private:
  QHash<QString, QStringList> m_clientes;
};
