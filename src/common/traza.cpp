/*
 * Appends trace lines to files in carpeta_puesto() and builds up the step sequence of the session
 * in memory. A coded message goes from d_track to d_ft, which writes the session's file and then
 * repeats the line in the common one through d_ftt; AnadirASecuencia logs by the same route. The
 * globals carry the state from one call to the next: last message, time of the last step and
 * whether an event has occurred.
 */
#include "common/traza.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

int numero_sesion = 1;
QString secuencia_pasos;
int tiempo_ultimo_paso = 0;
int numero_descansos = 0;
bool hubo_evento_interno = false;
QString ultimo_mensaje_track;
QString procesos_largos;

namespace
{
// AnadirASecuencia divides the same clock by 6000 to get minutes, so this is 5 minutes.
constexpr int CENTESIMAS_DESCANSO = 30000;

enum TResultado { BIEN, SIN_CREAR, SIN_ABRIR, SIN_ESCRIBIR, SIN_VACIAR };

// One line at the end of a file that is closed again, so that a crash loses none.
TResultado AnadirLinea(const QString& nombre, const QString& linea)
{
  QFile fichero(carpeta_puesto() + u'/' + nombre);
  // Asked before opening, because Append creates a file that is not there.
  const bool existia = fichero.exists();
  if (!fichero.open(QIODevice::Append)) return existia ? SIN_ABRIR : SIN_CREAR;
  if (fichero.write(TextoABytes(linea) + "\r\n") < 0) return SIN_ESCRIBIR;
  return fichero.flush() ? BIEN : SIN_VACIAR;
}

QString BandaPrimerEvento()
{
  QString texto =
      u" ******* EVENTO INTERNO *****  Duracion sesion hasta ahora: "_s + QString::number(DuracionSesionMinutos());
  if (minutos_descansos > 0)
    texto += u" Sin descansos ("_s + QString::number(numero_descansos) + u"): "_s +
             QString::number(DuracionSesionMinutosSinDescansos());
  return texto + u" ******* "_s;
}
}

void d_ftt(const QString& mensaje)
{
  AnadirLinea(u"st.tt"_s, u"RT"_s + QString::number(numero_sesion) + u' ' + mensaje);
}

void d_ft(const QString& mensaje)
{
  switch (AnadirLinea(u"st"_s + QString::number(numero_sesion) + u".t"_s, mensaje)) {
    case BIEN:
      return d_ftt(u"D_FT    "_s + mensaje);
    case SIN_CREAR:
      return;
    case SIN_ABRIR:
      return d_ftt(u"Eve G2933"_s);
    case SIN_ESCRIBIR:
      return d_ftt(u"Eve G9883"_s);
    case SIN_VACIAR:
      return d_ftt(u"Eve G9823"_s);
  }
}

std::function<void(const QString& mensaje)> oyente_traza;

void d_track(const QString& mensaje)
{
  if (oyente_traza) oyente_traza(mensaje);
  const QString paso = u'[' + mensaje + u"], "_s;
  const bool repetido = mensaje == ultimo_mensaje_track;
  if (mensaje.startsWith(u"SUC "_s, Qt::CaseInsensitive)) {
    if (!repetido) secuencia_pasos += paso;
  } else if (mensaje.startsWith(u"EVE "_s, Qt::CaseInsensitive) && !mensaje.contains(u"SUC "_s, Qt::CaseInsensitive)) {
    if (!repetido) secuencia_pasos += paso;
    // The banner goes in once, at the first event; the flag set below keeps later ones short.
    if (!hubo_evento_interno) secuencia_pasos += BandaPrimerEvento();
    hubo_evento_interno = true;
  }
  d_ft(u"D_TRACK    "_s + mensaje);
  ultimo_mensaje_track = mensaje;
}

void AnadirASecuencia(const QString& paso)
{
  const int ahora = tiempo_sistema_n();
  if (tiempo_ultimo_paso != 0 && ahora - tiempo_ultimo_paso > CENTESIMAS_DESCANSO) {
    // nearbyint rounds halves to the even number by default: a gap of 45000 is 7.5 and gives 8,
    // one of 39000 is 6.5 and gives 6.
    const int minutos = int(std::nearbyint((ahora - tiempo_ultimo_paso) / 6000.0));
    secuencia_pasos += u'[' + QString::number(minutos) + u" min.], "_s;
    d_ft(u"Delay: "_s + QString::number(minutos) + u" min."_s);
    minutos_descansos += minutos;
    ++numero_descansos;
  }
  secuencia_pasos += quitar_simbolos(quitar_acentos(paso + u", "_s));
  d_ft(u"Secuencia: "_s + AnularTodosEMails(paso));
  // Read again, so that the time spent writing the trace does not count towards the next gap.
  tiempo_ultimo_paso = tiempo_sistema_n();
}
