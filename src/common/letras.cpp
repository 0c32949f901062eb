#include "common/letras.h"

#include "common/cadenas.h"
#include "common/pagina_codigos.h"
#include "common/textos.h"

namespace
{

// What each code of Windows-1252 becomes. Old files also hold letters in their DOS codes, so these are folded too.
using Tabla = std::array<uchar, 256>;

constexpr Tabla tabla_igual()
{
  Tabla t{};
  for (size_t i = 0; i < t.size(); ++i) t[i] = uchar(i);
  return t;
}

constexpr void cambiar(Tabla& t, std::string_view de, uchar a)
{
  for (const char c : de) t[uchar(c)] = a;
}

constexpr void cambiar_una_a_una(Tabla& t, std::string_view de, std::string_view a)
{
  for (size_t i = 0; i < de.size(); ++i) t[uchar(de[i])] = uchar(a[i]);
}

constexpr Tabla tabla_clave(bool completa)
{
  Tabla t = tabla_igual();
  for (uchar c = 'a'; c <= 'z'; ++c) t[c] = uchar(c - 'a' + 'A');
  cambiar(t, "\x84\x85\xA0\xC1\xE0\xE1\xE4", 'A');
  cambiar(t, "\x82\x89\x8A\xC9\xE8\xE9\xEB", 'E');
  cambiar(t, "\x8B\x8D\xA1\xCD\xEC\xED\xEF", 'I');
  cambiar(t, "\x94\x95\xA2\xD3\xF2\xF3\xF6", 'O');
  cambiar(t, "\x81\x97\xA3\xDA\xF9\xFA\xFC", 'U');
  cambiar_una_a_una(t, "\xA4\xF1", "\xA5\xD1");
  if (completa) {
    cambiar(t, "\xE2\xE3", 'A');
    cambiar(t, "\xEA", 'E');
  }
  return t;
}

constexpr Tabla tabla_minusculas()
{
  Tabla t = tabla_igual();
  for (uchar c = 'A'; c <= 'Z'; ++c) t[c] = uchar(c - 'A' + 'a');
  cambiar_una_a_una(t, "\xC1\xC9\xCD\xD3\xDA\xD1", "\xE1\xE9\xED\xF3\xFA\xF1");
  cambiar_una_a_una(t, "\x8E\x90\x99\x9A\xA5", "\x84\x82\x94\x81\xA4");
  return t;
}

constexpr Tabla tabla_sin_acentos()
{
  Tabla t = tabla_igual();
  cambiar(t, "\xE0\xE1\xE2\xE4", 'a');
  cambiar(t, "\xE8\xE9\xEA\xEB", 'e');
  cambiar(t, "\xEC\xED\xEE\xEF", 'i');
  cambiar(t, "\xF2\xF3\xF4\xF6", 'o');
  cambiar(t, "\xF9\xFA\xFB\xFC", 'u');
  cambiar(t, "\xC0\xC1\xC2\xC4", 'A');
  cambiar(t, "\xC8\xC9\xCA\xCB", 'E');
  cambiar(t, "\xCC\xCD\xCE\xCF", 'I');
  cambiar(t, "\xD2\xD3\xD4\xD6", 'O');
  cambiar(t, "\xD9\xDA\xDB\xDC", 'U');
  return t;
}

constexpr Tabla tabla_dos_a_windows()
{
  Tabla t = tabla_igual();
  cambiar_una_a_una(
      t, "\xA0\x82\xA1\xA2\xA3\xA4\xA5\x84\x89\x8B\x94\x81\x85\x8A\x8D\x95\x97\x8E\x99\x9A\xED\x87\x80\xA7\xA6",
      "\xE1\xE9\xED\xF3\xFA\xF1\xD1\xE4\xEB\xEF\xF6\xFC\xE0\xE8\xEC\xF2\xF9\xC4\xD6\xDC\xD8\xE7\xC7\xBA\xAA");
  return t;
}

constexpr Tabla CLAVE = tabla_clave(true);
constexpr Tabla CLAVE_STRING = tabla_clave(false);
constexpr Tabla MINUSCULAS = tabla_minusculas();
constexpr Tabla SIN_ACENTOS = tabla_sin_acentos();
constexpr Tabla DOS_A_WINDOWS = tabla_dos_a_windows();

inline QChar por_tabla(QChar c, const Tabla& tabla)
{
  const uchar codigo = CodigoDeCaracter(c);
  const uchar nuevo = tabla[codigo];
  if (nuevo == codigo) return c;
  return nuevo < 0x80 ? QChar(char16_t(nuevo)) : CaracterDeCodigo(nuevo);
}

QString por_tabla(QStringView texto, const Tabla& tabla)
{
  QString resultado(texto.size(), Qt::Uninitialized);
  QChar* destino = resultado.data();
  for (const QChar c : texto) *destino++ = por_tabla(c, tabla);
  return resultado;
}

// Titles that keep their capitals.
bool titulo_invariable(QStringView texto)
{
  static constexpr QStringView INVARIABLES[] = {
      u"ID Operación", u"IDs de operación", u"ID Artículo", u"IDs de artículo", u"C/U", u"Base Imp.", u"SL", u"SLs"};
  if (texto.startsWith(u"H.") || texto.startsWith(u'%')) return true;
  if (std::find(std::begin(INVARIABLES), std::end(INVARIABLES), texto) != std::end(INVARIABLES)) return true;
  const QString dt = St(98);
  return texto.startsWith(dt) && (texto.size() == dt.size() || texto.mid(dt.size()) == u"s");
}

}  // namespace

QString mayusculas(const QString& texto)
{
  return por_tabla(vista_corta(texto), CLAVE);
}

QString mayusculas_string(const QString& texto)
{
  return por_tabla(texto, CLAVE_STRING);
}

QByteArray clave_comparacion(const QString& texto)
{
  const QStringView vista = vista_corta(texto);
  QByteArray clave(vista.size(), Qt::Uninitialized);
  char* destino = clave.data();
  for (const QChar c : vista) *destino++ = char(CLAVE[CodigoDeCaracter(c)]);
  return clave;
}

bool misma_clave(const QString& a, const QString& b)
{
  const QStringView va = vista_corta(a);
  const QStringView vb = vista_corta(b);
  return va.size() == vb.size() && std::equal(va.begin(), va.end(), vb.begin(), [](QChar x, QChar y) {
           return x == y || CLAVE[CodigoDeCaracter(x)] == CLAVE[CodigoDeCaracter(y)];
         });
}

QChar clave_caracter(QChar caracter)
{
  return por_tabla(caracter, CLAVE);
}

QString minusculas(const QString& texto)
{
  const QStringView vista = vista_corta(texto);
  if (vista.isEmpty() || titulo_invariable(vista)) return vista.toString();
  for (const QStringView principio : {u"Valor ", u"Valores ", u"Importe ", u"Importes "}) {
    if (vista.startsWith(principio)) return por_tabla(vista[0], MINUSCULAS) + vista.mid(1).toString();
  }
  return por_tabla(vista, MINUSCULAS);
}

bool es_minusculas(QChar caracter)
{
  return CodigoDeCaracter(caracter) > 'Z';
}

QString primera_mayuscula(const QString& texto)
{
  if (texto.isEmpty()) return texto;
  return por_tabla(texto[0], CLAVE_STRING) + minusculas(vista_corta(texto).mid(1).toString());
}

QString quitar_acentos(const QString& texto)
{
  return por_tabla(texto, SIN_ACENTOS);
}

QString quitar_simbolos(const QString& texto)
{
  const QString anno = QStringLiteral("AÑO");
  QString resultado = texto;
  for (QChar& c : resultado) {
    switch (c.unicode()) {
      case u'º':
        c = u'o';
        break;
      case u'ª':
        c = u'a';
        break;
      case u'ñ':
      case u'Ñ':
        if (!tenm(anno, resultado)) c = c == u'ñ' ? u'n' : u'N';
        break;
      default:
        break;
    }
  }
  return resultado;
}

QString dejar_solo_letras(const QString& texto)
{
  QString resultado;
  for (const QChar c : vista_corta(texto)) {
    const char16_t u = c.unicode();
    if ((u >= u'0' && u <= u'9') || (u >= u'A' && u <= u'Z') || (u >= u'a' && u <= u'z') || u == u'Ñ' || u == u'ñ') {
      resultado += c;
    }
  }
  return resultado;
}

QString texto_a_word(const QString& texto)
{
  return por_tabla(vista_corta(texto), DOS_A_WINDOWS);
}
