#pragma once
// Numbers as people type them into a box. Stored texts are read by textoan (numeros.h).
#include <QString>

// What the box takes. In whole numbers, and in totals of at most two decimals, the configured thousands separator
// before exactly three digits groups them: "1.250" copies are 1250, "1.250" kg are 1,25. Where commas group, "1,250" kg
// may mean two things and are refused.
// A count is read like a whole number and may be broken: "1.250" boxes are 1250, "0.5" is half a one.
enum class tnumero { REAL, ENTERO, TOTAL, CUENTA };

struct TNumeroEscrito {
  bool valido = false;  // false: no number of this kind, to be refused at its box
  double valor = 0;
  QString texto;  // what the box shows from then on; textoan reads it too
};

// Of two different separators the last is the decimal one; one that occurs several times groups thousands. Times
// ("1:30"), fractions ("2-3/4") and percentages are numbers as well, but "10%" is no total and no count. An empty text
// is none.
TNumeroEscrito leer_numero_escrito(const QString& escrito, tnumero tipo = tnumero::REAL);

// "Write 1250 or 1.25.": why such a number was refused. Empty: for another reason.
QString DosLecturas(const QString& escrito);
