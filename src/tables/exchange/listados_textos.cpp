// Text files, and sections of them, in listings.
#include "common/Txt.h"
#include "tables/exchange/listados.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int maximo_linea = 255;

// The lines of a text file that callers may name without its ".txt"; none when there is no such file.
QStringList lineas_de_texto(const QString& fichero, const QString& traza, bool& ok)
{
  QString nombre = fichero;
  // The name as given comes first; the ending is tried just for names without a dot.
  if (!fexiste(nombre) && !nombre.contains(u'.')) nombre += u".txt"_s;
  ok = true;
  // A missing file is no error: ok stays true and the callers go on with no lines.
  if (!fexiste(nombre)) return {};
  QStringList lineas = LeerLineas(nombre, ok);
  if (!ok) d_track(traza);
  for (QString& linea : lineas) linea.truncate(maximo_linea);
  return lineas;
}

QStringList lineas_de_secciones(const QStringList& lineas, const QString& secciones, int banderas)
{
  const QString buscadas = mayusculas(secciones);
  // Everything is returned as it stands, headers included, and the flag about the general text is
  // not looked at.
  if (buscadas.contains(u"LISTAR_TODO"_s)) return lineas;
  QStringList tomadas;
  bool tomar = !(banderas & bandera_listado::SIN_TEXTO_GENERAL);
  for (int i = 0; i < lineas.size(); i++) {
    if (lineas[i].contains(u'[')) {  // a header; the line below it is text, whatever it holds
      // The brackets are part of the search, so a section CLIENT is not found in "[CLIENTE]". The
      // header itself is not taken.
      tomar = buscadas.contains(u'[' + mayusculas(coger_funcion(lineas[i], u'[', u']')) + u']');
      if (++i == lineas.size()) break;
    }
    if (tomar) tomadas << lineas[i];
  }
  return tomadas;
}
}  // namespace

void r_listado_listar_fichero(const QString& fichero, bool& ok)
{
  ok = false;
  if (!listado_abierto) return d_track(u"Eve 66470"_s);
  const QStringList lineas = lineas_de_texto(fichero, u"Eve 77470"_s, ok);
  for (const QString& linea : lineas) {
    // As a paragraph, a line wider than the listing is split instead of running over.
    r_listado_parrafo(linea, ok);
    if (!ok) return d_track(u"Eve 21216"_s);
  }
}

void r_listado_copiar_partes_fichero(const QString& destino, const QString& origen, const QString& secciones,
                                     int margen_izquierdo, int banderas, bool& ok)
{
  const QStringList lineas = lineas_de_texto(origen, u"Eve 477470"_s, ok);
  // A failed read ends here, before destino is touched.
  if (!ok) return;
  const QString margen(std::max(margen_izquierdo, 0), u' ');
  QByteArray contenido;
  for (const QString& linea : lineas_de_secciones(lineas, secciones, banderas)) {
    QString texto = margen + linea;
    // No listing need be open for a copy; one that is open lends its width, and longer lines are
    // cut, not split as in the listing functions.
    if (listado_abierto && texto.size() > listado_actual->ancho) {
      d_track(u"[Linea cortada]"_s);
      texto.truncate(listado_actual->ancho);
    }
    contenido += TextoABytes(texto) + "\r\n";
  }
  ok = ReemplazarArchivo(destino, contenido);
  if (!ok) d_track(u"Eve 177470"_s);
}

void r_listado_listar_partes_fichero(const QString& origen, const QString& secciones, int ultima_linea,
                                     int margen_izquierdo, int banderas, bool& ok)
{
  ok = false;
  if (!listado_abierto) return d_track(u"Eve 266470"_s);
  // Cleared on each call and set by the first line chosen, so afterwards it tells whether the
  // sections had any text.
  listado_actual->partes_listadas = false;
  const QStringList lineas = lineas_de_texto(origen, u"Eve 277470"_s, ok);
  const QString margen(std::max(margen_izquierdo, 0), u' ');
  for (const QString& linea : lineas_de_secciones(lineas, secciones, banderas)) {
    listado_actual->partes_listadas = true;
    // With ultima_linea 50, a line that finds 50 on the page goes to the next one. The test is
    // made once per source line, so a paragraph split in several may pass the limit; 0 or less
    // turns it off.
    if (ultima_linea > 0 && r_listado_numero_linea() >= ultima_linea) r_listado_saltar_pagina();
    // The margin is part of the paragraph, so if that is split just its first piece is indented.
    r_listado_parrafo(margen + linea, ok);
    if (!ok) return d_track(u"Eve 21216"_s);
  }
}
