#pragma once
#include <optional>

#include "ui/ventana_lista.h"

class TRegistro;
class TUnirConjuntos;

// The figures behind a row, for totals and sorting.
struct TCifrasRegistro {
  int numero = 0, variante = 1, conjunto = 0;  // of a job; conjunto 0: a single one
  QChar estado;                                // its letter, where the list decides by it
  bool anulado = false;                        // cancelled: summed apart
  double importe = 0, ejemplares = 0, porcentaje = 0;
  double otro = 0;  // what the list sums besides: accepted quotes, deviations of work orders

  void Sumar(const TCifrasRegistro& otras, int signo = 1);
};

// Cancelled ones are summed apart: they are no turnover, and nobody owes them.
struct TSumaRegistros {
  TCifrasRegistro vivos, anulados;
  int numero_vivos = 0, numero_anulados = 0;

  void Sumar(const TCifrasRegistro& registro, int signo = 1);
};

// A record, or a job of several, as a row of its list.
struct TLineaRegistro : TCifrasRegistro {
  QString clave;
  QStringList celdas;
};

// The lists of what a company does every day and keeps for years: quotes, work orders, documents, receipts. They have
// in common: partners or the last ones in the search box; a state to choose; sums of all rows or of the selected ones;
// columns that are shown on demand; rows that follow what becomes of their records elsewhere. A set of jobs is one row.
class TVentanaRegistros : public TVentanaLista
{
  Q_OBJECT
public:
  struct TPalabras {  // numbers of the string table
    int ultimos, ultimos_resultado, existentes, cuantos, actualizar, buscar;
    // The link for additional columns, 0: there are none; what it offers of the record itself and of its customer.
    int columnas = 0, columnas_titulo = 0, columnas_propias = 0, columnas_cliente = 0;
    int columnas_titulo_socio = 10711;  // whose card it is: the customer's, or the supplier's
  };
  // socio: those of one partner, shown from his card.
  TVentanaRegistros(const QString& nombre, const QString& rotulo, const trelacion& relacion, int area,
                    const QString& clave, const TPalabras& palabras, const QString& socio);
  ~TVentanaRegistros() override;

  void RellenarLista(bool& ok) override;
  void RefrescarLista() override;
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

  // What has become of the record that the table points at, in every list of it on the screen. A new one brings
  // `principal` there when there is none.
  static void RegistroCreado(trelacion r, TVentanaRegistros* principal);
  static void RegistroCambiado(trelacion r);
  static void RegistrosBorrados(trelacion r, const QStringList& claves);
  // Several have changed with something else: lists of them that are on the screen read them anew.
  static void RefrescarVisibles(trelacion r);

protected:
  using TLector = std::function<TLineaRegistro(const tvalor& v)>;  // a set: its first record with the sums of all

  virtual QList<TColumna> Columnas() const = 0;
  virtual TLector Lector() const = 0;  // for one filling
  bool Apuntar(const QString& clave) const override = 0;
  virtual QString Nombre(const QString& id) const { return id.section(u'/', 0, 0); }  // as the user is told of it
  // filas: how many are summed. elegidas: how many are selected, cancelled ones among them; 0: the whole list.
  virtual QString Totales(const TCifrasRegistro& suma, int filas, int elegidas) const = 0;
  virtual void OrdenarColumnas() {}
  // The rows have come; ultimos: the last ones, for the first time.
  virtual void OrdenarFilas(bool ultimos) { Q_UNUSED(ultimos); }
  // Deletes what nobody has open; the rows to take away are `borradas`.
  virtual void Eliminar(const QStringList& claves, QStringList& borradas) = 0;
  // States to choose from: a caption and the letters it stands for. None: no box for them.
  virtual QList<std::pair<QString, QString>> Estados() const { return {}; }
  virtual const QStringList& Socios() const;
  virtual bool VePrecios() const { return true; }
  virtual bool SeMuestra(const TLineaRegistro&) const { return true; }
  // A search that needs no pass over the table: here, for a whole code.
  virtual bool VaPorIndice(const QString& busqueda) const;
  virtual void RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const;

  // New, copy and the link for additional columns are there when `textos` and `palabras` name them.
  // pie: beside the totals; debajo: below them.
  void ComponerRegistros(const QString& explicacion, std::initializer_list<ui::Pieza> enlaces,
                         std::initializer_list<ui::Pieza> pie = {}, const ui::Pieza& debajo = {});
  const TCifrasRegistro& Cifras(int fila) const { return m_cifras[size_t(ListView->Estado(fila))]; }
  // Equal values of a column begin with the newest.
  void OrdenarPorFecha(const QString& columna, int sentido = 1);
  // In the order of these letters, each beginning with the newest, or with the oldest.
  void OrdenarPorEstado(const QString& letras, int sentido = -1);
  static QString SumaYMedia(const TCifrasRegistro& suma, int filas, int elegidas);
  static QString Media(double suma, int filas, int decimales = 2);
  QString Letras() const;  // of the chosen state
  QString Ambito() const override;
  bool SeAdmite(const TRegistro& registro) const;
  // Numbers are given again: before a command changes the selected records they must be those that the rows show, by
  // partner, date and amount. If not, the rows show them now, the user is told, and nothing may happen to them.
  bool SonLosElegidos();
  bool Refrescando() const { return m_refrescando; }  // filled again, in the order that the user sees

  virtual void MostrarConsejo();  // when the list is first opened
  bool event(QEvent* evento) override;
  void FormShow() override;
  void ComboBoxBuscarChange() override;
  void PonerNumero() override;
  void BorrarUno() override;
  void BorrarVarios() override;

  bool columnas_propias = false, columnas_cliente = false;
  int estadisticas = -1;  // of searches: 0 quotes, 1 work orders, -1 none
  // `partes_busqueda` are those of the express search. Its tip; empty: every search is one.
  QString sugerencia_rapida;
  QString parte_socio = QStringLiteral("Cliente");
  QString parte_fecha = QStringLiteral("Fecha");
  QList<int> consejos{1079};      // tips, of which one may be shown
  bool registros_largos = false;  // documents with their lines: the rows need no part beyond those of their columns

private:
  void TraerCambiosAjenos();
  void CargarComboBuscar();
  void PonerControlesBusqueda();
  void PonerColumnas();
  void LabelColumnasAdicionalesClick();
  bool EsEspecial(const QString& texto) const;
  QString PartesBuscadas(QString busqueda) const;
  void Recorrer(const QString& busqueda, TUnirConjuntos& registros) const;
  int UltimaParte() const;
  int PrimeroDeUltimos(const std::function<bool(const tvalor&)>& admite) const;
  QString TextoTotales(bool seleccion);
  void PonerTotales();
  TLector LectorMostrado() const;
  bool LeerApuntado(TLineaRegistro& linea) const;
  int FilaDe(const TLineaRegistro& linea) const;
  void PonerLinea(int fila, const TLineaRegistro& linea);
  int Guardar(const TCifrasRegistro& cifras);

  const TPalabras m_palabras;
  bool m_refrescando = false, m_cambiando = false;
  std::vector<TCifrasRegistro> m_cifras;  // a row's state is its place here
  std::optional<TSumaRegistros> m_suma;   // of all rows, once it was needed
  int m_tardanza = 0;                     // hundredths of a second that this took
  QString m_ambito;                       // the state that the rows were sought by
  QString m_socio;
  QStringList m_socios;  // names that the search box offers
  static QList<TVentanaRegistros*> listas;
};

// What a list shows of a record's customer when asked for more.
class TDatosCliente
{
public:
  static QList<TColumna> Columnas();
  static QStringList Ids();
  const QStringList& Leer(const QString& codigo);

private:
  QHash<QString, QStringList> m_clientes;
};
