// The layouts in which documents, file names and screens show a stored date.
#include <QStringBuilder>

#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace Qt::StringLiterals;
using namespace fechas;

bool fecha_interfaz_mes_primero = false;
bool fecha_interfaz_anno_primero = false;
QString separador_fecha_interfaz = u"/"_s;
bool orden_fecha_interfaz = false;

namespace
{
QString FechaConCeros(const QString& fecha, const char* orden)
{
  const TCamposFecha campos(fecha);
  if (campos.anno.isEmpty()) return {};
  QString texto;
  for (const char* c = orden; *c; ++c) {
    if (c != orden) texto += u'/';
    if (*c == 'a')
      texto += campos.anno;
    else
      texto += DosCifras(Numero(*c == 'd' ? campos.dia : campos.mes));
  }
  return texto;
}

// Two characters, filled with zeros.
QString EnDos(QStringView campo)
{
  QString texto = campo.left(2).toString().rightJustified(2, u'0');
  return texto.replace(u' ', u'0');
}

// Day, month and year in two digits each, and what follows the date after a blank. Separators as typed.
struct TFechaCorta {
  QString dia, mes, anno, resto;
  explicit TFechaCorta(const QString& fecha);
  bool valida() const { return !dia.isEmpty(); }
};

TFechaCorta::TFechaCorta(const QString& fecha)
{
  QStringView campo_dia, campo_mes, texto;
  if (!SepararDiaMes(fecha, campo_dia, campo_mes, texto)) return;
  const QStringView campo_anno = TomarHasta(texto, [](QChar c) { return c == u' '; });
  texto = SinBlancosDelante(texto);
  if (!texto.isEmpty()) resto = u' ' + texto.toString();
  dia = EnDos(campo_dia);
  mes = EnDos(campo_mes);
  anno = EnDos(campo_anno.right(2));
}

QString EnOrdenInterfaz(QStringView dia, QStringView mes, QStringView anno)
{
  const QString& s = separador_fecha_interfaz;
  if (fecha_interfaz_mes_primero) return mes % s % dia % s % anno;
  if (fecha_interfaz_anno_primero) return anno % s % mes % s % dia;
  return dia % s % mes % s % anno;
}

// "05/11/2026", as nearly every date is stored.
bool EsFechaEntera(QStringView fecha)
{
  if (fecha.size() != 10 || fecha[2] != u'/' || fecha[5] != u'/') return false;
  const auto cifra = [](QChar c) { return c >= u'0' && c <= u'9'; };
  return std::ranges::all_of(std::array{0, 1, 3, 4, 6, 7, 8, 9}, [&](int i) { return cifra(fecha[i]); });
}

// Three fields as written, the third only digits, and all that follows.
bool TresCampos(const QString& fecha, std::array<QString, 3>& campos, QString& resto)
{
  qsizetype i = 0;
  for (int c = 0; c < 3; ++c) {
    while (i < fecha.size() && fecha[i] == u' ') ++i;
    const qsizetype inicio = i;
    while (i < fecha.size() && (c < 2 ? !EsSeparadorFecha(fecha[i]) : fecha[i] >= u'0' && fecha[i] <= u'9')) ++i;
    campos[c] = fecha.mid(inicio, i - inicio);
    if (c == 0 && i == fecha.size()) return false;
    if (c < 2 && i < fecha.size()) ++i;
  }
  resto = fecha.mid(i);
  return true;
}
}

QString texto_fecha_a_aaaa_mm_dd_con_ceros(const QString& fecha)
{
  return FechaConCeros(fecha, "amd");
}
QString texto_fecha_a_mm_dd_aaaa_con_ceros(const QString& fecha)
{
  return FechaConCeros(fecha, "mda");
}
QString texto_fecha_a_ddmmaaaa_con_ceros(const QString& fecha)
{
  return FechaConCeros(fecha, "dma");
}

QString texto_fecha_a_ddmmaa_con_guiones(const QString& fecha)
{
  const TFechaCorta f(fecha);
  return f.valida() ? f.dia + u'-' + f.mes + u'-' + f.anno + f.resto : QString();
}

QString texto_fecha_a_aammdd_con_guiones_sin_dos_puntos(const QString& fecha)
{
  TFechaCorta f(fecha);
  return f.valida() ? f.anno + u'-' + f.mes + u'-' + f.dia + f.resto.replace(u':', u'.') : QString();
}

QString texto_fecha_a_ddmmaa_interfaz(const QString& fecha)
{
  const QStringView entera = fecha;
  if (EsFechaEntera(entera)) return EnOrdenInterfaz(entera.left(2), entera.mid(3, 2), entera.right(2));
  const TFechaCorta f(fecha);
  return f.valida() ? EnOrdenInterfaz(f.dia, f.mes, f.anno) + f.resto : QString();
}

QString texto_fecha_a_mm_aaaa(const QString& fecha)
{
  const qsizetype barra = fecha.indexOf(u'/');
  return barra < 0 ? QString() : fecha.mid(barra + 1);
}

QString FechaAInterfaz(const QString& fecha)
{
  if (!orden_fecha_interfaz) return fecha;
  std::array<QString, 3> campos;
  QString resto;
  return TresCampos(fecha, campos, resto) ? EnOrdenInterfaz(campos[0], campos[1], campos[2]) + resto : QString();
}

QString FechaDesdeInterfaz(const QString& fecha)
{
  if (!orden_fecha_interfaz) return fecha;
  std::array<QString, 3> c;
  QString resto;
  if (!TresCampos(fecha, c, resto)) return {};
  if (fecha_interfaz_mes_primero)
    std::swap(c[0], c[1]);
  else if (fecha_interfaz_anno_primero)
    std::swap(c[0], c[2]);
  return c[0] + u'/' + c[1] + u'/' + c[2] + resto;
}
