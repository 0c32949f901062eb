/*
 * Searches, replaces, cuts, pads and trims texts. Many functions come in pairs: the plain one
 * works on at most the first LARGO_CORTO characters, the one with "string" in its name on the
 * whole text. Both usually end in the same helper, such as sustituir, quitar or recortar, so a
 * change there reaches both. Comparisons that ignore case go through clave_caracter on both sides.
 */
#include "common/textos.h"

#include "common/archivos.h"
#include "common/cadenas.h"
#include "common/letras.h"

namespace
{

// Blanks at the ends. The long routines take off every control character as well.
QStringView recortar(QStringView texto, bool controles)
{
  const auto blanco = [controles](QChar c) { return c == u' ' || (controles && c < u' '); };
  while (!texto.isEmpty() && blanco(texto.front())) texto = texto.mid(1);
  while (!texto.isEmpty() && blanco(texto.back())) texto.chop(1);
  return texto;
}

constexpr bool SOLO_BLANCOS = false;
constexpr bool CON_CONTROLES = true;

// A part of a text as a text of its own; the whole is shared, not copied.
QString parte_de(const QString& texto, QStringView parte)
{
  // Equal length proves equal text only because the part is always a piece of the whole.
  return parte.size() == texto.size() ? texto : parte.toString();
}

QString quitar(const QString& texto, qsizetype posicion, qsizetype largo)
{
  // A position of -1, from a search that found nothing, leaves the text as it is.
  return posicion < 0 || largo == 0 ? texto : QString(texto).remove(posicion, largo);
}

QString sustituir(QString texto, const QString& buscado, const QString& sustituto, qsizetype limite)
{
  // Cut before searching, so that an occurrence beyond the limit does not count.
  texto.truncate(limite);
  auto i = buscado.isEmpty() ? -1 : texto.indexOf(buscado);
  if (i < 0 || buscado == sustituto) return texto;
  // Where the replacement contains what is sought, a repeated search would find it again for ever,
  // so only the first is replaced: "a" by "aa" turns "banana" into "baanana".
  if (sustituto.contains(buscado)) {
    texto.replace(i, buscado.size(), sustituto);
  } else if (buscado.size() == 1) {
    // A single character cannot arise from joined neighbours, so one pass is enough.
    texto.replace(buscado, sustituto);
  } else {
    // A replacement may join characters into a new occurrence, which is replaced too. Where each one makes the text
    // longer that might never end, so there are never more than the text had characters.
    auto quedan = sustituto.size() > buscado.size() ? texto.size() : std::numeric_limits<qsizetype>::max();
    while (i >= 0 && quedan-- > 0) {
      texto.replace(i, buscado.size(), sustituto);
      texto.truncate(limite);
      // Goes back by one less than the length sought, as a new occurrence may begin before the
      // replacement: taking "ab" out of "aabb" leaves "ab", found at 0 and taken out too.
      i = texto.indexOf(buscado, std::max<qsizetype>(0, i - buscado.size() + 1));
    }
  }
  texto.truncate(limite);
  return texto;
}

constexpr qsizetype SIN_LIMITE = std::numeric_limits<qsizetype>::max();

}  // namespace

// ---- Finding ----

bool ten(const QString& parte, const QString& texto)
{
  return vista_corta(texto).contains(vista_corta(parte));
}

bool ten_string(const QString& parte, const QString& texto)
{
  return texto.contains(parte);
}

bool tenm(const QString& parte, const QString& texto)
{
  const QStringView p = vista_corta(parte);
  const QStringView t = vista_corta(texto);
  if (p.isEmpty()) return true;
  // Relies on vista_corta never giving more than LARGO_CORTO characters. The part's keys are
  // worked out once; those of the text only where a character differs from the key.
  QChar clave[LARGO_CORTO];
  std::transform(p.begin(), p.end(), clave, clave_caracter);
  const auto igual = [](QChar c, QChar k) { return c == k || clave_caracter(c) == k; };
  return std::search(t.begin(), t.end(), clave, clave + p.size(), igual) != t.end();
}

// Slides a window of the pattern's length over the text and accepts letters in another order.
// "CAJAS" matches "CASAJ": no letter is missing and, of its four pairs, only "JA".
bool ten_aproximadamente(const QString& patron, const QString& texto)
{
  QStringView p = vista_corta(patron);
  QStringView t = vista_corta(texto);
  if (t.contains(p)) return true;
  // Patterns of one or two letters match only exactly; nearly anything would resemble them.
  if (t.isEmpty() || p.size() <= 2) return false;
  // The shorter text becomes the pattern, so it does not matter which of the two is the longer.
  if (t.size() < p.size()) {
    std::swap(p, t);
    if (t.contains(p)) return true;
    if (p.size() <= 2) return false;
  }
  const auto largo = p.size();
  for (qsizetype i = 0; i + largo <= t.size(); ++i) {
    const QStringView ventana = t.mid(i, largo);
    const auto faltan = std::count_if(p.begin(), p.end(), [&](QChar c) { return !ventana.contains(c); });
    // A quarter of the letters may be missing, and at least one: two for a pattern of eight.
    if (faltan > std::max<qsizetype>(1, largo / 4)) continue;
    // Only the first window with nearly all the letters is looked at closely.
    qsizetype parejas = 0;
    // Despite its name this counts the neighbouring pairs that the window lacks.
    for (qsizetype j = 0; j + 1 < largo; ++j) parejas += ventana.contains(p.mid(j, 2)) ? 0 : 1;
    return parejas <= std::max<qsizetype>(2, largo / 3);
  }
  return false;
}

bool ten_fichero(const QString& texto, const QString& fichero)
{
  QString nombre = fichero;
  // The extension is tried only when the name as given does not exist.
  if (!fexiste(nombre) && fexiste(nombre + ".txt")) nombre += ".txt";
  if (!fexiste(nombre)) return false;
  bool ok;
  const QStringList lineas = LeerLineas(nombre, ok);
  return ok && std::any_of(lineas.begin(), lineas.end(), [&](const QString& linea) { return tenm(texto, linea); });
}

int numero_ocurrencias_texto(const QString& buscado, const QString& texto)
{
  if (buscado.isEmpty()) return 0;
  QString resto = texto;
  int numero = 0;
  // Each occurrence is removed before the next search, so one formed by the joined ends counts
  // too: "ab" is in "aabb" twice.
  for (; ten(buscado, resto); ++numero) resto.remove(resto.indexOf(buscado), buscado.size());
  return numero;
}

int t_numero_lineas_fichero(const QString& fichero)
{
  if (!fexiste(fichero)) return 0;
  bool ok;
  const QStringList lineas = LeerLineas(fichero, ok);
  // A file that cannot be read counts as 0 lines, like one that does not exist.
  if (!ok || lineas.isEmpty()) return 0;
  return int(lineas.size()) + (lineas.last().isEmpty() ? 1 : 0);
}

bool es_caracter_separador(QChar caracter)
{
  const char16_t c = caracter.unicode();
  // The range takes in comma, hyphen, full stop and slash.
  return c == u' ' || (c >= u',' && c <= u'/') || c == u':' || c == u';';
}

bool algun_caracter_separador(const QString& texto)
{
  return std::any_of(texto.begin(), texto.end(), es_caracter_separador);
}

bool es_nombre_fichero(const QString& texto)
{
  const QStringView t = vista_corta(texto);
  const auto admitido = [](QChar c) {
    const char16_t u = mayuscula_simple(c).unicode();
    return (u >= u'A' && u <= u'Z') || (u >= u'0' && u <= u'9') || u == u'_' || u == u'\\' || u == u'.';
  };
  // One full stop at most and not in front. The backslash is admitted, so a path passes; blanks
  // and "/" do not.
  return !t.isEmpty() && t.front() != u'.' && t.count(u'.') <= 1 && std::all_of(t.begin(), t.end(), admitido);
}

bool NombreArchivoValido(const QString& texto)
{
  constexpr QStringView PROHIBIDOS = u"\\/:*?\"<>|";
  const QStringView t = vista_corta(texto);
  // Looks only for forbidden characters, so an empty name passes.
  return std::none_of(t.begin(), t.end(), [&](QChar c) { return PROHIBIDOS.contains(c); });
}

bool valor_si(const QString& texto)
{
  // The first character alone decides, in either case; an empty text is no.
  return !texto.isEmpty() && QStringView(u"DJOSY").contains(clave_caracter(texto[0]));
}

// ---- Replacing and removing ----

QString sustituir_texto(const QString& texto, const QString& buscado, const QString& sustituto)
{
  return sustituir(texto, buscado.left(LARGO_CORTO), sustituto.left(LARGO_CORTO), LARGO_CORTO);
}

QString sustituir_texto_string(const QString& texto, const QString& buscado, const QString& sustituto)
{
  return sustituir(texto, buscado, sustituto, SIN_LIMITE);
}

void sustituir_texto_procedure(QString& texto, const QString& buscado, const QString& sustituto)
{
  texto = sustituir_texto(texto, buscado, sustituto);
}

QString restar_texto(const QString& texto, const QString& parte)
{
  return restar_texto_string(texto.left(LARGO_CORTO), parte.left(LARGO_CORTO));
}

QString restar_texto_string(const QString& texto, const QString& parte)
{
  // Takes out the first occurrence only.
  return quitar(texto, texto.indexOf(parte), parte.size());
}

QString restar_texto_string_mayusculas(const QString& texto, const QString& parte)
{
  const auto igual = [](QChar a, QChar b) { return clave_caracter(a) == clave_caracter(b); };
  const auto i = std::search(texto.begin(), texto.end(), parte.begin(), parte.end(), igual);
  return i == texto.end() ? texto : quitar(texto, i - texto.begin(), parte.size());
}

// ---- Cutting, padding and words ----

QString left(const QString& texto, int n)
{
  // The lower bound matters: QString::left returns the whole text for a negative number.
  return texto.left(std::clamp(n, 0, LARGO_CORTO));
}

QString right(const QString& texto, int n)
{
  // The text is shortened first, so a long one gives the end of its first LARGO_CORTO characters,
  // not its own end.
  return right_string(texto.left(LARGO_CORTO), n);
}

QString left_string(const QString& texto, int n)
{
  return texto.left(std::max(n, 0));
}

QString right_string(const QString& texto, int n)
{
  return texto.right(std::max(n, 0));
}

QString left_palabras_completas(const QString& texto, int n)
{
  const QStringView t = vista_corta(texto);
  if (n >= t.size()) return t.toString();
  if (n <= 0) return {};
  qsizetype k = n;
  // If the cut falls inside a word, it moves back to the separator before: 7 characters of "hola
  // mundo" give "hola". A first word longer than n leaves nothing.
  if (!es_caracter_separador(t[k - 1]) && !es_caracter_separador(t[k])) {
    while (k > 0 && !es_caracter_separador(t[k - 1])) --k;
  }
  return recortar(t.left(k), SOLO_BLANCOS).toString();
}

QString right_palabras_completas(const QString& texto, int n)
{
  const QStringView t = vista_corta(texto);
  const auto largo = t.size();
  if (n >= largo) return t.toString();
  if (n <= 0) return {};
  qsizetype k = n;
  // The same from the other end: 7 characters of "hola mundo" give "mundo".
  if (!es_caracter_separador(t[largo - k]) && !es_caracter_separador(t[largo - k - 1])) {
    while (k > 0 && !es_caracter_separador(t[largo - k])) --k;
  }
  return recortar(t.right(k), SOLO_BLANCOS).toString();
}

void extraer_palabras_string(const QString& texto, tlista_palabras& lista)
{
  constexpr int MAXIMO = 1000;
  lista.palabras.clear();
  const QStringView t = recortar(texto, CON_CONTROLES);
  for (qsizetype i = 0; i < t.size() && lista.numero() < MAXIMO;) {
    const auto principio = i;
    while (i < t.size() && !es_caracter_separador(t[i])) ++i;
    // A full stop right after a word stays with it: "Av. Mayor 3" gives "Av.", "Mayor" and "3".
    // Other separators are dropped, and a text that starts with a hyphen gives an empty first
    // word.
    const bool con_punto = i < t.size() && t[i] == u'.';
    lista.palabras += t.mid(principio, i - principio + (con_punto ? 1 : 0)).toString();
    while (i < t.size() && es_caracter_separador(t[i])) ++i;
  }
}

QString Format(const QString& texto, int ancho, int alineacion)
{
  ancho = std::min(ancho, LARGO_CORTO);
  if (ancho <= 0 || alineacion < 0 || alineacion > 3) return {};
  // A text too long is cut at its right end whatever the alignment.
  if (alineacion == 0 || texto.size() > ancho) return texto.leftJustified(ancho, u' ', true);
  if (alineacion == 3) return texto_centrado(texto, ancho);
  // What remains is right alignment: 2 fills with zeros, 1 with blanks.
  return texto.rightJustified(ancho, alineacion == 2 ? u'0' : u' ');
}

QString texto_centrado(const QString& texto, int ancho)
{
  const QString t = texto.left(LARGO_CORTO);
  if (t.size() >= ancho) return t;
  // An odd blank goes to the right: "abc" in 6 gets one before and two after. A text longer than
  // the width is not cut to it.
  return (QString((ancho - t.size()) / 2, u' ') + t).leftJustified(ancho, u' ').left(LARGO_CORTO);
}

QString repetir_texto(const QString& texto, int n)
{
  constexpr int MAXIMO = 255;
  // Limits both the number of repeats and the length of the result.
  return texto.left(LARGO_CORTO).repeated(std::clamp(n, 0, MAXIMO)).left(MAXIMO);
}

QString repetir_texto_string(const QString& texto, int n)
{
  return texto.repeated(std::max(n, 0));
}

// ---- Blanks and placeholders ----

QString quitar_blancos(const QString& texto)
{
  return texto.left(LARGO_CORTO).remove(u' ');
}

QString quitar_dobles_blancos(const QString& texto)
{
  const QStringView t = vista_corta(texto);
  QString resultado;
  resultado.reserve(t.size());
  for (qsizetype i = 0; i < t.size(); ++i) {
    // Of a run of blanks only the last is kept, at the end of the text as well.
    if (t[i] != u' ' || i + 1 == t.size() || t[i + 1] != u' ') resultado += t[i];
  }
  return resultado;
}

QString blancos_por_ceros(const QString& texto)
{
  return texto.left(LARGO_CORTO).replace(u' ', u'0');
}

void quitar_blancos_en_principio_y_final(QString& texto)
{
  texto = quitar_blancos_en_principio_y_final_funcion(texto);
}

void quitar_blancos_en_principio_y_final_string(QString& texto)
{
  texto = quitar_blancos_en_principio_y_final_funcion_string(texto);
}

QString quitar_blancos_en_principio_y_final_funcion(const QString& texto)
{
  return parte_de(texto, recortar(vista_corta(texto), SOLO_BLANCOS));
}

QString quitar_blancos_en_principio_funcion(const QString& texto)
{
  QStringView t = vista_corta(texto);
  while (t.startsWith(u' ')) t = t.mid(1);
  return t.toString();
}

QString quitar_blancos_en_principio_y_final_funcion_string(const QString& texto)
{
  return parte_de(texto, recortar(texto, CON_CONTROLES));
}

QString texto_quizas_vacio(const QString& texto)
{
  // A "<" in front marks a placeholder, which stands for no text.
  return texto.startsWith(u'<') ? QString() : left(texto, LARGO_CORTO);
}

QString leer_texto_quizas_vacio(const QString& texto, const QString& sustituto)
{
  return left(texto.isEmpty() ? sustituto : texto, LARGO_CORTO);
}

QString texto_quizas_cero(const QString& texto)
{
  // Only the exact text "0" becomes empty; "00" stays.
  return texto == u"0" ? QString() : left(texto, LARGO_CORTO);
}

// ---- Addresses ----

QString DejarCalleNumero(const QString& direccion)
{
  // In English the address comes back whole, without the usual cut in length.
  if (IdiomaEjecutable() == IDIOMA_INGLES) return direccion;
  const auto es_cifra = [](QChar c) { return c >= u'0' && c <= u'9'; };
  const auto numero = std::find_if(direccion.begin(), direccion.end(), es_cifra);
  // Keeps everything up to the end of the first number: "Calle Mayor 12, 3 B" gives "Calle Mayor
  // 12". Without a digit both searches stop at the end and the whole address stays.
  const auto fin = std::find_if_not(numero, direccion.end(), es_cifra);
  return left(direccion, int(fin - direccion.begin()));
}

QString QuitarCodigoPostal(const QString& poblacion)
{
  QStringView t = recortar(poblacion, CON_CONTROLES);
  const auto quitar_primera_palabra = [&t] {
    const auto blanco = t.indexOf(u' ');
    t = blanco < 0 ? QStringView() : t.mid(blanco + 1);
  };
  // The number goes first because the hyphen is looked for behind it: "28001 - Madrid" becomes "-
  // Madrid", then "Madrid". A number alone leaves an empty text.
  if (!t.isEmpty() && t[0] >= u'0' && t[0] <= u'9') quitar_primera_palabra();
  if (t.startsWith(u'-')) quitar_primera_palabra();
  return t.left(LARGO_CORTO).toString();
}
