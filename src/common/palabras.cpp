/*
 * Spells whole numbers and amounts of money in Spanish words and puts titles into the plural or
 * finds their gender. The spelling recurses: letras splits off millions, thousands and hundreds,
 * joins each head with the words for its remainder, and leaves the last units to hasta_veinte. The
 * plural goes from the particular to the general: titles that are plural already, a fixed table,
 * abbreviations, first words, and last the endings of the language in use.
 */
#include "common/palabras.h"

#include "common/cadenas.h"
#include "common/letras.h"
#include "common/numeros.h"
#include "common/textos.h"

namespace
{

constexpr int MASCULINO = 1;
constexpr int ANTE_NOMBRE = 2;

// Indexes the table unchecked, so n must lie in 0 to 20. Only 1 varies with the form, which is why
// its entry is empty.
QString hasta_veinte(qint64 n, int forma)
{
  static const QString UNIDADES[] = {"cero",      "",           "dos",     "tres",   "cuatro",    "cinco",
                                     "seis",      "siete",      "ocho",    "nueve",  "diez",      "once",
                                     "doce",      "trece",      "catorce", "quince", "dieciséis", "diecisiete",
                                     "dieciocho", "diecinueve", "veinte"};
  if (n != 1) return UNIDADES[n];
  return forma == MASCULINO ? "uno" : forma == ANTE_NOMBRE ? "un" : "una";
}

QString letras(qint64 n, int forma)
{
  // The first two entries are never used: numbers up to 20 are answered before. "veinti" has no
  // blank because the unit is glued to it.
  static const QString DECENAS[] = {"",          "",        "veinti",  "treinta", "cuarenta",
                                    "cincuenta", "sesenta", "setenta", "ochenta", "noventa"};
  // From 200 on these are stems, completed below with "os" or "as".
  static const QString CENTENAS[] = {"",         "ciento",    "doscient",  "trescient", "cuatrocient",
                                     "quinient", "seiscient", "setecient", "ochocient", "novecient"};
  // A remainder of zero adds nothing: 2000 is "dos mil", without "cero".
  const auto con_resto = [forma](const QString& cabeza, qint64 resto) {
    return resto == 0 ? cabeza : cabeza + u' ' + letras(resto, forma);
  };

  if (n <= 20) return hasta_veinte(n, forma);
  if (n == 22) return "veintidós";
  if (n < 30) return DECENAS[2] + hasta_veinte(n % 10, forma);
  if (n < 100) return DECENAS[n / 10] + (n % 10 == 0 ? QString() : " y " + hasta_veinte(n % 10, forma));
  // Only the exact hundred is "cien"; 101 goes on to "ciento uno".
  if (n == 100) return "cien";
  if (n < 1000) {
    const QString final = n < 200 ? "" : forma == MASCULINO || forma == ANTE_NOMBRE ? "os" : "as";
    return con_resto(CENTENAS[n / 100] + final, n % 100);
  }
  if (n < 1'000'000) {
    // Before "mil" the masculine "uno" shortens: 31000 gives "treinta y un mil". The feminine form
    // passes through unchanged.
    const int forma_miles = forma == MASCULINO ? ANTE_NOMBRE : forma;
    return con_resto(n < 2000 ? QString("mil") : letras(n / 1000, forma_miles) + " mil", n % 1000);
  }
  const qint64 millones = n / 1'000'000;
  // The count of millions is masculine whatever the form, while the remainder keeps the form:
  // 200000200 in the feminine gives "doscientos millones doscientas".
  return con_resto(millones == 1 ? QString("un millón") : letras(millones, ANTE_NOMBRE) + " millones", n % 1'000'000);
}

// Titles with a plural of their own, by their key.
const QHash<QString, QString>& plurales_fijos()
{
  // Keys must be written as mayusculas returns them, because plural looks up its result. Entries
  // equal to their key keep a title from getting an ending.
  static const QHash<QString, QString> PLURALES = {
      {"ID OPERACION", "IDs de operación"},
      {"ID ARTICULO", "IDs de artículo"},
      {"BASE IMP.", "Bases Imp."},
      {"SL", "SL"},
      {"LB", "Lbs"},
      {"FORMA DE PAGO", "Formas de pago"},
      {"COMP.", "Componentes"},
      {"KG", "Kgs"},
      {"OT", "OTs"},
      {"STOCK", "Stocks"},
      {"TIPO DE PAPEL O SOPORTE", "Tipos de papel o soporte"},
      {"TYPE OF PAPER OR MEDIA", "Types of paper or media"},
      {"COSTE UNITARIO", "Costes unitarios"},
      {"M/L", "M/L"},
      {"L/M", "L/M"},
      {"LIN FT", "Lin Ft"},
      {"UNID", "Unidades"},
      {"UNIT", "Units"},
      {"FAMILY", "Families"},
  };
  return PLURALES;
}

}  // namespace

QString entero_a_letras(int n, int forma)
{
  // Widened before qAbs, since the lowest int has no positive counterpart in 32 bits.
  return left(letras(qAbs(qint64(n)), forma), LARGO_CORTO);
}

QString importe_a_letras(int forma, const QString& moneda, const QString& centimos, double importe)
{
  // A negative amount is spelled by its magnitude, cents included.
  const double magnitud = std::min(std::fabs(importe), 1e15);
  auto entero = qint64(magnitud);
  auto cien = qint64(std::nearbyint((magnitud - double(entero)) * 100));
  // Rounding can fill up the unit: 2.999 leaves 99.9 cents, rounded to 100, and becomes 3 with no
  // cents.
  if (cien == 100) {
    ++entero;
    cien = 0;
  }
  QString resultado;
  if (cien == 0) {
    resultado = letras(entero, forma) + u' ' + moneda;
  } else {
    resultado = letras(entero, MASCULINO) + u' ' + moneda + " con ";
    // With "/100" the cents stay in digits: 12.5 ends in "con 50/100".
    resultado += centimos == u"/100" ? QString::number(cien) + centimos : letras(cien, forma) + u' ' + centimos;
  }
  return left(resultado, LARGO_CORTO);
}

QString componer_singular_plural(const QString& nombre, double cantidad)
{
  // Only exactly 1 takes the singular; 0, 1.5 and -1 take the plural.
  return realat_limpio(cantidad) + u' ' + (cantidad == 1 ? nombre : plural(nombre));
}

QString componer_singular_plural_indicado(const QString& singular, const QString& plural, double cantidad)
{
  // Here `plural` is the parameter, which hides the function of that name.
  return realat_limpio(cantidad) + u' ' + (cantidad == 1 ? singular : plural);
}

QString texto_con_numero(const QString& palabra, double cantidad)
{
  if (cantidad == 1) return palabra;
  const QString clave = mayusculas(palabra);
  // The articles come back in lower case, however they were given.
  if (clave == u"EL") return "los";
  if (clave == u"LA") return "las";
  return palabra + u's';
}

bool es_femenino(const QString& titulo)
{
  static const QSet<QString> FEMENINOS = {"DESVIACION", "VELOCIDAD",  "OPERACION", "CATEGORIA", "ZONA",
                                          "PROVINCIA",  "POBLACION",  "BASE IMP.", "RESMAS",    "DIMENSIONES",
                                          "UNIDAD",     "FECHAS",     "CANTIDAD",  "FAMILIA",   "FORMA DE PAGO",
                                          "COMISION",   "DIFERENCIA", "NECESIDAD", "HORAS",     "PRODUCTIVIDAD"};
  if (IdiomaEjecutable() == IDIOMA_INGLES) return false;
  const QString clave = mayusculas(titulo);
  return FEMENINOS.contains(clave) || clave.startsWith(u"H.") || clave.startsWith(u"DIFERENCIA ") ||
         clave.startsWith(u"DIFERENCIAS ");
}

bool es_plural(const QString& titulo)
{
  if (titulo.startsWith(u"H.") || titulo.startsWith(u"h.")) return true;
  const auto es_texto = [&titulo](int numero) { return titulo == St(numero); };
  // Without the first test an empty title would match a text that St returns empty.
  return !titulo.isEmpty() &&
         (es_texto(335) || es_texto(336) || es_texto(337) || es_texto(1041) || es_texto(1042) || es_texto(1043));
}

bool es_vocal(QChar caracter)
{
  return QStringView(u"AEIOU").contains(clave_caracter(caracter));
}

QString plural(const QString& titulo)
{
  // An empty title has to leave here, as the last character is read below.
  if (titulo.isEmpty() || es_plural(titulo)) return titulo;
  const QString clave = mayusculas(titulo);
  // Looked up before the rule for abbreviations, which would return "BASE IMP." and "COMP."
  // unchanged.
  if (const auto fijo = plurales_fijos().constFind(clave); fijo != plurales_fijos().constEnd()) return *fijo;
  if (const QString dt = St(98); clave == dt) return dt;
  if (clave.endsWith(u'.') || clave.startsWith(u'%')) return titulo;

  const bool espanol = IdiomaEjecutable() == IDIOMA_ESPANOL;
  if (espanol && titulo.startsWith(u"Valor ")) return "Valores " + titulo.mid(6);
  for (const QStringView primera : {u"Stock", u"Diferencia", u"Importe"}) {
    // The blank is required, so that a first word already in the plural gets no second "s".
    // "Importe de venta" becomes "Importes de venta".
    if (titulo.startsWith(primera) && titulo.mid(primera.size()).startsWith(u' ')) {
      return primera.toString() + u's' + titulo.mid(primera.size());
    }
  }
  if (!espanol || es_vocal(clave.back())) return titulo + u's';
  // The added syllable makes the accent needless: "Operación" becomes "Operaciones".
  return quitar_acentos(titulo) + "es";
}
