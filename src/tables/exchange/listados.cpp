// The open listing: pages, headings and lines.
#include "tables/exchange/listados.h"

#include "common/Txt.h"
#include "tables/search/buscar.h"
#include "tables/records/datos.h"
#include "tables/exchange/puerto_impresora.h"
#include "tables/definition/tablas.h"
#include "tables/sharing/variables.h"

using namespace Qt::StringLiterals;

// The flag and listado_actual rise together; in r_listado_finalizar the flag drops first, so the
// object outlives it for the closing writes.
bool listado_abierto = false;
std::unique_ptr<tlistado> listado_actual;
tsecuencias_impresora secuencias_impresora;

namespace
{
constexpr int maximo_linea = 255;
constexpr int maximo_paginas = 999;
constexpr int maximo_cabeceras = 5;

// Not flushed to the disk: earlier pages are gone by now, and hundreds of flushes would take seconds.
void guardar_pagina(tlistado& l)
{
  // empezar_pagina calls this before it counts the new page, so the text goes out under the number
  // of the page just filled. With paginas still 0, at opening, the name is that of page 1, which
  // the real first page later overwrites.
  QFile fichero(RutaEscritura(r_listado_fichero(l.nombre, std::max(l.paginas, 1))));
  // Failure here is an exception, not an ok of false as on the printer.
  if (!fichero.open(QIODevice::WriteOnly) || fichero.write(l.pagina) != l.pagina.size() || !fichero.flush())
    throw ErrorES(St(901));
  l.pagina.clear();
}

bool escribir(tlistado& l, const QString& texto)
{
  // In file mode a line just joins the page in memory, so disk errors do not show here but in
  // guardar_pagina.
  const QByteArray linea = TextoABytes(texto) + "\r\n";
  if (!l.impresora) {
    l.pagina += linea;
    return true;
  }
  if (l.impresora->escribir(linea)) return true;
  d_track(u"Eve 265437"_s);
  d_track(u"Eve Impresora"_s);
  return false;
}

bool escribir_con_margen(tlistado& l, const QString& texto)
{
  // The limit of 255 is on the text alone: a margin of 5 and a text of 300 give a line of 260.
  return escribir(l, QString(std::max(l.margen_izquierdo, 0), u' ') + texto.left(maximo_linea));
}

bool escribir_secuencia(tlistado& l, const QString& secuencia, const QString& traza)
{
  // A sequence left empty counts as sent.
  if (secuencia.isEmpty() || escribir(l, secuencia)) return true;
  d_track(traza);
  return false;
}

QString modo_por_ancho(int ancho)
{
  // 80 columns take modo_normal, 81 to 132 modo_81, 133 to 196 modo_133, and 197 or more modo_197.
  if (ancho > 196) return secuencias_impresora.modo_197;
  if (ancho > 132) return secuencias_impresora.modo_133;
  return ancho > 80 ? secuencias_impresora.modo_81 : secuencias_impresora.modo_normal;
}

void abrir_impresora(tlistado& l, bool& ok)
{
  d_track(u"[Impresora]"_s);
  l.impresora = std::make_shared<TPuertoImpresora>();
  if (!l.impresora->abrir(puerto_impresora)) {
    d_track(u"Eve 154857"_s);
    // This destroys the object that l refers to, so neither this function nor its caller may touch
    // l afterwards; ok is still false from the caller.
    listado_actual.reset();
    listado_abierto = false;
    return;
  }
  ok = escribir_secuencia(l, secuencias_impresora.inicializacion, u"Eve 543857"_s) &&
       escribir_secuencia(l, modo_por_ancho(l.ancho), u"Eve 543227"_s);
}

void abrir_ficheros(tlistado& l, bool& ok)
{
  // Pages are counted by the files that exist. If five old pages stayed and the new listing had
  // two, it would seem to have five.
  if (fexiste(r_listado_fichero(l.nombre, 1))) {
    d_track(u"[Existe "_s + l.nombre + u']');
    d_track(u"[Eliminando]"_s);
    bool eliminado;
    r_listado_eliminar(l.nombre, eliminado);
  }
  // Writing an empty page 1 at once makes an unwritable folder show at opening, and gives a
  // listing without lines its file.
  guardar_pagina(l);
  ok = true;
}

// The lines that every page begins with. The line that started the page is counted already.
bool empezar_pagina(tlistado& l)
{
  // Every line written below adds one. With a top margin of 2, the system heading and 3 cabeceras,
  // linea ends at 8, the place of the caller's line.
  l.linea = 1;
  if (l.paginas >= maximo_paginas) {
    d_track(u"Eve 48223"_s);
    return false;
  }
  if (l.paginas > 0) {
    // The full page must leave before paginas grows: to its file, or out of the printer by a form
    // feed. The first page has nothing before it.
    if (!l.impresora)
      guardar_pagina(l);
    else if (!escribir(l, QString(QChar(u'\f'))))
      return d_track(u"Eve 54857"_s), false;
  }
  l.paginas++;
  d_track(u'[' + r_listado_fichero(l.nombre, l.paginas) + u']');

  QStringList lineas(std::max(l.margen_superior, 0), QString());
  if (l.banderas & bandera_listado::ENCABEZAMIENTO) {
    QString encabezamiento;
    // The heading takes two lines of the page, itself and a blank one.
    r_listado_encabezamiento_sistema(l.paginas, l.titulo, l.ancho, encabezamiento);
    lineas << encabezamiento << QString();
  }
  lineas << l.cabeceras;
  for (const QString& texto : std::as_const(lineas)) {
    // Written directly and not through r_listado_linea, which could start a page again from inside
    // this one.
    if (!escribir_con_margen(l, texto)) return false;
    l.linea++;
  }
  return true;
}
}  // namespace

void r_listado_inicializar(const QString& nombre, const QString& titulo, const QString&, int lineas_por_pagina,
                           int ancho, int margen_superior, int margen_izquierdo, int banderas, int, bool& ok)
{
  ok = false;
  const QString clave = mayusculas(nombre);
  const bool a_impresora = clave == mayusculas(puerto_impresora);
  if (a_impresora)
    r_listado_leer_secuencias_impresora();
  else if (!es_nombre_fichero(clave) || r_indice_relacion_por_nombre(clave) > 0)  // a table's indexes are named alike
    return d_track(u"Eve 47438"_s);
  // The name has been checked by now, so a refused one leaves the open listing as it was. How the
  // old listing closed does not affect ok.
  if (listado_abierto) {
    bool cerrado;
    r_listado_finalizar(cerrado);
  }

  listado_actual = std::make_unique<tlistado>();
  listado_abierto = true;
  tlistado& l = *listado_actual;
  l.nombre = clave.left(100);
  l.titulo = titulo.left(LARGO_CORTO);
  l.lineas_por_pagina = lineas_por_pagina;
  l.ancho = ancho;
  l.margen_superior = margen_superior;
  l.margen_izquierdo = margen_izquierdo;
  l.banderas = banderas;
  if (a_impresora)
    abrir_impresora(l, ok);
  else
    abrir_ficheros(l, ok);
  // Look at ok alone here: after a failed printer opening l no longer exists.
  if (ok) d_track(u"[Escribiendo]"_s);
}

void r_listado_cabecera(const QString& texto, bool& ok)
{
  ok = false;
  if (!listado_abierto) return d_track(u"Eve 23224"_s);
  tlistado& l = *listado_actual;
  if (l.cabeceras.size() >= maximo_cabeceras) return d_track(u"Eve 23874"_s);
  if (l.cabeceras.size() >= l.lineas_por_pagina) return d_track(u"Eve 21194"_s);
  // Headings are printed when a page starts, so one added in the middle of a page first appears on
  // the next.
  l.cabeceras << texto.left(maximo_linea);
  ok = true;
}

void r_listado_linea(const QString& texto, bool& ok)
{
  ok = false;
  if (!listado_abierto) return d_track(u"Eve 21134"_s);
  tlistado& l = *listado_actual;
  // With 60 lines per page, the line that finds linea at 59 becomes the 60th, and the one after it
  // starts a page. linea at 0 also falls through to a new page.
  if (l.linea > 0 && l.linea < l.lineas_por_pagina) {
    l.linea++;
  } else if (texto.isEmpty() && !(l.banderas & bandera_listado::LINEAS_VACIAS)) {
    // An empty line that would open a page is dropped and reported as written, so blank lines
    // between texts do not end up at the top of a page.
    ok = true;
    return;
  } else if (!empezar_pagina(l)) {
    return;
  }
  ok = escribir_con_margen(l, texto);
}

void r_listado_parrafo(const QString& texto, bool& ok)
{
  ok = false;
  if (!listado_abierto) return d_track(u"Eve 662470"_s);
  const int ancho = std::max(listado_actual->ancho, 1);
  QString resto = texto.left(LARGO_CORTO);
  while (resto.size() > ancho) {
    // The cut falls just after a separator, searched backwards. If a space is one, width 10 splits
    // "hola mundo feliz" into "hola ", "mundo " and "feliz".
    int corte = ancho - 1;
    while (corte > 1 && !es_caracter_separador(resto[corte - 1])) corte--;
    // With a width of 1 corte starts at 0; at least one character must go or the loop would not
    // end.
    corte = std::max(corte, 1);
    r_listado_linea(resto.left(corte), ok);
    resto.remove(0, corte);
  }
  r_listado_linea(resto, ok);
}

void r_listado_saltar_pagina()
{
  // The page changes when the next line arrives, so repeated jumps make one change and a jump at
  // the end leaves no blank page.
  if (listado_abierto) listado_actual->linea = 0;
}

void r_listado_goto_linea(int linea, bool& ok)
{
  ok = listado_abierto;
  // Fills up to the line before the wanted one: from 4 to 10 it writes 5 lines. A position already
  // passed writes nothing. The text is a space because r_listado_linea may drop an empty one.
  for (int i = linea - r_listado_numero_linea() - 1; ok && i > 0; i--) r_listado_linea(u" "_s, ok);
  if (!ok) d_track(u"Eve 48747"_s);
}

int r_listado_numero_linea()
{
  return listado_abierto ? listado_actual->linea : 0;
}

void r_listado_encabezamiento_sistema(int pagina, const QString& titulo, int ancho, QString& texto)
{
  texto = FechaAInterfaz(tiempo_sistema_dd_mm_aaaa());
  const QString numero = St(604) + QString::number(pagina);
  // The 2 keeps a space on either side of the title, which is what gets shortened when the width
  // is small.
  const QString corto = titulo.left(std::max(ancho - int(texto.size() + numero.size()) - 2, 0));
  // Centres the title on the whole width: with width 80, a date of 10 and a title of 20, (80 - 20)
  // / 2 - 10 gives 20 blanks, and the number gets the last 30 columns.
  const int blancos = (ancho - int(corto.size())) / 2 - int(texto.size());
  texto += QString(std::max(blancos, 1), u' ') + corto;
  texto += Format(numero, ancho - int(texto.size()), 1);
}

void r_listado_finalizar(bool& ok)
{
  ok = true;
  if (!listado_abierto) return;
  tlistado& l = *listado_actual;
  // Lowered before the last writes, so the listing counts as closed even if guardar_pagina throws.
  listado_abierto = false;
  if (l.impresora) {
    ok = escribir_secuencia(l, secuencias_impresora.finalizacion, u"Eve 543858"_s);
    // cerrar() stands first so that the port is closed even when the final sequence failed.
    ok = l.impresora->cerrar() && ok;
    if (!ok) d_track(u"Eve Impresora"_s);
  } else {
    // The last page has been in memory alone until now.
    guardar_pagina(l);
  }
  listado_actual.reset();
}

// As it is written: to find it in another case, the whole folder would be read.
QString r_listado_fichero(const QString& nombre, int pagina)
{
  return mayusculas(nombre) + u'.' + QString::number(pagina);
}

int r_listado_numero_paginas(const QString& nombre)
{
  int paginas = 0;
  while (fexiste(r_listado_fichero(nombre, paginas + 1))) paginas++;
  return paginas;
}

void r_listado_eliminar(const QString& nombre, bool& ok)
{
  ok = true;
  // From the last page down, so that a deletion cut short leaves pages 1 to n without a gap, and
  // they can still be counted.
  for (int pagina = r_listado_numero_paginas(nombre); pagina > 0; pagina--)
    eliminar_fichero_por_nombre(r_listado_fichero(nombre, pagina));
}

void r_listado_sacar(const QString&, int, int, int, bool&) {}

void r_listado_leer_secuencias_impresora()
{
  const auto leer = [](const QString& clave) { return pasar_a_string(var_read(u"printer.txt"_s, clave)); };
  // Filled by position: the order must be that of the fields in tsecuencias_impresora.
  secuencias_impresora = {leer(u"INICIALIZACION"_s), leer(u"MODO_NORMAL"_s), leer(u"MODO_81"_s),
                          leer(u"MODO_133"_s),       leer(u"MODO_197"_s),    leer(u"FINALIZACION"_s)};
}
