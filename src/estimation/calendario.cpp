#include "estimation/calendario.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "estimation/registros.h"

int momento_ultimas_alertas = 0;

namespace
{
int dia(const QString& fecha)
{
  return texto_fecha_hora_a_n(fecha.trimmed().section(u' ', 0, 0)) / (24 * 60);
}

void avisar_una_vez(bool& avisado, const QString& texto)
{
  if (!std::exchange(avisado, true)) h_mensaje_key(texto);
}
}

int a_dias_trabajo_entre_fechas(const QString& desde, const QString& hasta, bool* ok)
{
  static bool avisado = false;
  if (ok) *ok = false;
  tvalor v;
  if (!leer_registro(rca, QStringLiteral("Código"), QStringLiteral("1"), v)) {
    avisar_una_vez(avisado, St(10021) + u'1');
    return 0;
  }
  if (ok) *ok = true;
  const int primero = dia(desde), ultimo = dia(hasta);
  if (primero <= 0 || ultimo <= primero) return 0;

  const auto leer = [&](const QString& parte) { return r_lvp_por_nombre(v, rca, parte); };
  const int vacaciones = dia(leer(QStringLiteral("Vacaciones Desde"))),
            fin = dia(leer(QStringLiteral("Vacaciones hasta")));
  std::array<bool, 7> descanso{};
  for (const QString& d : leer(QStringLiteral("Descanso semanal")).split(u' ', Qt::SkipEmptyParts))
    if (const int n = textoae(d); n >= 0 && n < 7) descanso[size_t(n)] = true;
  QSet<int> fiestas;
  for (int i = 1; i <= 20; ++i) fiestas << dia(leer(QStringLiteral("Fiesta ") + enteroat(i)));

  int dias = 0, semana = texto_fecha_a_dia_semana_numero(desde.trimmed().section(u' ', 0, 0)) - 1;
  for (int d = primero; d < ultimo; ++d, semana = (semana + 1) % 7) {
    const bool libre =
        descanso[size_t(std::max(0, semana))] || fiestas.contains(d) || (vacaciones > 0 && d >= vacaciones && d <= fin);
    dias += !libre;
  }
  return dias;
}

int a_service_level(int dias)
{
  static bool avisado = false;
  if (dias <= 0) return 100;
  if (dias > 20) return 0;
  const TCursorGuardado cursor(rsl);
  r_apuntar_primer_valor(rsl);
  tvalor v;
  if (r_vacia(rsl) || !r_leer_valor_apuntado(rsl, v)) {
    avisar_una_vez(avisado, St(10022));
    return 0;
  }
  return textoae(
      r_lvp_por_nombre(v, rsl, enteroat(dias) + (dias == 1 ? QStringLiteral(" día") : QStringLiteral(" días"))));
}

void calcular_datos_plazo_entrega(trelacion r, tvalor& valor)
{
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(valor, r, QString::fromUtf8(parte)).trimmed(); };
  const QString fecha = leer("Fecha"), fin = leer("Fin"), prometida = leer("Compr.");
  const QString hasta = fin.isEmpty() ? prometida : fin;
  QString plazo, retraso, nivel;
  if (!fecha.isEmpty() && !hasta.isEmpty()) plazo = enteroat(a_dias_trabajo_entre_fechas(fecha, hasta));
  if (fin.isEmpty() && prometida.isEmpty()) {
    nivel = QStringLiteral("100");
  } else if (!fin.isEmpty() && !prometida.isEmpty()) {
    const int dias = a_dias_trabajo_entre_fechas(prometida, fin);
    retraso = enteroat(dias);
    nivel = enteroat(a_service_level(dias));
  }
  const std::pair<const char*, QString> partes[] = {
      {"Plazo Entrega", plazo}, {"Dias Retraso", retraso}, {"Service Level", nivel}};
  for (const auto& [parte, texto] : partes)
    valor.poner(indice_parte_relacion_por_nombre(r, QString::fromUtf8(parte)), texto);
}

void MostrarAlertas(const QString& cliente, int contexto)
{
  static QSet<QString> mostradas;  // those that are not repeated in a session
  const QHash<int, QChar> letras{{tarea::PRE, u'P'}, {tarea::OT, u'O'}, {tarea::AL, u'A'}, {tarea::FA, u'F'}};
  tvalor v;
  if (!letras.contains(contexto) || !leer_registro(rcl, QStringLiteral("Código"), cliente, v)) return;
  for (int i = 1; i <= 3; ++i) {
    const QString texto = r_lvp_por_nombre(v, rcl, QStringLiteral("Alerta ") + enteroat(i));
    const QString atributos = mayusculas(r_lvp_por_nombre(v, rcl, QStringLiteral("Atributos Alerta ") + enteroat(i)));
    if (texto.trimmed().isEmpty() || !atributos.contains(letras[contexto])) continue;
    if (atributos.contains(u'N')) {
      const QString clave = mayusculas(cliente) + u'/' + enteroat(i);
      if (mostradas.contains(clave)) continue;
      mostradas << clave;
    }
    h_mensaje_key(texto);
    momento_ultimas_alertas = tiempo_sistema_n();
  }
}

void AnotarCarga(int clase, int inicio)
{
  const int ahora = tiempo_sistema_n(), centesimas = ahora - inicio;
  if (centesimas <= 0 || ahora - momento_ultimas_alertas <= 6000) return;
  ++estadistica_cargas[clase].numero;
  estadistica_cargas[clase].centesimas += centesimas;
}
