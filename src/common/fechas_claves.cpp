// Validators: what a user types becomes the stored text, and a key that sorts.
#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace fechas;

namespace
{
// A text read from left to right.
struct TLector {
  QStringView resto;
  void SaltarBlancos()
  {
    while (resto.startsWith(u' ')) resto = resto.mid(1);
  }
  template <class F>
  QStringView Hasta(F es_fin)
  {
    qsizetype i = 0;
    while (i < resto.size() && !es_fin(resto[i])) ++i;
    const QStringView campo = resto.left(i);
    resto = resto.mid(i);
    return campo;
  }
  bool acabado() const { return resto.isEmpty(); }
};

bool NoEsCifra(QChar c)
{
  return c < u'0' || c > u'9';
}
bool EsSeparadorHora(QChar c)
{
  return c == u':' || c == u'.';
}

// Right-aligned in its width with blanks, at the end of a key.
void Alinear(QString& clave, int n, int ancho)
{
  QChar cifras[8];
  for (int i = ancho - 1; i >= 0; --i, n /= 10) cifras[i] = n > 0 ? QChar(u'0' + n % 10) : QChar(u' ');
  clave.append(cifras, ancho);
}

bool LeerFecha(const QString& texto, int& dia, int& mes, int& anno)
{
  TLector lector{texto};
  lector.SaltarBlancos();
  QStringView campo_dia = lector.Hasta(EsSeparadorFecha);
  if (lector.acabado()) return false;
  lector.resto = lector.resto.mid(1);
  lector.SaltarBlancos();
  QStringView campo_mes = lector.Hasta(EsSeparadorFecha);
  QStringView campo_anno;
  if (lector.acabado() && campo_mes.size() == 4) {  // m/yyyy
    campo_anno = campo_mes;
    campo_mes = campo_dia;
    campo_dia = u"1";
  } else if (!lector.acabado()) {
    lector.resto = lector.resto.mid(1);
    lector.SaltarBlancos();
    campo_anno = lector.Hasta(NoEsCifra);
    if (lector.resto.size() > 1) return false;
  }
  dia = Numero(campo_dia);
  mes = Numero(campo_mes);
  anno = campo_anno.isEmpty() ? QDate::currentDate().year() : AnnoCompleto(Numero(campo_anno));
  return anno >= 1000 && anno <= 9999 && dia >= 1 && dia <= DiasDeMes(mes, anno);
}

bool LeerHora(QStringView texto, int& hora, int& minuto)
{
  TLector lector{texto};
  lector.SaltarBlancos();
  if (lector.acabado()) return false;
  hora = Numero(lector.Hasta(NoEsCifra));
  minuto = 0;
  if (!lector.acabado()) {
    if (!EsSeparadorHora(lector.resto[0])) return false;
    lector.resto = lector.resto.mid(1);
    lector.SaltarBlancos();
    minuto = Numero(lector.Hasta(NoEsCifra));
    if (!lector.acabado() && !EsSeparadorHora(lector.resto[0])) return false;
  }
  return hora <= 23 && minuto <= 59;
}

QString TextoHora(int hora, int minuto)
{
  return DosCifras(hora) + u':' + DosCifras(minuto);
}

// The two-letter names from Sunday on: the one with which the word begins, else one that it contains.
int DiaSemana(const QString& palabra)
{
  const QString buscada = mayusculas(palabra);
  std::array<QString, 7> nombres;
  for (size_t i = 0; i < nombres.size(); ++i) nombres[i] = mayusculas(nombres_dias_semana_cortos[i]);
  for (int i = 0; i < 7; ++i)
    if (!nombres[i].isEmpty() && buscada.startsWith(nombres[i])) return i;
  for (int i = 0; i < 7; ++i)
    if (!nombres[i].isEmpty() && buscada.contains(nombres[i])) return i;
  return -1;
}
}

QString texto_fecha_a_aammdd(QString& texto)
{
  int dia, mes, anno;
  if (!LeerFecha(texto, dia, mes, anno)) return {};
  texto = TextoFecha(dia, mes, anno);
  QString clave;
  clave.reserve(13);
  Alinear(clave, anno, 4);
  Alinear(clave, mes, 2);
  Alinear(clave, dia, 2);
  return clave;
}

QString texto_fecha_a_aaaammdd(const QString& texto)
{
  QString copia = texto;
  return texto_fecha_a_aammdd(copia);
}

QString texto_fecha_hora_a_aammddhhmm(QString& texto)
{
  TLector lector{texto};
  lector.SaltarBlancos();
  QString fecha = lector.Hasta([](QChar c) { return c == u' '; }).toString();
  lector.SaltarBlancos();
  QString clave = texto_fecha_a_aammdd(fecha);
  if (clave.isEmpty()) return {};
  if (!lector.acabado()) {
    int hora, minuto;
    if (!LeerHora(lector.resto, hora, minuto)) return {};
    const QString texto_hora = TextoHora(hora, minuto);
    fecha += u' ' + texto_hora;
    clave += texto_hora;
  }
  texto = fecha;
  return clave;
}

QString texto_hora_a_hhmm(QString& texto)
{
  int hora, minuto;
  if (!LeerHora(texto, hora, minuto)) return {};
  texto = TextoHora(hora, minuto);
  return texto;
}

QString texto_dia_semana_hora_a_dhhmm(QString& texto)
{
  TLector lector{texto};
  const QString palabra = lector.Hasta([](QChar c) { return c == u' '; }).toString();
  lector.SaltarBlancos();
  const int dia = DiaSemana(palabra);
  if (dia < 0) return {};
  const QString clave = QString::number((dia + 6) % 7);
  if (lector.acabado()) {
    texto = nombres_dias_semana_cortos[dia];
    return clave;
  }
  int hora, minuto;
  if (!LeerHora(lector.resto, hora, minuto)) return {};
  texto = nombres_dias_semana_cortos[dia] + u' ' + TextoHora(hora, minuto);
  return clave + TextoHora(hora, minuto);
}

QString texto_dia_mes_a_mmdd(QString& texto)
{
  TLector lector{texto};
  const int dia = Numero(lector.Hasta(EsSeparadorFecha));
  if (lector.acabado()) return {};
  lector.resto = lector.resto.mid(1);
  lector.SaltarBlancos();
  const int mes = Numero(lector.Hasta(EsSeparadorFecha));
  if (!lector.acabado() || mes < 1 || mes > 12 || dia < 1 || dia > dias_mes[mes]) return {};
  texto = QString::number(dia) + u'/' + QString::number(mes);
  QString clave;
  Alinear(clave, mes, 2);
  Alinear(clave, dia, 2);
  return clave;
}

QString texto_aaaammdd_a_dd_mm_aaaa(const QString& clave)
{
  return clave.mid(6, 2).trimmed() + u'/' + clave.mid(4, 2).trimmed() + u'/' + clave.left(4);
}
