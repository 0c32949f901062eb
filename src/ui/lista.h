#pragma once
#include <QtWidgets>

// Lists of the program: rows of texts with an id and a state behind them, columns with ids. Rows count from 0 in the
// order shown, so sorting changes their numbers and not their ids. Columns are named by id everywhere.
//
//   lista->PonerColumnas({{"Código", "ID", 60, TColumna::NUMERO}, {"Nombre", "Name", 160}, {"Fecha", "Date", 70,
//   TColumna::FECHA}}); lista->Empezar(); while (...) lista->Anadir(codigo, {codigo, nombre, fecha});
//   lista->Terminar();

struct TColumna {
  enum TTipo { TEXTO, NUMERO, ENTERO, FECHA };  // amounts begin with the greatest, whole numbers with the least

  TColumna() = default;
  // The id is most often the part of the record. Widths are pixels of an ordinary screen; columns keep their
  // proportions.
  TColumna(const QString& id_, const QString& titulo_, int ancho_ = 100, TTipo tipo_ = TEXTO)
      : id(id_), titulo(titulo_), ancho(ancho_), tipo(tipo_)
  {
  }
  // The column that decides between equal values.
  TColumna& Desempata(const QString& columna)
  {
    desempate = columna;
    return *this;
  }
  // Codes, like figures, dates and short words, are read whole: names give way to them.
  TColumna& Entera()
  {
    entera = true;
    return *this;
  }
  TColumna& Oculta()
  {
    oculta = true;
    return *this;
  }

  QString id, titulo;
  int ancho = 100;
  TTipo tipo = TEXTO;
  QString desempate;
  bool entera = false, oculta = false;
};

// Where a column stands, by its id; -1: there is none.
int LugarColumna(const QList<TColumna>& columnas, const QString& id);

// What rows are sorted by: the values of a column, or a number for each row; -1 turns it round.
struct TCriterio {
  TCriterio(const QString& columna_, int sentido_ = 1) : columna(columna_), sentido(sentido_) {}
  TCriterio(const char* columna_, int sentido_ = 1) : columna(columna_), sentido(sentido_) {}
  template <std::invocable<int> F>
  TCriterio(F valor_, int sentido_ = 1) : valor(std::move(valor_)), sentido(sentido_)
  {
  }

  QString columna;
  std::function<double(int fila)> valor;
  int sentido;
};

struct TFilaAspecto {
  QColor fondo, texto;
  bool negrita = false;
  QString icono;
};

class TModeloLista;

class TLista : public QTreeView
{
  Q_OBJECT
public:
  enum TSeleccion { NINGUNA, UNA, VARIAS };

  explicit TLista(const QString& nombre = QStringLiteral("ListView"), QWidget* padre = nullptr);

  void PonerColumnas(const QList<TColumna>& columnas);  // also empties the list
  const QList<TColumna>& Columnas() const;
  int Columna(const QString& id) const;  // -1 when there is none
  void Ocultar(const QString& columna, bool si = true);
  void PonerTitulo(const QString& columna, const QString& titulo);
  void PonerSeleccion(TSeleccion modo);
  void PonerMarcas(bool si);  // a check box in front of each row

  // Filling: nothing is painted or sorted between the two. The sort of before is applied again at the end.
  void Empezar(bool vaciar = true);
  void Terminar();
  void Vaciar();
  int Anadir(const QString& id, const QStringList& textos, int estado = 0);  // as the last row; its number
  int Insertar(int fila, const QString& id, const QStringList& textos, int estado = 0);
  void Cambiar(int fila, const QStringList& textos);
  void PonerTexto(int fila, const QString& columna, const QString& texto);
  void PonerEstado(int fila, int estado);
  void Borrar(int fila);
  void Borrar(const QStringList& ids);
  void BorrarSeleccionadas();

  int Filas() const;
  QString Id(int fila) const;
  int Estado(int fila) const;
  QString Texto(int fila, const QString& columna) const;
  QString Texto(int fila, int columna) const;
  int Fila(const QString& id) const;  // -1 when there is none
  QList<QStringList> Textos() const;  // of all rows, in the order shown

  // Selection
  int Seleccionada() const;          // the first selected row, -1 without any
  QString IdSeleccionada() const;    // empty without any
  QList<int> Seleccionadas() const;  // in the order shown
  QStringList IdsSeleccionadas() const;
  int NumeroSeleccionadas() const;
  void Seleccionar(int fila, bool anadir = false);  // and scrolls there; -1 clears
  bool SeleccionarId(const QString& id);
  void SeleccionarTodas();
  bool Marcada(int fila) const;
  void Marcar(int fila, bool si = true);
  int NumeroMarcadas() const;

  // Sorting. Dates and numbers begin with the greatest when a column is chosen by its header.
  void Ordenar(const QString& columna, int sentido = 0);  // +1, -1; 0: as a click on the header does
  QString ColumnaOrden() const;                           // empty: in the order of filling
  int SentidoOrden() const;
  // A column that does not go by its own values alone: by these instead, the next one where the first are equal.
  void PonerCriterios(const QString& columna, const QList<TCriterio>& criterios);
  void PonerOrdenable(bool si);
  bool conserva_sentido = false;  // a click on another column's header leaves the direction as it is

  // Colours and letters of a row, asked for the rows in sight only. Without it every second row is tinted.
  std::function<TFilaAspecto(int fila)> aspecto;

  QSize sizeHint() const override;
  void selectAll() override;

Q_SIGNALS:
  void SeleccionCambiada();  // once for each change, however many rows
  void Abierta();            // double click or Enter on a row
  void MarcaCambiada(int fila);
  void Ordenada();

protected:
  void keyboardSearch(const QString& texto) override;
  void keyPressEvent(QKeyEvent* evento) override;
  void resizeEvent(QResizeEvent* evento) override;
  void selectionChanged(const QItemSelection& si, const QItemSelection& no) override;
  void drawRow(QPainter* pintor, const QStyleOptionViewItem& opcion, const QModelIndex& indice) const override;

private:
  void ClicCabecera(int columna);
  void SeleccionarSi(const std::function<bool(int fila)>& elegida);
  void MedirTitulos();
  bool MedirTextos(int desde, int hasta);
  void AjustarAnchos();

  TModeloLista* m_modelo;
  QString m_buscado;
  QElapsedTimer m_ultima_letra;
  struct TAncho {
    double propio = 0, minimo = 0;  // the share of the column, and what it needs
    int letras = 0;                 // of the longest text measured
  };
  QList<TAncho> m_anchos;
  mutable std::array<std::pair<QString, int>, 2> m_halladas;  // columns sought last
  bool m_ajustando = false, m_ordenable = true, m_callada = false;
};

namespace ui
{
TLista* Lista(const QString& nombre, const QList<TColumna>& columnas = {});
}
