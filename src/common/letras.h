#pragma once
// Letters: comparison keys, case and accents.
//
// Short routines (here and in the other headers of texts) cut their arguments and results to LARGO_CORTO
// characters; those named _string, and those marked "long", take texts of any length.
#include <QByteArray>
#include <QString>

inline constexpr int LARGO_CORTO = 250;
inline QStringView vista_corta(const QString& texto)
{
  return QStringView(texto).left(LARGO_CORTO);
}

// The comparison key: accents folded, upper case. It is as long as the text, so positions agree.
QString mayusculas(const QString& texto);
// The same with a narrower set of accents (â, ã and ê stay).
QString mayusculas_string(const QString& texto);
// The key of `mayusculas` as bytes of the code page: for index entries, sorting and look-ups.
QByteArray clave_comparacion(const QString& texto);
// Whether both texts have the same comparison key, without making the keys.
bool misma_clave(const QString& a, const QString& b);
// The same of one character, and its upper case when it is one of a to z.
QChar clave_caracter(QChar caracter);
inline QChar mayuscula_simple(QChar c)
{
  return c >= u'a' && c <= u'z' ? QChar(char16_t(c.unicode() - 0x20)) : c;
}

QString minusculas(const QString& texto);
bool es_minusculas(QChar caracter);
QString primera_mayuscula(const QString& texto);
QString quitar_acentos(const QString& texto);   // long
QString quitar_simbolos(const QString& texto);  // long
QString dejar_solo_letras(const QString& texto);
QString texto_a_word(const QString& texto);
