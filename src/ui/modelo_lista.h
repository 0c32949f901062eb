#pragma once
#include "ui/lista.h"

// The rows behind a TLista, in the order shown.
class TModeloLista : public QAbstractTableModel
{
  Q_OBJECT
public:
  explicit TModeloLista(TLista* lista) : QAbstractTableModel(lista), m_lista(lista) {}

  int rowCount(const QModelIndex& padre = {}) const override { return padre.isValid() ? 0 : Filas(); }
  int columnCount(const QModelIndex& padre = {}) const override { return padre.isValid() ? 0 : int(columnas.size()); }
  QVariant data(const QModelIndex& indice, int papel) const override;
  QVariant headerData(int seccion, Qt::Orientation orientacion, int papel) const override;
  Qt::ItemFlags flags(const QModelIndex& indice) const override;
  bool setData(const QModelIndex& indice, const QVariant& valor, int papel) override;

  void PonerColumnas(const QList<TColumna>& nuevas);  // also empties it
  void PonerCriterios(int columna, const QList<TCriterio>& por);

  void Empezar(bool vaciar);
  void Terminar();  // when an exception ends the filling, the rows of before are back
  bool Rellenando() const { return m_rellenando; }
  int Insertar(int fila, const QString& id, const QStringList& textos, int estado);
  void Borrar(const QList<int>& en_orden);
  void Poner(int fila, const QStringList& textos);
  void Poner(int fila, int columna, const QString& texto);
  void PonerEstado(int fila, int estado);
  void Marcar(int fila, bool si);

  // Beyond the ends there are empty rows.
  int Filas() const { return int(m_orden.size()); }
  const QString& Id(int fila) const { return Datos(fila).id; }
  int Estado(int fila) const { return Datos(fila).estado; }
  bool Marcada(int fila) const { return Datos(fila).marcada; }
  const QString& Texto(int fila, int columna) const;
  bool ALaDerecha(int columna) const;
  QStringList Textos(int fila) const;
  int FilaDe(const QString& id) const;

  // Sorts by the chosen column; rows that compare equal keep their order. A row's place stays what it was.
  void Ordenar();
  size_t Lugar(int fila) const { return m_orden[size_t(fila)]; }
  size_t Lugares() const { return m_datos.size(); }

  // Reads the appearance of a row once for all its cells.
  const TFilaAspecto& Aspecto(int fila) const;
  void OlvidarAspecto() { m_fila_aspecto = -1; }

  QList<TColumna> columnas;
  int columna_orden = -1, sentido = 1;
  bool con_marcas = false;

private:
  struct TDatos {
    QString id;
    int estado = 0;
    bool marcada = false;
  };
  struct TNivel {
    const double* valores = nullptr;  // of each place
    std::vector<double> propios;      // where they are no column's
    int sentido = 1;
    int letras = -1;  // the column whose texts decide between equal values
  };
  // Rows in the order of a column: equal ones share a rank.
  struct TRangos {
    std::vector<quint32> de_lugar;
    std::vector<quint32> filas;  // that share each
  };

  const TDatos& Datos(int fila) const;
  qsizetype Posicion(size_t lugar, int columna) const { return qsizetype(lugar) * columnas.size() + columna; }
  const QString& Celda(size_t lugar, int columna) const { return m_celdas.at(Posicion(lugar, columna)); }
  void Cambiada(int fila);
  void Olvidar();
  void OlvidarOrden();
  const std::vector<double>& Claves(int columna) const;
  TNivel Nivel(const TCriterio& criterio) const;
  std::vector<TNivel> Niveles(int columna) const;
  const TRangos& Rangos(int columna) const;

  TLista* m_lista;
  bool m_rellenando = false;
  QHash<int, QList<TCriterio>> m_criterios;  // of columns that do not go by their own values alone
  // Rows stay in the place where they came; sorting and deleting only changes which places are shown, and in what
  // order. The cells of all rows follow each other in one list.
  std::vector<quint32> m_orden;
  std::vector<TDatos> m_datos;
  QStringList m_celdas;
  struct TFilas {
    std::vector<quint32> orden;
    std::vector<TDatos> datos;
    QStringList celdas;
  };
  std::optional<TFilas> m_antes;  // while others take their place
  int m_excepciones = 0;
  mutable QHash<int, std::vector<double>> m_claves;  // what the cells of a column are worth, place by place
  mutable QHash<int, TRangos> m_rangos;
  mutable QHash<QString, int> m_por_id;
  mutable int m_fila_aspecto = -1;
  mutable TFilaAspecto m_aspecto;
};
