#include "common/pagina_codigos.h"

namespace
{
// Codes 0x80 to 0x9F; the undefined ones keep their number.
constexpr char16_t ALTOS[32] = {0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
                                0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
                                0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178};

constexpr std::array<char16_t, 256> Tabla()
{
  std::array<char16_t, 256> tabla{};
  for (int i = 0; i < 256; ++i) tabla[i] = i >= 0x80 && i < 0xA0 ? ALTOS[i - 0x80] : char16_t(i);
  return tabla;
}

bool EnPagina(QChar c)
{
  return c.unicode() < 0x80 || codigo_1252_alto(c.unicode()) >= 0;
}

// Marks of direction and the like, which come with texts copied from elsewhere.
bool Invisible(QChar c)
{
  return !EnPagina(c) && c.category() == QChar::Other_Format;
}
}

const std::array<char16_t, 256> caracteres_1252 = Tabla();

int codigo_1252_alto(char16_t caracter)
{
  if (caracter >= 0xA0 && caracter <= 0xFF) return caracter;
  for (int i = 0; i < 32; ++i)
    if (ALTOS[i] == caracter) return 0x80 + i;
  return -1;
}

QByteArray TextoABytes(const QString& texto)
{
  const QString de_pagina = TextoDePagina(texto);
  QByteArray bytes(de_pagina.size(), Qt::Uninitialized);
  char* destino = bytes.data();
  for (const QChar c : de_pagina) *destino++ = char(CodigoDeCaracter(c));
  return bytes;
}

QString BytesATexto(QByteArrayView bytes)
{
  QString texto(bytes.size(), Qt::Uninitialized);
  QChar* destino = texto.data();
  for (const char b : bytes) *destino++ = CaracterDeCodigo(uchar(b));
  return texto;
}

QString TextoDePagina(const QString& texto)
{
  if (std::all_of(texto.begin(), texto.end(), EnPagina)) return texto;
  QString resultado;
  resultado.reserve(texto.size());
  for (const QChar c : texto.normalized(QString::NormalizationForm_C)) {
    if (c.isLowSurrogate() || Invisible(c)) continue;  // one "?" for the pair
    resultado += EnPagina(c) ? c : c.isSpace() ? u' ' : QChar(u'?');
  }
  return resultado;
}

QString LetraSinSitio(const QString& texto)
{
  if (std::all_of(texto.begin(), texto.end(), EnPagina)) return {};
  const QString compuesto = texto.normalized(QString::NormalizationForm_C);
  const auto* letra = std::find_if(compuesto.begin(), compuesto.end(),
                                   [](QChar c) { return !EnPagina(c) && !c.isSpace() && !Invisible(c); });
  return letra == compuesto.end() ? QString()
                                  : compuesto.mid(letra - compuesto.begin(), letra->isHighSurrogate() ? 2 : 1);
}
