// Articles and products as the windows offer them, and the words of carbonless papers.
#include "admin/claves.h"
#include "admin/servicios.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

void ordenar(QStringList& lista)
{
  // Duplicates are compared with their case, so "Azul" and "AZUL" both stay and end up side by
  // side.
  lista.removeDuplicates();
  lista.sort(Qt::CaseInsensitive);
}

// Takes the longest of the words that stands whole in the text out of it.
QString extraer_palabra(QString& texto, QStringList palabras)
{
  // Longest first, so that "azul claro" is found before "azul"; the stable sort keeps the given
  // order among equal lengths.
  std::ranges::stable_sort(palabras, std::ranges::greater{}, &QString::size);
  for (const QString& palabra : std::as_const(palabras)) {
    if (palabra.isEmpty()) continue;
    // The look-arounds keep "azul" from matching inside "azulado"; with Unicode properties
    // accented letters count as letters too, and escape makes signs in a word literal.
    const QRegularExpression busqueda(
        QStringLiteral("(?<!\\w)%1(?!\\w)").arg(QRegularExpression::escape(palabra)),
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    const auto donde = busqueda.match(texto);
    if (!donde.hasMatch()) continue;
    texto.remove(donde.capturedStart(), donde.capturedLength());
    texto = quitar_dobles_blancos(texto).trimmed();
    // Returns the spelling of the list, not that of the text.
    return palabra;
  }
  return {};
}

}

// A product is listed when one of the asked bits has its two letters in Atributos: TALONARIOS
// finds "TA". No bits give an empty list.
QStringList ProductosPorTipoTrabajo(int bits)
{
  static constexpr std::pair<int, const char*> letras[] = {{tipo_trabajo::GENERAL, "IG"},
                                                           {tipo_trabajo::PAGINADO, "IP"},
                                                           {tipo_trabajo::TALONARIOS, "TA"},
                                                           {tipo_trabajo::GRAN_FORMATO, "GF"},
                                                           {tipo_trabajo::REPROGRAFIA, "RE"}};
  const int codigo = indice_parte_relacion_por_nombre(rpro, QStringLiteral("Codigo"));
  const int atributos = indice_parte_relacion_por_nombre(rpro, QStringLiteral("Atributos"));
  QStringList productos;
  Recorrer(rpro, [&](const tvalor& v) {
    const QString atributos_producto = v.texto(atributos);
    if (std::ranges::any_of(letras, [&](const auto& tipo) {
          return (bits & tipo.first) && atributos_producto.contains(QString(tipo.second));
        }))
      productos += v.texto(codigo);
  });
  ordenar(productos);
  return productos;
}

QStringList ArticulosTinta()
{
  const int codigo = indice_parte_relacion_por_nombre(rar, QStringLiteral("Código"));
  const int atributos = indice_parte_relacion_por_nombre(rar, QStringLiteral("Atributos"));
  // Offered even if no article has an N; ordenar then sorts it in among the others.
  QStringList tintas{St(708)};
  Recorrer(rar, [&](const tvalor& v) {
    if (v.texto(atributos).contains(u'N')) tintas += v.texto(codigo);
  });
  ordenar(tintas);
  return tintas;
}

bool ArticuloEnPlantilla(const QString& codigo)
{
  const QString buscado = mayusculas(codigo);
  // Accepted without looking at the template, since ArticulosTinta offers it in any case.
  if (buscado == mayusculas(St(708))) return true;
  const TRegistro general(rti, QStringLiteral("Tipo"), QStringLiteral("GENERAL"));
  if (!general) {
    h_mensaje_key(St(12027));
    return false;
  }
  for (int i = 1; i <= 7; ++i)
    if (mayusculas(general.texto(QStringLiteral("Variable %1").arg(i))) == buscado) return true;
  return false;
}

QStringList LeerColoresCopiativos()
{
  QStringList colores;
  // Empty colours are skipped, so a place in the list need not be the number in the key.
  for (int i = 1; i <= 12; ++i)
    if (const QString color = LeerClaveGeneral(QStringLiteral("COPIATIVOS_COLOR_%1").arg(i)); !color.isEmpty())
      colores += color;
  return colores;
}

QStringList LeerTiposHojaCopiativos()
{
  // Empty texts keep their place here; extraer_palabra skips them.
  return {LeerClaveGeneral("COPIATIVOS_PRIMERA"), LeerClaveGeneral("COPIATIVOS_SEGUNDA"),
          LeerClaveGeneral("COPIATIVOS_TERCERA")};
}

void ExtraerColorTipoHojaCopiativo(QString& grado, QString& color, QString& posicion)
{
  // The colour goes first and the sheet is sought in what is left: with "Azul" and "CB"
  // configured, "CB azul 80" gives both and leaves "80".
  color = extraer_palabra(grado, LeerColoresCopiativos());
  posicion = extraer_palabra(grado, LeerTiposHojaCopiativos());
}
