#pragma once
// How the date routines read and write the fields of a date text. Only for them.
#include <QString>
#include <QStringView>

namespace fechas
{
inline bool EsSeparadorFecha(QChar c)
{
  return c == u'/' || c == u'-' || c == u'.';
}
inline bool EsBisiesto(int anno)
{
  return anno % 4 == 0;
}
inline int ResiduoPositivo(int n, int m)
{
  return (n % m + m) % m;
}

int Numero(QStringView campo);     // 0 for what is no number
int AnnoCompleto(int anno);        // 24 is 2024, 85 is 1985
int DiasDeMes(int mes, int anno);  // 0 for a month outside 1-12
QString TextoFecha(int dia, int mes, int anno);
QString DosCifras(int n);  // with a leading zero

// The fields of a stored date, as written. The year ends at a blank; what follows is the rest.
struct TCampos {
  QStringView dia, mes, anno, resto;
  explicit TCampos(QStringView texto);
  bool valida() const { return !dia.isEmpty() && !mes.isEmpty(); }
  int numero_mes() const;  // 0 when outside 1-12
};

// Minute number of a stored date-time; false when it cannot be read.
bool LeerMinutos(const QString& texto, int& n);
}
