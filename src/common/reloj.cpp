// Date-time values with the time as a fraction, hours, and the clock.
#include "common/Txt.h"
#include "common/fechas_campos.h"

using namespace Qt::StringLiterals;
using namespace fechas;

namespace
{
constexpr double MILISEGUNDOS_DIA = 86400000;
// Dates count in days from here, so 1 January 1900 is 2 and six in the morning of that day 2.25.
const qint64 DIA_CERO = QDate(1899, 12, 30).toJulianDay();

QString HoraMinutos(const QTime& hora)
{
  return DosCifras(hora.hour()) + u':' + DosCifras(hora.minute());
}
QString TextoFecha(const QDate& fecha)
{
  // The qualifier is needed: the plain name would find this function, which hides the one in the
  // namespace.
  return fechas::TextoFecha(fecha.day(), fecha.month(), fecha.year());
}
}

double DateTimeDe(const QDate& fecha, const QTime& hora)
{
  return double(fecha.toJulianDay() - DIA_CERO) + hora.msecsSinceStartOfDay() / MILISEGUNDOS_DIA;
}

QDateTime DateTimeAQt(double fecha)
{
  // Rounding the whole value to milliseconds first lets a time just short of midnight carry into
  // the next day, instead of giving a time of 24 hours.
  const qint64 total = std::llround(fecha * MILISEGUNDOS_DIA);
  // Rounded down, not towards zero, so that the time stays positive before day zero: -0.25 is day
  // -1 at 18:00.
  const qint64 dia = qint64(std::floor(double(total) / MILISEGUNDOS_DIA));
  return QDateTime(QDate::fromJulianDay(DIA_CERO + dia),
                   QTime::fromMSecsSinceStartOfDay(int(total - dia * qint64(MILISEGUNDOS_DIA))));
}

// Three kinds of input get no date of their own: an empty text gives 2, one whose fields are not
// valid gives 0, and one with an impossible day or time, such as 30 February, gives the current
// moment.
double texto_fecha_hora_a_date_time(const QString& fecha)
{
  if (fecha.isEmpty()) return 2;  // 1 January 1900
  const TCamposFecha campos(fecha);
  if (!campos.valida()) return 0;
  const QDate dia(AnnoCompleto(Numero(campos.anno)), Numero(campos.mes), Numero(campos.dia));
  const qsizetype dos_puntos = campos.resto.indexOf(u':');
  // Without a colon all that follows the date is the hour, with minute 0.
  const int hora = Numero(dos_puntos < 0 ? campos.resto : campos.resto.left(dos_puntos));
  const int minuto = dos_puntos < 0 ? 0 : Numero(campos.resto.mid(dos_puntos + 1));
  if (dia.isValid() && QTime::isValid(hora, minuto, 0)) return DateTimeDe(dia, QTime(hora, minuto));
  const QDateTime ahora = QDateTime::currentDateTime();
  return DateTimeDe(ahora.date(), ahora.time());
}

double texto_fecha_hora_a_date_time_interfaz(const QString& fecha)
{
  return texto_fecha_hora_a_date_time(FechaDesdeInterfaz(fecha));
}

QString date_a_texto_fecha(double fecha)
{
  return DateTimeAQt(fecha).date().toString(u"dd/MM/yyyy"_s);
}

QString date_time_a_texto_fecha_hora(double fecha)
{
  const QTime hora = DateTimeAQt(fecha).time();
  const QString dia = date_a_texto_fecha(fecha);
  // Within the first second of the day the time is left out, so a plain date shows no 00:00:00.
  return hora.msecsSinceStartOfDay() < 1000 ? dia : dia + u' ' + hora.toString(u"HH:mm:ss"_s);
}

QString time_a_texto_hora(double hora)
{
  // A hundredth of a second is added before rounding down, lest a fraction stored slightly low
  // show the minute before. Hours do not wrap at a day: 1.5 gives 36 hours.
  const auto minutos = qint64(std::floor((hora + 0.01 / 86400) * 1440));
  return DosCifras(int(minutos / 60)) + u':' + DosCifras(int(minutos % 60));
}

double texto_hora_a_decimal(const QString& hora)
{
  return textoan(hora);
}

QString texto_horas_decimal_a_hhmm(double horas)
{
  const qint64 minutos = std::llround(std::abs(horas) * 60);
  // The sign is set apart because whole hours would lose it: -0.5 gives "-0:30". What rounds to
  // zero minutes gets none.
  return (horas < 0 && minutos > 0 ? u"-"_s : QString()) + QString::number(minutos / 60) + u':' +
         DosCifras(int(minutos % 60));
}

int tiempo_sistema_n()
{
  // Hundredths of a second since midnight; the count starts again each day.
  return QTime::currentTime().msecsSinceStartOfDay() / 10;
}

int tiempo_sistema_n_minutos()
{
  return texto_fecha_hora_a_n(tiempo_sistema_dd_mm_aaaa_hh_mm());
}

QString tiempo_sistema_aaaammddhhmmss()
{
  const QDateTime ahora = QDateTime::currentDateTime();
  QString texto = QString::number(ahora.date().year());
  // Fields of one digit are filled with a blank, not a zero, which keeps their width at two.
  for (const int campo :
       {ahora.date().month(), ahora.date().day(), ahora.time().hour(), ahora.time().minute(), ahora.time().second()})
    texto += QString::number(campo).rightJustified(2, u' ');
  return texto;
}

QString tiempo_sistema_hh_mm_ss_cc()
{
  const QTime ahora = QTime::currentTime();
  return ahora.toString(u"HH:mm:ss."_s) + DosCifras(ahora.msec() / 10);
}

QString tiempo_sistema_dd_mm_aaaa()
{
  return TextoFecha(QDate::currentDate());
}
QString tiempo_sistema_hh_mm()
{
  return HoraMinutos(QTime::currentTime());
}

QString tiempo_sistema_dd_mm_aaaa_hh_mm()
{
  // One reading for both parts: with two, midnight could fall between them and join the old date
  // to the new time.
  const QDateTime ahora = QDateTime::currentDateTime();
  return TextoFecha(ahora.date()) + u' ' + HoraMinutos(ahora.time());
}

QString tiempo_sistema_ds_hh_mm()
{
  return {};
}
