/*
 * Takes a paper code apart into named parts and their values. The prefixes SO and BO with a number
 * behind them are tried first and give a reference type alone; other codes must begin with P and
 * hold a dash, and their type, weight and measure are then cut out by position. An empty list
 * means that nothing could be told.
 */
#include "tables/records/codigo_articulo.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
bool es_referencia(const QString& codigo, const QString& principio)
{
  return codigo.startsWith(principio) && textoan(codigo.mid(principio.size())) != 0;
}

QString tipo_soporte(QChar letra, QChar siguiente)
{
  if (letra == u'E') return u"EST."_s + (siguiente == u'M' ? u" MATE"_s : siguiente == u'B' ? u" BRILLO"_s : QString());
  if (letra == u'C') return u"Autocopiativo"_s;
  if (letra == u'O') return u"OFFSET"_s;
  if (letra == u'R') return u"REGISTRO"_s;
  return {};
}

QString medida_pliego(const QString& codigo)
{
  static const QHash<QString, QString> medidas{
      {u"45"_s, u"45x64"_s},    {u"50"_s, u"50x70"_s},   {u"52"_s, u"52x70"_s},  {u"64"_s, u"64x88"_s},
      {u"65"_s, u"65x90"_s},    {u"70"_s, u"70x100"_s},  {u"90"_s, u"90x130"_s}, {u"100"_s, u"100x140"_s},
      {u"120"_s, u"120x170"_s}, {u"140"_s, u"140x200"_s}};
  return medidas.value(codigo, codigo);
}
}  // namespace

QList<std::pair<QString, QString>> PartesDesdeCodigoArticulo(const QString& codigo)
{
  if (es_referencia(codigo, u"SO"_s)) return {{u"Tipo Soporte"_s, u"SOB. REF. "_s}};
  if (es_referencia(codigo, u"BO"_s)) return {{u"Tipo Soporte"_s, u"BOL. REF. "_s}};
  const qsizetype guion = codigo.indexOf(u'-');
  if (!codigo.startsWith(u'P') || guion < 0) return {};

  // Index 1 exists: the code begins with P and holds a dash, so it has two characters at least. In
  // PB codes the type letter stands one place further on.
  const bool bobina = codigo[1] == u'B';
  const qsizetype letra = bobina ? 2 : 1;
  const QString tipo = tipo_soporte(codigo.size() > letra ? codigo[letra] : QChar(),
                                    codigo.size() > letra + 1 ? codigo[letra + 1] : QChar());
  static const QRegularExpression cifra(u"[0-9]"_s);
  const qsizetype numero = codigo.indexOf(cifra);
  if (tipo == u"Autocopiativo"_s || numero < 0 || numero == codigo.size() - 1) return {};

  // Digits before the dash are the weight. PE-70 has none: the first digit is at 3, behind the
  // dash at 2, so the weight stays empty and the measure is 70x100.
  const bool con_gramaje = numero < guion;
  const QString gramaje = con_gramaje ? codigo.mid(numero, guion - numero) : QString();
  const QString medida = codigo.mid(con_gramaje ? guion + 1 : numero);
  if (medida.isEmpty()) return {};
  QList<std::pair<QString, QString>> partes{
      {u"Tipo Soporte"_s, tipo}, {u"Gramaje"_s, gramaje}, {u"Dim. Soporte"_s, bobina ? medida : medida_pliego(medida)}};
  if (bobina) partes << std::pair(u"Atributos"_s, u"C"_s);
  return partes;
}
