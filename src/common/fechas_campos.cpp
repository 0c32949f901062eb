#include "common/fechas_campos.h"

#include <charconv>

#include "common/Txt.h"

namespace fechas
{
int Numero(QStringView campo)
{
  if (campo.size() > 9) return textoae(campo.toString());
  int n = 0;
  for (const QChar c : campo) {
    if (c < u'0' || c > u'9') return textoae(campo.toString());
    n = n * 10 + (c.unicode() - u'0');
  }
  return n;
}

int AnnoCompleto(int anno)
{
  return anno >= 100 || anno < 0 ? anno : anno + (anno < 80 ? 2000 : 1900);
}

int DiasDeMes(int mes, int anno)
{
  if (mes < 1 || mes > 12) return 0;
  return mes == 2 && !EsBisiesto(anno) ? 28 : dias_mes[mes];
}

QString TextoFecha(int dia, int mes, int anno)
{
  constexpr int largo_entero = 11;
  char texto[3 * largo_entero + 2];
  char* fin = std::to_chars(texto, texto + largo_entero, dia).ptr;
  *fin++ = '/';
  fin = std::to_chars(fin, fin + largo_entero, mes).ptr;
  *fin++ = '/';
  fin = std::to_chars(fin, fin + largo_entero, anno).ptr;
  return QString::fromLatin1(texto, fin - texto);
}

QString DosCifras(int n)
{
  return n >= 0 && n < 10 ? u'0' + QString::number(n) : QString::number(n);
}

QString TextoHora(int hora, int minuto)
{
  const QChar texto[] = {QChar(u'0' + hora / 10), QChar(u'0' + hora % 10), u':', QChar(u'0' + minuto / 10),
                         QChar(u'0' + minuto % 10)};
  return QString(texto, 5);
}

QStringView SinBlancosDelante(QStringView texto)
{
  while (texto.startsWith(u' ')) texto = texto.mid(1);
  return texto;
}

bool SepararDiaMes(QStringView texto, QStringView& dia, QStringView& mes, QStringView& resto)
{
  resto = SinBlancosDelante(texto);
  dia = TomarHasta(resto, EsSeparadorFecha);
  if (resto.isEmpty()) return false;
  resto = SinBlancosDelante(resto.mid(1));
  mes = TomarHasta(resto, EsSeparadorFecha);
  if (!resto.isEmpty()) {
    resto = SinBlancosDelante(resto.mid(1));
  } else if (mes.size() == 4) {
    resto = mes;
    mes = dia;
    dia = u"1";
  }
  return true;
}

TCamposFecha::TCamposFecha(QStringView texto)
{
  const qsizetype primera = texto.indexOf(u'/');
  if (primera < 0) {
    dia = texto;
    return;
  }
  dia = texto.left(primera);
  texto = texto.mid(primera + 1);
  const qsizetype segunda = texto.indexOf(u'/');
  if (segunda < 0) {
    mes = texto;
    return;
  }
  mes = texto.left(segunda);
  texto = texto.mid(segunda + 1);
  const qsizetype blanco = texto.indexOf(u' ');
  anno = blanco < 0 ? texto : texto.left(blanco);
  if (blanco >= 0) resto = texto.mid(blanco + 1);
}

int TCamposFecha::numero_mes() const
{
  const int n = mes.isEmpty() ? 0 : Numero(mes);
  return n >= 1 && n <= 12 ? n : 0;
}

bool LeerMinutos(const QString& texto, int& n)
{
  n = 0;
  const TCamposFecha campos(texto);
  const int mes = campos.numero_mes();
  if (!campos.valida() || mes == 0) return false;

  const qsizetype dos_puntos = campos.resto.indexOf(u':');
  const int hora = Numero(dos_puntos < 0 ? campos.resto : campos.resto.left(dos_puntos));
  const int minuto = dos_puntos < 0 ? 0 : Numero(campos.resto.mid(dos_puntos + 1));

  const qint64 annos = AnnoCompleto(Numero(campos.anno)) - 1980;
  qint64 dias = annos * 365 + dias_antes_mes[mes] + Numero(campos.dia) - 1;
  dias += (annos >= 0 ? annos : annos - 3) / 4 + 1;  // 29 February of this and the earlier leap years
  if (annos % 4 == 0 && mes <= 2) --dias;
  const qint64 minutos = (dias * 24 + hora) * 60 + minuto;
  if (minutos != qint32(minutos)) return false;
  n = int(minutos);
  return true;
}
}
