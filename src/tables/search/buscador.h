#pragma once
// Free search in the records of a table.
#include "tables/tipos.h"

// Accepts the records that hold every word of a text in the parts given (names separated by "/", none: all), whatever
// its case and accents. A phrase in quotes is one word; telephone numbers are found however they are written, dates and
// amounts as the lists show them.
class TBuscador
{
public:
  TBuscador(trelacion r, const QString& partes, const QString& busqueda, bool& ok);
  bool Acepta(const tvalor& v);
  int UltimaParte() const;  // the highest that it looks at, for a pass that reads only the beginning of the records

private:
  // Looks for a word in the bytes of a record, whose case and accents it leaves out as it goes.
  class TPalabra
  {
  public:
    explicit TPalabra(const QByteArray& clave);
    bool Esta(QByteArrayView texto) const;
    const bool sin_numero;  // stands in the text as it was typed, however numbers are written

  private:
    bool Hallada(const QByteArray& clave, QByteArrayView texto) const;

    QByteArray m_clave, m_otra;          // an amount: with the other decimal separator
    std::array<qsizetype, 256> m_salto;  // how far the word moves on when its end stands at a letter
  };

  QByteArrayView Reunir(const tvalor& v);

  QList<int> m_partes;
  std::vector<TPalabra> m_palabras;
  std::vector<std::vector<TPalabra>> m_formas;  // dates and amounts, each in the forms in which it may be stored
  QStringList m_normales;                       // with plain telephone numbers; none when the text holds no number
  QByteArray m_texto;
};
