#include "common/fechas_escritas.h"

#include <QRegularExpression>

#include "common/fechas.h"
#include "common/fechas_campos.h"

QDate leer_fecha_escrita(const QString& escrita, const QDate& antes, const QDate& desde)
{
  static const QRegularExpression separador(QStringLiteral("\\W+"));
  QStringList partes = escrita.split(separador, Qt::SkipEmptyParts);
  if (partes.size() == 1 && partes[0].size() > 2) {
    const QString t = partes[0];
    if (t.size() % 2) return {};
    const qsizetype anno = t.size() - 4;  // figures of the year
    partes = fecha_interfaz_anno_primero ? QStringList{t.left(anno), t.mid(anno, 2), t.mid(anno + 2)}
                                         : QStringList{t.left(2), t.mid(2, 2), t.mid(4)};
    partes.removeAll(QString());
  }
  QString orden = fecha_interfaz_mes_primero ? "Mdy" : "dMy";
  if (fecha_interfaz_anno_primero || (partes.size() == 3 && partes[0].size() == 4)) orden = "yMd";
  if (partes.size() < 3) orden.remove(u'y');
  if (partes.size() < 2) orden = "d";
  if (partes.isEmpty() || partes.size() > 3) return {};
  int dia = antes.day(), mes = antes.month(), anno = antes.year();
  for (int i = 0; i < partes.size(); i++) {
    bool ok;
    const int numero = partes[i].toInt(&ok);
    const qsizetype cifras = partes[i].size();
    if (!ok || (orden[i] == u'y' ? cifras != 2 && cifras != 4 : cifras > 2)) return {};
    if (orden[i] == u'y')
      anno = cifras == 4 ? numero : fechas::AnnoCompleto(numero);
    else
      (orden[i] == u'd' ? dia : mes) = numero;
  }
  if (partes.size() != 2 || !desde.isValid()) return {anno, mes, dia};
  const QDate este(desde.year(), mes, dia);
  return este >= desde ? este : QDate(desde.year() + 1, mes, dia);
}

QTime leer_hora_escrita(const QString& escrita)
{
  // "8.5" may be half past eight: the user says which.
  static const QRegularExpression hora(QStringLiteral("^(\\d{1,2})(?::(\\d{1,2})|\\.?(\\d\\d))?$"));
  const auto leida = hora.match(escrita.trimmed());
  return leida.hasMatch() ? QTime(leida.captured(1).toInt(), (leida.captured(2) + leida.captured(3)).toInt()) : QTime();
}

static QStringList formas_guardadas(const QString& palabra, qsizetype separadores)
{
  if (separadores == 2) {
    const QDate fecha = leer_fecha_escrita(palabra);
    return fecha.isValid() ? QStringList{fecha.toString("dd/MM/yyyy"), fecha.toString("|d/M/yyyy")} : QStringList();
  }
  const QStringList partes = palabra.split(u'/');
  if (partes.size() != 2) return {};
  if (const QDate dia = leer_fecha_escrita(palabra, QDate(2000, 1, 1)); dia.isValid())
    return {palabra, dia.toString("dd/MM/"), dia.toString("|d/M/")};
  const QDate mes(fechas::AnnoCompleto(partes[1].toInt()), partes[0].toInt(), 1);
  return mes.isValid() ? QStringList{palabra, mes.toString("/MM/yyyy"), mes.toString("/M/yyyy")} : QStringList();
}

QList<QStringList> sacar_fechas(QString& busqueda)
{
  // A telephone number or a reference may be parted by hyphens: they make a date only where dates are written so.
  const QString separador = u'/' + separador_fecha_interfaz;
  QList<QStringList> fechas;
  QStringList resto;
  static const QRegularExpression palabra_o_frase(QStringLiteral("([\"']).*?(\\1|$)|\\S+"));
  for (const auto& hallada : palabra_o_frase.globalMatch(busqueda)) {
    const QString palabra = hallada.captured();
    const auto cifra = [](QChar c) { return c >= u'0' && c <= u'9'; };
    const bool entera = std::ranges::all_of(palabra, [&](QChar c) { return cifra(c) || separador.contains(c); });
    const QStringList formas =
        entera ? formas_guardadas(palabra, std::ranges::count_if(palabra, std::not_fn(cifra))) : QStringList();
    formas.isEmpty() ? resto.append(palabra) : fechas.append(formas);
  }
  if (!fechas.isEmpty()) busqueda = resto.join(u' ');
  return fechas;
}
