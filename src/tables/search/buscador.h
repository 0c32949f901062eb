#pragma once
// Free search in the records of a table.
#include "tables/tipos.h"

// Accepts the records that hold every word of a text in the parts given (names separated by "/", none: all), whatever
// its case and accents. A phrase in quotes is one word; telephone numbers are found however they are written.
class TBuscador
{
public:
  TBuscador(trelacion r, const QString& partes, const QString& busqueda, bool& ok);
  bool Acepta(const tvalor& v);
  int UltimaParte() const;  // the highest that it looks at, for a pass that reads only the beginning of the records

private:
  QList<int> m_partes;
  QList<QByteArray> m_palabras;
  QStringList m_normales;  // with plain telephone numbers; none when the text holds no number
  QByteArray m_texto;      // of the record being looked at, as a comparison key
};
