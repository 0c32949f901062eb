#pragma once
#include <QByteArray>
#include <QString>
#include <array>

// Texts in memory hold only characters of Windows-1252, files hold its bytes: one character, one byte. The five
// bytes that the code page leaves undefined stand for the control characters of the same number, so any file
// reads and writes back unchanged.

extern const std::array<char16_t, 256> caracteres_1252;
int codigo_1252_alto(char16_t caracter);  // of a character from U+0080 on; -1 when the code page lacks it

inline QChar CaracterDeCodigo(uchar codigo)
{
  return QChar(caracteres_1252[codigo]);
}
// The byte of a character; "?" for one that the code page lacks.
inline uchar CodigoDeCaracter(QChar c)
{
  if (c.unicode() < 0x80) return uchar(c.unicode());
  const int codigo = codigo_1252_alto(c.unicode());
  return codigo < 0 ? '?' : uchar(codigo);
}

QByteArray TextoABytes(const QString& texto);
QString BytesATexto(QByteArrayView bytes);

// Text from outside (typed, pasted, system) as this program holds it: composed characters, "?" for what the code
// page lacks. Costs next to nothing when there is nothing to replace.
QString TextoDePagina(const QString& texto);

// The first letter of a text that the code page lacks; empty: it can be stored as it is.
QString LetraSinSitio(const QString& texto);
