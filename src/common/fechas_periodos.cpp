// Minute numbers, and the limits and series of periods.
#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace Qt::StringLiterals;
using namespace fechas;

const std::array<int, 13> dias_mes = {0, 31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
const std::array<int, 13> dias_antes_mes = {0, 0, 31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334};

namespace
{
constexpr int DIA = 1440, SEMANA = 7 * DIA;

struct TFecha {
  int dia, mes, anno;
};

TFecha FechaDeMinutos(int n)
{
  const int dias = (n - ResiduoPositivo(n, DIA)) / DIA;
  const int en_ciclo = ResiduoPositivo(dias, 1461);  // four years, the first a leap year
  int anno = 1980 + (dias - en_ciclo) / 1461 * 4;
  int resto = en_ciclo;
  if (resto >= 366) {
    anno += 1 + (resto - 366) / 365;
    resto = (resto - 366) % 365;
  }
  int mes = 1;
  while (resto >= DiasDeMes(mes, anno)) resto -= DiasDeMes(mes++, anno);
  return {resto + 1, mes, anno};
}

void AvanzarMeses(int& n, int meses)
{
  TFecha f = FechaDeMinutos(n);
  const int hora = ResiduoPositivo(n, DIA);
  f.mes += meses;
  if (f.mes > 12) {
    f.mes -= 12;
    ++f.anno;
  }
  f.dia = std::min(f.dia, DiasDeMes(f.mes, f.anno));
  n = texto_fecha_hora_a_n(TextoFecha(f.dia, f.mes, f.anno)) + hora;
}

// The first member of the series after now; at least one step.
void AvanzarHastaAhora(int& n, int paso)
{
  const int ahora = tiempo_sistema_n_minutos();
  n += paso;
  if (n <= ahora) n += ((ahora - n) / paso + 1) * paso;
}

// The first day of the group of months (of 3 or 6) that holds the date, its year in two digits
QString LimiteGrupo(const QString& fecha, int meses, bool ultimo)
{
  const QString corta = texto_fecha_a_ddmmaa_con_guiones(fecha);
  const int mes = Numero(QStringView(corta).mid(3, 2));
  if (corta.isEmpty() || mes < 1 || mes > 12) return {};
  const int primero = mes - (mes - 1) % meses;
  const int elegido = ultimo ? primero + meses - 1 : primero;
  return QString::number(ultimo ? dias_mes[elegido] : 1) + u'/' + QString::number(elegido) + u'/' + corta.mid(6, 2);
}
}

int texto_fecha_hora_a_n(const QString& fecha)
{
  int n;
  return LeerMinutos(fecha, n) ? n : 0;
}

QString n_a_texto_fecha_hora(int n)
{
  const TFecha f = FechaDeMinutos(n);
  const QString fecha = TextoFecha(f.dia, f.mes, f.anno);
  const int minutos = ResiduoPositivo(n, DIA);
  return minutos == 0 ? fecha : fecha + u' ' + TextoHora(minutos / 60, minutos % 60);
}

void calcular_siguiente_periodo(int& n, int periodo)
{
  switch (periodo) {
    case 1:
      return AvanzarMeses(n, 12);
    case 2:
      return AvanzarMeses(n, 6);
    case 3:
      return AvanzarMeses(n, 3);
    case 4:
      return AvanzarMeses(n, 1);
    case 5:
      n += SEMANA;
      return;
    case 6:
      return AvanzarHastaAhora(n, DIA);
    case 7:
      return AvanzarHastaAhora(n, 60);
    case 8:
      return AvanzarHastaAhora(n, 5);
    case 9:
      n = tiempo_sistema_n_minutos() + 1;
      return;
  }
}

int DiasMes(int mes, int anno)
{
  return DiasDeMes(mes, anno);
}

QString texto_fecha_a_primer_dia_mes(const QString& fecha)
{
  return TCamposFecha(fecha).numero_mes() == 0 ? QString() : u"1/"_s + texto_fecha_a_mm_aaaa(fecha);
}

QString texto_fecha_a_ultimo_dia_mes(const QString& fecha)
{
  const TCamposFecha campos(fecha);
  const int dias = DiasDeMes(campos.numero_mes(), Numero(campos.anno));
  return dias == 0 ? QString() : QString::number(dias) + u'/' + texto_fecha_a_mm_aaaa(fecha);
}

QString texto_fecha_a_primer_dia_semestre(const QString& fecha)
{
  return LimiteGrupo(fecha, 6, false);
}
QString texto_fecha_a_primer_dia_trimestre(const QString& fecha)
{
  return LimiteGrupo(fecha, 3, false);
}
QString texto_fecha_a_ultimo_dia_trimestre(const QString& fecha)
{
  return LimiteGrupo(fecha, 3, true);
}
QString texto_fecha_a_primer_dia_anno(const QString& fecha)
{
  return LimiteGrupo(fecha, 12, false);
}
QString texto_fecha_a_ultimo_dia_anno(const QString& fecha)
{
  return LimiteGrupo(fecha, 12, true);
}

QString texto_fecha_a_primer_dia_semana(const QString& fecha)
{
  int n;
  return LeerMinutos(fecha, n) ? n_a_texto_fecha_hora(n - ResiduoPositivo(n + DIA, SEMANA)) : QString();
}

QString texto_fecha_a_ultimo_dia_semana(const QString& fecha)
{
  int n;
  return LeerMinutos(fecha, n) ? n_a_texto_fecha_hora(n - ResiduoPositivo(n + DIA, SEMANA) + 6 * DIA) : QString();
}
