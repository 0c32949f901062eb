/*
 * Measures the session from the start marks held in the globals, which must be set before anything
 * here is called. Totals add the minutes of earlier sessions, read from the local file; nothing
 * here writes them back.
 */
#include "common/sesion.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

int inicio_sesion_centesimas = 0;
int inicio_sesion_minutos = 0;
int minutos_descansos = 0;

namespace
{
const QString ARCHIVO = u"Splash.cfg"_s;

// The clock may have been set during the session: an unlikely length counts as none.
int MinutosCreibles(int minutos)
{
  return minutos < 0 || minutos >= 1000 ? 0 : minutos;
}
}

int DuracionSesionMinutos()
{
  return MinutosCreibles(tiempo_sistema_n_minutos() - inicio_sesion_minutos);
}

int DuracionSesionMinutosSinDescansos()
{
  // Breaks longer than the session give a negative number, which becomes 0.
  return MinutosCreibles(DuracionSesionMinutos() - minutos_descansos);
}

int DuracionSesion()
{
  const int centesimas = tiempo_sistema_n() - inicio_sesion_centesimas;
  // The hundredths restart at midnight. From 23:50 to 00:10 their difference is negative, so 20
  // whole minutes count as 120000.
  return centesimas > 0 && centesimas < 8640000 ? centesimas : DuracionSesionMinutos() * 6000;
}

QString TiempoAcumuladoSesiones()
{
  const int anteriores = textoae(var_read_local(ARCHIVO, u"DURACION_SESIONES"_s));
  const int esta = DuracionSesion();
  // A first session under a minute shows seconds, 4250 as "42s"; otherwise the text is bare
  // minutes.
  if (anteriores == 0 && esta < 6000) return QString::number(esta / 100) + u's';
  return QString::number(anteriores + DuracionSesionMinutos());
}

QString TiempoAcumuladoSesionesEfectivo()
{
  const int anteriores = textoae(var_read_local(ARCHIVO, u"DURACION_SESIONES_EFECTIVO"_s));
  return QString::number(anteriores + DuracionSesionMinutosSinDescansos());
}
