#pragma once
#include "ui/lista.h"

// The rows behind a TLista, in the order shown.
class TModeloLista : public QAbstractTableModel
{
  Q_OBJECT
public:
  struct TFila {
    QString id;
    QStringList textos;
    int estado = 0;
    bool marcada = false;
  };

  explicit TModeloLista(TLista* lista) : QAbstractTableModel(lista), m_lista(lista) {}

  int rowCount(const QModelIndex& padre = {}) const override { return padre.isValid() ? 0 : int(filas.size()); }
  int columnCount(const QModelIndex& padre = {}) const override { return padre.isValid() ? 0 : int(columnas.size()); }
  QVariant data(const QModelIndex& indice, int papel) const override;
  QVariant headerData(int seccion, Qt::Orientation orientacion, int papel) const override;
  Qt::ItemFlags flags(const QModelIndex& indice) const override;
  bool setData(const QModelIndex& indice, const QVariant& valor, int papel) override;

  void Empezar(bool vaciar);
  void Terminar();
  int Insertar(int fila, TFila nueva);
  void Cambiada(int fila);
  void Borrar(const QList<int>& en_orden);
  int FilaDe(const QString& id) const;
  const TFila& Fila(int fila) const  // an empty one beyond the ends
  {
    static const TFila ninguna;
    return fila >= 0 && fila < filas.size() ? filas.at(fila) : ninguna;
  }
  QString Texto(int fila, int columna) const { return Fila(fila).textos.value(columna); }

  // Sorts by the chosen column; rows that compare equal keep their order. The answer tells where each row was.
  std::vector<int> Ordenar();
  int Comparar(int columna, int a, int b) const;

  // Reads the appearance of a row once for all its cells.
  const TFilaAspecto& Aspecto(int fila) const;
  void OlvidarAspecto() { m_fila_aspecto = -1; }

  QList<TFila> filas;
  QList<TColumna> columnas;
  QHash<int, std::function<int(int, int)>> comparaciones;
  int columna_orden = -1, sentido = 1;
  bool con_marcas = false;

private:
  // What the cells of a column are worth, row by row; made when it is first compared.
  using TClaves = std::vector<double>;
  const TClaves& Claves(int columna) const;
  void Olvidar();

  TLista* m_lista;
  bool m_rellenando = false;
  mutable QHash<int, TClaves> m_claves;
  mutable QHash<QString, int> m_por_id;
  mutable int m_fila_aspecto = -1;
  mutable TFilaAspecto m_aspecto;
};
