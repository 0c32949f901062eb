#pragma once
#include "ui/lista.h"

// The rows of a list as reports read them. A column is read when the first report asks for it, and only once.
class TFilasAnalisis
{
public:
  TFilasAnalisis() = default;
  TFilasAnalisis(const QList<TColumna>& columnas, const QList<QStringList>& filas, const QList<int>& elegidas);

  struct TNumeros {
    std::vector<double> valores;
    std::vector<bool> vacios;
  };
  struct TGrupos {
    QStringList nombres;       // as first met; those that differ in case only, and equal numbers, are one group
    std::vector<int> de_fila;  // -1: empty
  };
  const TNumeros& Numeros(const QString& columna) const;
  const TGrupos& Grupos(const QString& columna) const;
  const std::vector<QDate>& Fechas(const QString& columna) const;  // invalid: none that can be read

  const QList<TColumna>& Columnas() const { return m_columnas; }
  QString Titulo(const QString& columna) const;
  int Numero() const { return int(m_filas.size()); }
  const QList<int>& Elegidas() const { return m_elegidas; }
  // Without the rows that read so there.
  const TFilasAnalisis& Sin(const QString& columna, const QString& texto) const;
  // Calls f(row) for all rows or for the selected ones.
  template <class F>
  void Recorrer(bool solo_elegidas, F f) const
  {
    if (solo_elegidas)
      for (const int fila : m_elegidas) f(size_t(fila));
    else
      for (size_t fila = 0; fila < size_t(m_filas.size()); ++fila) f(fila);
  }

private:
  int Lugar(const QString& columna) const;

  QList<TColumna> m_columnas;
  QList<QStringList> m_filas;
  QList<int> m_elegidas;
  mutable std::map<QString, TNumeros> m_numeros;
  mutable std::map<QString, TGrupos> m_grupos;
  mutable std::map<QString, std::vector<QDate>> m_fechas;
  mutable std::map<std::pair<QString, QString>, std::shared_ptr<TFilasAnalisis>> m_sin;
};
