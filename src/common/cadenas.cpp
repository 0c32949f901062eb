/*
 * Serves the program's texts by number from strings.tsv, and the words for yes and no in the
 * language which that file names. The table is loaded once, at the first call of St or
 * IdiomaEjecutable. The arrays of day and month names stay empty until inicializar_txt copies them
 * out of it.
 */
#include "common/cadenas.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

std::array<QString, 7> nombres_dias_semana;
std::array<QString, 7> nombres_dias_semana_cortos;
// Indexed by month number, 1 to 12; inicializar_txt leaves entry 0 alone.
std::array<QString, 13> nombres_meses;
std::array<QString, 13> nombres_meses_cortos;
int tamano_letra_listas = 9;
int segundos_maximo_bucle = 10;

namespace
{
// strings.tsv, in UTF-8: number, tabulator, text. A text that begins or ends with a blank stands between double
// quotes. The line "# idioma" holds the language code.
struct TTabla {
  std::vector<QString> textos;
  int idioma = 0;
  TTabla();
};

QString SinComillas(const QString& texto)
{
  // Quotes go only when a blank stands just inside one of them: `" de "` loses them, `"abc"` keeps
  // them as part of the text.
  if (texto.size() < 3 || !texto.startsWith(u'"') || !texto.endsWith(u'"')) return texto;
  return texto[1] == u' ' || texto[texto.size() - 2] == u' ' ? texto.mid(1, texto.size() - 2) : texto;
}

TTabla::TTabla()
{
  bool ok = false;
  // Failure must not throw an error built with St here: that would enter Tabla again while its
  // static is still being made. A failed read is ignored instead.
  const QString contenido = QString::fromUtf8(LeerArchivo(carpeta_recursos() + u"/strings.tsv"_s, ok));
  for (const QStringView linea : QStringTokenizer(contenido, u'\n', Qt::SkipEmptyParts)) {
    const qsizetype corte = linea.indexOf(u'\t');
    if (corte < 0) continue;
    const QStringView valor = linea.mid(corte + 1);
    if (linea.startsWith(u"# idioma"_s)) idioma = valor.trimmed().toInt();
    bool es_numero = false;
    const uint numero = linea.left(corte).toUInt(&es_numero);
    // The "# idioma" line ends here too, as its first field is no number. The limit keeps a stray
    // number from growing the vector without bound.
    if (!es_numero || numero > 65535) continue;
    // Numbers skipped in the file become empty texts, which St treats as missing. Of two lines
    // with one number the later counts.
    if (numero >= textos.size()) textos.resize(numero + 1);
    textos[numero] = SinComillas(TextoDePagina(valor.toString()));
  }
}

const TTabla& Tabla()
{
  static const TTabla tabla;
  return tabla;
}

template <size_t N>
void Rellenar(std::array<QString, N>& nombres, size_t primero, int numero, int ancho)
{
  // Texts are numbered consecutively: seven days from 36 use 36 to 42, twelve months from 429 use
  // 429 to 440.
  for (size_t i = primero; i < N; ++i) nombres[i] = St(numero++).left(ancho);
}
}

QString St(int numero)
{
  const std::vector<QString>& textos = Tabla().textos;
  if (numero >= 0 && size_t(numero) < textos.size() && !textos[numero].isEmpty()) return textos[numero];
  // A missing text shows its number, such as "st(901)", so callers never get an empty one.
  return u"st("_s + QString::number(numero) + u')';
}

void inicializar_txt()
{
  Rellenar(nombres_dias_semana, 0, 36, 17);
  Rellenar(nombres_dias_semana_cortos, 0, 422, 2);
  Rellenar(nombres_meses, 1, 429, 10);
  Rellenar(nombres_meses_cortos, 1, 441, 3);
  if (servicios_interfaz.ancho_pantalla && servicios_interfaz.ancho_pantalla() < 900) tamano_letra_listas = 8;
  segundos_maximo_bucle = 10;
}

int IdiomaEjecutable()
{
  return Tabla().idioma;
}

QString booleanaSN(bool valor)
{
  return valor ? u"S"_s : u"N"_s;
}

QString booleanaSiNo(bool valor)
{
  // Code 0 also applies when the table names no language.
  switch (IdiomaEjecutable()) {
    case 0:
      return valor ? u"Si"_s : u"No"_s;
    case 1:
      return valor ? u"Sim"_s : u"Não"_s;
    case 3:
      return valor ? u"Sì"_s : u"No"_s;
    case 4:
      return valor ? u"Oui"_s : u"Non"_s;
    case 6:
      return valor ? u"Da"_s : u"Nu"_s;
    default:
      return valor ? u"Yes"_s : u"No"_s;
  }
}

bool SiNo_a_boolean(const QString& texto)
{
  // Whatever does not begin with N is true, even "0"; every negative word of booleanaSiNo begins
  // with N, so its results read back correctly.
  return !texto.isEmpty() && texto[0] != u'N' && texto[0] != u'n';
}
