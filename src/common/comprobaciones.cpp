#include "common/comprobaciones.h"

#include "common/campos.h"
#include "common/letras.h"
#include "common/palabras.h"
#include "common/textos.h"

bool email_anulado = false;

namespace
{

bool es_cifra(QChar c)
{
  return c >= u'0' && c <= u'9';
}

bool es_letra(QChar c)
{
  const QChar m = mayuscula_simple(c);
  return m >= u'A' && m <= u'Z';
}

bool es_de_nombre(QChar c)
{
  return es_letra(c) || es_cifra(c) || c == u'-' || c == u'.' || c == u'_';
}

QString quitar_extremos(const QString& texto)
{
  return quitar_blancos_en_principio_y_final_funcion_string(texto);
}

// The first letter and the next two consonants; the last letter stands in for a missing third.
QString iniciales_de_palabra(const QString& palabra)
{
  if (palabra.size() == 3) return palabra;
  QString iniciales = palabra.left(1);
  const auto consonante = [&palabra](qsizetype i) {
    while (i < palabra.size() - 1 && es_vocal(palabra[i])) ++i;
    return i;
  };
  const auto segunda = consonante(1);
  if (segunda >= palabra.size() - 1) return iniciales;
  iniciales += palabra[segunda];
  return iniciales + palabra[consonante(segunda + 1)];
}

}  // namespace

bool EMailValido(const QString& texto)
{
  const QString correo = texto.contains(u'<') ? coger_funcion(texto, u'<', u'>') : left(texto, LARGO_CORTO);
  const auto arroba = correo.lastIndexOf(u'@');
  const auto punto = correo.lastIndexOf(u'.');
  if (arroba <= 0 || punto < arroba || correo.startsWith(u'.')) return false;
  for (qsizetype i = 0; i < correo.size(); ++i) {
    const QChar c = correo[i];
    if (!es_de_nombre(c) && c != u'@' && !(c == u'+' && i < arroba)) return false;
  }
  const QStringView dominio = QStringView(correo).mid(punto + 1);
  return dominio.size() >= 2 && std::all_of(dominio.begin(), dominio.end(), es_letra) && !correo.startsWith(u'@') &&
         !correo.contains(u"..") && !correo.contains(u"@.");
}

bool NombreValido(const QString& texto)
{
  return std::all_of(texto.begin(), texto.end(), [](QChar c) { return c == u' ' || es_de_nombre(c); });
}

bool ContieneNumeros(const QString& texto)
{
  return std::any_of(texto.begin(), texto.end(), es_cifra);
}

QString AnadirQuizasCasilla(const QString& texto, bool anadir, bool detras)
{
  if (!anadir || texto.isEmpty()) return texto;
  const QString casilla = u'[' + QString(13, u' ') + u']';
  return detras ? texto + u' ' + casilla : casilla + u' ' + texto;
}

QString ComponerCodigoFacturaAlbaran(const QString& empresa, const QString& numero)
{
  return empresa + u'-' + Format(numero, std::clamp(int(numero.size()), 8, 10), 2);
}

QString CuatroLineasAString(const QString& linea1, const QString& linea2, const QString& linea3, const QString& linea4)
{
  QStringList lineas;
  for (const QString* linea : {&linea1, &linea2, &linea3, &linea4}) {
    const QString recortada = quitar_extremos(*linea);
    if (!recortada.isEmpty()) lineas += recortada;
  }
  return lineas.join(u' ');
}

// Read back with blanks between the lines, a text may only be cut where it has one: "29,7" would become "29, 7".
static QString hasta_un_blanco(const QString& texto, int ancho)
{
  return texto.size() <= ancho ? texto : quitar_extremos(texto.left(texto.lastIndexOf(u' ', ancho) + 1));
}

void StringACuatroLineas(const QString& texto, int ancho, QString& linea1, QString& linea2, QString& linea3,
                         QString& linea4)
{
  // Words are cut where one is longer than the line, or where the end would be lost otherwise.
  for (const bool enteras : {true, false}) {
    QString resto = quitar_extremos(texto);
    for (QString* linea : {&linea1, &linea2, &linea3, &linea4}) {
      *linea = enteras ? hasta_un_blanco(resto, ancho) : QString();
      if (linea->isEmpty()) *linea = left(resto, ancho);
      resto = quitar_extremos(resto.mid(linea->size()));
    }
    if (resto.isEmpty() || texto.size() > 4 * ancho) return;
  }
}

QString NumeroCuentaQuizasVacio(const QString& cuenta)
{
  const bool vacia = std::all_of(cuenta.begin(), cuenta.end(), [](QChar c) { return c == u'-' || c == u' '; });
  return vacia ? QString() : cuenta;
}

QString SemiocultarNumeroCuenta(const QString& cuenta)
{
  return cuenta.size() > 3 ? cuenta.chopped(4) + "****" : cuenta;
}

QString NormalizarNumerosTelefono(const QString& texto)
{
  const auto separa = [](QChar c) { return c == u' ' || c == u'(' || c == u')' || c == u'-' || c == u'.'; };
  QString resultado;
  resultado.reserve(texto.size());
  bool en_numero = false;
  QChar anterior;
  for (const QChar c : texto) {
    if (es_cifra(c)) {
      en_numero = !es_letra(anterior);
    } else if (en_numero && !separa(c)) {
      en_numero = false;
      if (separa(anterior)) resultado += anterior;
    }
    if (!en_numero || es_cifra(c)) resultado += c;
    anterior = c;
  }
  return resultado;
}

QString ExtraerInicialesEmpresa(const QString& nombre)
{
  QString clave = quitar_extremos(mayusculas(nombre));
  if (clave.isEmpty()) return {};
  if (clave.contains(u'(')) {
    const QString siglas = coger_funcion(clave, u'(', u')');
    if (siglas.size() == 2 || siglas.size() == 3) return siglas;
    clave = restar_texto(clave, u'(' + siglas + u')');
  }
  tlista_palabras lista;
  extraer_palabras_string(clave, lista);

  QStringList palabras = lista.palabras;
  while (!palabras.isEmpty() && palabras.last().size() == 2 && palabras.last().endsWith(u'.')) palabras.removeLast();
  if (palabras.size() > 3) {  // short words and abbreviations say little of a long name
    palabras.removeIf([](const QString& p) { return p.size() <= 3 || p.endsWith(u'.'); });
  }
  if (palabras.isEmpty()) palabras = lista.palabras;

  QString iniciales;
  if (palabras.size() == 1) {
    iniciales = iniciales_de_palabra(palabras[0]);
  } else {
    for (const QString& palabra : palabras.mid(0, 3)) iniciales += palabra.left(1);
  }
  return iniciales.isEmpty() ? "QVX" : iniciales;
}

QString GruposDeTres(const QString& texto)
{
  constexpr int LETRAS = 21;
  QString letras = dejar_solo_letras(mayusculas(texto.isEmpty() ? "QUORVEXPRINTINGWORKS" : texto));
  if (letras.isEmpty()) return {};
  letras.truncate(LETRAS - 1);
  for (qsizetype i = 0; letras.size() < LETRAS; ++i) letras += letras.at(i);
  QString grupos;
  for (int i = 0; i < LETRAS; i += 3) grupos += letras.mid(i, 3) + u' ';
  return grupos;
}

QString AnularEMail(const QString& texto)
{
  const auto arroba = texto.indexOf(u'@');
  email_anulado = arroba >= 0;
  if (!email_anulado) return texto;
  const auto de_correo = [](QChar c) { return es_de_nombre(c) || c == u'+' || c.isLetter(); };
  auto principio = arroba;
  while (principio > 0 && de_correo(texto[principio - 1])) --principio;
  auto fin = arroba + 1;
  while (fin < texto.size() && de_correo(texto[fin])) ++fin;
  return QString(texto).replace(texto.mid(principio, fin - principio), "xxxx#xxxx.xx");
}

QString AnularTodosEMails(const QString& texto)
{
  constexpr int MAXIMO = 1000;
  QString resultado = AnularEMail(texto);
  for (int i = 1; email_anulado && i < MAXIMO; ++i) resultado = AnularEMail(resultado);
  return resultado;
}

QString RistraLetrasString(const QString& texto)
{
  constexpr int LARGO = 50;
  auto* azar = QRandomGenerator::global();
  const int posibles = int(texto.size()) - (texto.size() > 25 ? 20 : 5);
  const int principio = posibles > 0 ? azar->bounded(posibles) : 0;
  QString ristra = coger_n(texto, principio, principio + 20);
  while (ristra.size() < LARGO) ristra += QChar(u'A' + azar->bounded(20));
  return minusculas(ristra);
}
