// Dates in words: names of weekdays and months.
#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace Qt::StringLiterals;
using namespace fechas;

const std::array<QString, 13> nombres_meses_ingles = {
    QString(), u"January"_s, u"February"_s,  u"March"_s,   u"April"_s,    u"May"_s,     u"June"_s,
    u"July"_s, u"August"_s,  u"September"_s, u"October"_s, u"November"_s, u"December"_s};

namespace
{
int DiaSemanaDesdeDomingo(const QString& fecha)  // -1 for an invalid date
{
  const int dia = texto_fecha_a_dia_semana_numero(fecha);
  return dia == 0 ? -1 : dia % 7;
}

QString NombreDia(const std::array<QString, 7>& nombres, const QString& fecha)
{
  const int dia = DiaSemanaDesdeDomingo(fecha);
  return dia < 0 ? QString() : nombres[dia];
}

QString ConDia(const QString& nombre, const QString& fecha)
{
  return nombre.isEmpty() ? QString() : nombre + u' ' + TCamposFecha(fecha).dia.toString();
}

// "3/2024": the month's number and the text of its year
int MesYAnno(const QString& texto, QString& anno)
{
  const qsizetype barra = texto.indexOf(u'/');
  const int mes = barra < 0 ? 0 : Numero(QStringView(texto).left(barra));
  anno = texto.mid(barra + 1);
  return mes >= 1 && mes <= 12 ? mes : 0;
}

QString EnPalabras(const QString& fecha, const std::array<QString, 13>& meses, const QString& union_, bool minuscula)
{
  const TCamposFecha campos(fecha);
  const int mes = campos.numero_mes();
  if (mes == 0) return {};
  const QStringView dia = campos.dia.startsWith(u'0') ? campos.dia.mid(1) : campos.dia;
  return dia.toString() + union_ + (minuscula ? minusculas(meses[mes]) : meses[mes]) + union_ + campos.anno.toString();
}

int Buscar(const std::array<QString, 13>& meses, const QString& nombre)
{
  const QString buscado = mayusculas(nombre);
  if (buscado.isEmpty()) return 0;
  for (int mes = 1; mes <= 12; ++mes)
    if (mayusculas(meses[mes]) == buscado) return mes;
  return 0;
}
}

int texto_fecha_a_dia_semana_numero(const QString& fecha)
{
  int n;
  if (!LeerMinutos(fecha, n)) return 0;
  return ResiduoPositivo((n - ResiduoPositivo(n, 1440)) / 1440 + 1, 7) + 1;
}

QString texto_fecha_a_dia_semana_largo(const QString& fecha)
{
  return NombreDia(nombres_dias_semana, fecha);
}
QString texto_fecha_a_dia_semana_dia(const QString& fecha)
{
  return ConDia(NombreDia(nombres_dias_semana_cortos, fecha), fecha);
}
QString texto_fecha_a_dia_semana_largo_dia(const QString& fecha)
{
  return ConDia(NombreDia(nombres_dias_semana, fecha), fecha);
}

QString texto_fecha_a_dd_mes_corto(const QString& fecha)
{
  const TCamposFecha campos(fecha);
  return campos.dia.toString() + u' ' + nombres_meses_cortos[campos.numero_mes()];
}

QString texto_mm_aaaa_a_nombre_mes_aaaa(const QString& mes)
{
  QString anno;
  const int numero = MesYAnno(mes, anno);
  if (numero == 0) return {};
  return nombres_meses[numero] + (IdiomaEjecutable() == 0 ? St(10121) : u" "_s) + anno;
}

QString texto_mm_aaaa_a_nombre_mes_corto_aaaa(const QString& mes)
{
  QString anno;
  const int numero = MesYAnno(mes, anno);
  return numero == 0 ? QString() : nombres_meses_cortos[numero] + u' ' + anno;
}

QString texto_nombre_mes_corto_aaaa_a_dd_mm_aaaa(const QString& mes)
{
  const qsizetype blanco = mes.indexOf(u' ');
  const int numero = nombre_mes_corto_a_numero(mes.left(blanco));
  return numero == 0 ? QString() : u"1/"_s + QString::number(numero) + u'/' + mes.mid(blanco + 1);
}

QString texto_fecha_a_letras(const QString& fecha)
{
  return EnPalabras(fecha, nombres_meses, St(10121), IdiomaEjecutable() == 0);
}

QString texto_fecha_a_letras_ingles(const QString& fecha)
{
  return EnPalabras(fecha, nombres_meses_ingles, u" "_s, false);
}

int nombre_mes_a_numero(const QString& nombre)
{
  return Buscar(nombres_meses, nombre);
}
int nombre_mes_corto_a_numero(const QString& nombre)
{
  return Buscar(nombres_meses_cortos, nombre);
}

QString FechaALargo(const QString& fecha)
{
  const TCamposFecha campos(fecha);
  const QDate dia(AnnoCompleto(Numero(campos.anno)), campos.numero_mes(), Numero(campos.dia));
  if (!dia.isValid()) return {};
  QString texto = TextoDePagina(QLocale::system().toString(dia, QLocale::LongFormat));
  if (!texto.isEmpty()) texto[0] = texto[0].toUpper();
  return texto;
}

QString FechaALargoFormatoImpreso(int formato, const QString& fecha)
{
  switch (formato) {
    case 0:
      return FechaALargo(fecha);
    case 1:
      return texto_fecha_a_letras_ingles(fecha);
    case 2:
      return texto_fecha_a_letras(fecha);
    case 3:
      return texto_fecha_a_ddmmaaaa_con_ceros(fecha);
    case 4:
      return texto_fecha_a_mm_dd_aaaa_con_ceros(fecha);
    case 5:
      return texto_fecha_a_aaaa_mm_dd_con_ceros(fecha);
    default:
      return {};
  }
}

QString TextoRelacionFechas(const QString& referencia, const QString& fecha)
{
  const int dias = (texto_fecha_hora_a_n(referencia) - texto_fecha_hora_a_n(fecha)) / 1440;
  if (dias == 0) return St(33);
  if (dias == 1) return St(34);
  if (dias == -1) return St(35);
  if (std::abs(dias) > 14) return St(691) + fecha;
  const QString dia =
      std::abs(dias) <= 6 ? texto_fecha_a_dia_semana_largo(fecha) : texto_fecha_a_dia_semana_largo_dia(fecha);
  return (dias > 0 ? St(53) : St(692)) + minusculas(dia);
}
