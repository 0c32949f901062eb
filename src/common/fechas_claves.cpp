// Validators: what a user types becomes the stored text, and a key that sorts.
#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace fechas;

namespace
{
bool NoEsCifra(QChar c)
{
  return c < u'0' || c > u'9';
}
bool EsBlanco(QChar c)
{
  return c == u' ';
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
  QStringView campo_dia, campo_mes, resto;
  if (!SepararDiaMes(texto, campo_dia, campo_mes, resto)) return false;
  const QStringView campo_anno = TomarHasta(resto, NoEsCifra);
  if (resto.size() > 1) return false;
  dia = Numero(campo_dia);
  mes = Numero(campo_mes);
  anno = campo_anno.isEmpty() ? QDate::currentDate().year() : AnnoCompleto(Numero(campo_anno));
  return anno >= 1000 && anno <= 9999 && dia >= 1 && dia <= DiasDeMes(mes, anno);
}

bool LeerHora(QStringView texto, int& hora, int& minuto)
{
  texto = SinBlancosDelante(texto);
  if (texto.isEmpty()) return false;
  hora = Numero(TomarHasta(texto, NoEsCifra));
  minuto = 0;
  if (!texto.isEmpty()) {
    if (!EsSeparadorHora(texto[0])) return false;
    texto = SinBlancosDelante(texto.mid(1));
    minuto = Numero(TomarHasta(texto, NoEsCifra));
    if (!texto.isEmpty() && !EsSeparadorHora(texto[0])) return false;
  }
  return hora <= 23 && minuto <= 59;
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
  QStringView resto = SinBlancosDelante(texto);
  QString fecha = TomarHasta(resto, EsBlanco).toString();
  resto = SinBlancosDelante(resto);
  QString clave = texto_fecha_a_aammdd(fecha);
  if (clave.isEmpty()) return {};
  if (!resto.isEmpty()) {
    int hora, minuto;
    if (!LeerHora(resto, hora, minuto)) return {};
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
  QStringView resto = texto;
  const QString palabra = TomarHasta(resto, EsBlanco).toString();
  resto = SinBlancosDelante(resto);
  const int dia = DiaSemana(palabra);
  if (dia < 0) return {};
  const QString clave = QString::number((dia + 6) % 7);
  if (resto.isEmpty()) {
    texto = nombres_dias_semana_cortos[dia];
    return clave;
  }
  int hora, minuto;
  if (!LeerHora(resto, hora, minuto)) return {};
  texto = nombres_dias_semana_cortos[dia] + u' ' + TextoHora(hora, minuto);
  return clave + TextoHora(hora, minuto);
}

QString texto_dia_mes_a_mmdd(QString& texto)
{
  QStringView resto = texto;
  const int dia = Numero(TomarHasta(resto, EsSeparadorFecha));
  if (resto.isEmpty()) return {};
  resto = SinBlancosDelante(resto.mid(1));
  const int mes = Numero(TomarHasta(resto, EsSeparadorFecha));
  if (!resto.isEmpty() || mes < 1 || mes > 12 || dia < 1 || dia > dias_mes[mes]) return {};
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
