#include "common/numeros_escritos.h"

#include <QRegularExpression>

#include "common/decimal.h"
#include "common/numeros.h"

namespace
{
// Plain digits with one decimal separator at most, or the text as it is.
QString sin_agrupar(const QString& texto, tnumero tipo)
{
  static const QRegularExpression agrupado(
      QStringLiteral("^([+-]?[1-9]\\d{0,2}([.,'])(?:\\d{2,3}\\2)*\\d{3})(?:(?!\\2)[.,'](\\d*))?(%?)$"));
  const auto hallado = agrupado.match(texto);
  if (!hallado.hasMatch()) return texto;
  const QString separador = hallado.captured(2), decimales = hallado.captured(3);
  const bool uno_solo = hallado.captured(1).count(separador) == 1 && hallado.capturedStart(3) < 0;
  const bool agrupa = tipo != tnumero::REAL && (tipo != tnumero::TOTAL || decimales_totales <= 2) &&
                      separador == separador_millares && separador != separador_decimal;
  if (uno_solo && !agrupa) return texto;
  return hallado.captured(1).remove(separador) + (decimales.isEmpty() ? QString() : u'.' + decimales) +
         hallado.captured(4);
}

// "10,000" may be ten or ten thousand.
bool dudoso(const QString& texto)
{
  static const QRegularExpression tres_cifras(QStringLiteral("^[+-]?[1-9]\\d{0,2}[.,']\\d{3}$"));
  return tres_cifras.match(texto).hasMatch();
}

// A point has always been a decimal sign too. A comma is none where it groups thousands.
bool coma_agrupa(const QString& texto)
{
  return texto.contains(u',') && separador_millares == QLatin1String(",") && separador_decimal == QLatin1String(".");
}

bool es_decimal(QStringView texto)
{
  double x;
  return std::any_of(texto.begin(), texto.end(), [](QChar c) { return c.isDigit(); }) && leer_decimal(texto, true, x);
}

// Times and fractions, without sign: textoan would give them another value with one.
bool es_compuesto(const QString& texto)
{
  static const QRegularExpression hora(QStringLiteral("^\\d*(?::\\d+([.,']\\d+)?)+$")),
      fraccion(QStringLiteral("^(\\d+-)?\\d+([.,']\\d+)?/0*[1-9]\\d*$"));
  return hora.match(texto).hasMatch() || fraccion.match(texto).hasMatch();
}

// In the company's notation. Zeros behind the second decimal go, so that "1.250" kg does not look like 1250.
QString decimal_limpio(QString texto)
{
  static const QRegularExpression ceros(QStringLiteral("([.,']\\d\\d\\d*?)0+(?=%?$)"));
  texto.replace(ceros, QStringLiteral("\\1"));
  if (texto.startsWith(u'+')) texto.remove(0, 1);
  static const QRegularExpression punto(QStringLiteral("[.,']"));
  return separador_decimal.isEmpty() ? texto : texto.replace(punto, separador_decimal);
}
}

TNumeroEscrito leer_numero_escrito(const QString& escrito, tnumero tipo)
{
  QString texto = escrito.simplified();
  static const QRegularExpression hueco_de_fraccion(QStringLiteral("^(\\d+) (?=\\d+/)"));
  texto.replace(hueco_de_fraccion, QStringLiteral("\\1-"));  // 2 3/4
  texto = sin_agrupar(texto.remove(u' '), tipo);
  const bool cuenta = tipo == tnumero::ENTERO || tipo == tnumero::CUENTA;
  if ((cuenta || coma_agrupa(texto)) && dudoso(texto)) return {};  // the user says which
  const bool decimal = es_decimal(texto);
  if (!decimal && !es_compuesto(texto)) return {};
  if (tipo != tnumero::REAL && texto.contains(u'%')) return {};  // of what?
  const double x = textoan(texto);
  if (tipo == tnumero::TOTAL) return {true, x, realat_total(x)};
  if (tipo != tnumero::ENTERO) return {true, x, decimal ? decimal_limpio(texto) : texto};
  if (x != std::nearbyint(x) || std::fabs(x) > 1e15) return {};
  return {true, x, enteroat(qint64(x))};
}

QString DosLecturas(const QString& escrito)
{
  const QString texto = escrito.simplified().remove(u' ');
  if (!coma_agrupa(texto) || !dudoso(texto)) return {};
  QString entero = texto, decimal = texto;
  return QStringLiteral("Write %1 or %2.")
      .arg(entero.remove(u','), decimal_limpio(decimal.replace(u',', separador_decimal)));
}
