#pragma once
// How the date routines read and write the fields of a date text. Only for them.
#include <QString>
#include <QStringView>
#include <algorithm>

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
QString TextoHora(int hora, int minuto);  // hh:mm
QString DosCifras(int n);                 // with a leading zero

// The fields of a stored date, as written. The year ends at a blank; what follows is the rest.
struct TCamposFecha {
  QStringView dia, mes, anno, resto;
  explicit TCamposFecha(QStringView texto);
  bool valida() const { return !dia.isEmpty() && !mes.isEmpty(); }
  int numero_mes() const;  // 0 when outside 1-12
};

// The start of a date as a user types it: fields between "/", "-" or ".", with blanks. `resto` begins at the year and
// may be empty. "m/yyyy" is the first of its month. False when there is only one field.
bool SepararDiaMes(QStringView texto, QStringView& dia, QStringView& mes, QStringView& resto);
QStringView SinBlancosDelante(QStringView texto);
// Takes the characters before the first that `es_fin` accepts off the front of a text.
template <class F>
QStringView TomarHasta(QStringView& texto, F es_fin)
{
  const qsizetype n = std::find_if(texto.begin(), texto.end(), es_fin) - texto.begin();
  const QStringView campo = texto.left(n);
  texto = texto.mid(n);
  return campo;
}

// Minute number of a stored date-time; false when it cannot be read.
bool LeerMinutos(const QString& texto, int& n);
}
