/*
 * Builds new relations out of another's records, choosing them by a part's value, by a search or
 * by their place at the end. The functions that choose by a part look it up, have preparar make
 * the empty result, and then take one of two roads. With an index on the part they gather record
 * numbers and copy those records one by one; without one, or for a text contained in the part,
 * they test the records in a pass over the source. An empty source gives an empty result with ok
 * true. The options and the notice of too many records travel in global variables, so a caller
 * sets them just before the call and reads the notice just after it.
 */
#include "common/Txt.h"
#include "tables/search/buscador.h"
#include "tables/sharing/compartida.h"
#include "tables/records/pasadas.h"

// New relations with some of another's records.

bool copia_con_apuntar_completo = false;
bool copia_limitada_200 = false;
// Answer of the last extract by equal value or by list, which both clear it at their start. When
// it is true the new relation is 0 although ok is true, so callers have to look at it before they
// use the result. The other extracts leave it as it was.
bool copia_limite_superado = false;
bool espere_sin_progreso = false;

namespace
{
constexpr int limite_copia = 200;

// The one-shot options of an extract, taken at its beginning.
struct topciones {
  // Reading the flag also clears it, so an option is used up even when the extract ends early on
  // an error.
  bool limitada = std::exchange(copia_limitada_200, false);
  bool sin_progreso = std::exchange(espere_sin_progreso, false);
};

// Too many records is an outcome of its own and not an error: the part already copied is thrown
// away and ok stays as it was.
void superar_limite(trelacion& nueva)
{
  copia_limite_superado = true;
  r_eliminar(std::exchange(nueva, 0));
}

// Copies the records that a test accepts.
void extraer(trelacion& nueva, trelacion origen, const topciones& opciones, const char* codigo,
             const std::function<bool(const tvalor&)>& coincide, bool& ok)
{
  TAvance avance(St(10066), r_cardinal(origen));
  avance.con_ventana = avance.con_ventana && !opciones.sin_progreso;
  int copiados = 0;
  // The count goes up before it is compared: the 200th accepted record is still copied, and the
  // 201st stops a limited pass. Without the limit the count has no effect.
  const auto elegir = [&](tvalor& v) {
    if (!coincide(v)) return teleccion::dejar;
    return ++copiados > limite_copia && opciones.limitada ? teleccion::parar : teleccion::copiar;
  };
  r_copiar_pasada(nueva, origen, 0, avance, elegir, codigo, ok);
  // A limited extract gives all the matching records or none. Exactly 200 matches are kept; a
  // 201st discards the whole copy.
  if (ok && opciones.limitada && copiados > limite_copia) superar_limite(nueva);
}

// Checks the source and makes the empty result. False: the extract is finished, with ok as it should be.
bool preparar(trelacion& nueva, trelacion origen, const char* muerta, const char* vacia, bool& ok)
{
  // Both results get a value before the first check, so a caller that returns at once hands back 0
  // and false. When the source turns out empty, ok is already true from r_copiar_vacia.
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) {
    d_track(muerta);
    return false;
  }
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) {
    d_track("Eve 09376");
    return false;
  }
  if (!r_vacia(origen)) return true;
  if (vacia) d_track(vacia);
  r_descriptor(origen)->ninguno = true;
  return false;
}

// Answers -1 when the relation does not exist and 0 when it has no such part. Callers stop at 0
// but go on to preparar with -1, which then reports the missing relation under its own code.
int buscar_parte(trelacion r, const QString& parte)
{
  const int k = r_creada(r) ? indice_parte_relacion_por_nombre(r, parte.left(40)) : -1;
  if (k == 0) d_track("Eve 94357");
  return k;
}

bool con_indice(trelacion r, int parte)
{
  // The index attribute counts only for binary relations on disk; any other is read through.
  const auto& d = *r_descriptor(r);
  return d.disco && d.binario && d.parte(parte).atributos & atributo_parte::INDICE;
}

// Copies and extracts are written without indexes. One whose records are chosen by an indexed part gets them now.
bool completar_indices(trelacion r, int parte)
{
  const auto* tabla = r_compartida(r);
  const auto* indice = r_fichero_indice(r, parte);
  // An index is taken as complete when it has at least as many entries as there are records: 90
  // entries for 100 records lead to building, 100 do not.
  return tabla->de_varios || tabla->completos || (indice && indice->numero() >= r_cardinal(r)) ||
         construir_indices(r, {});
}

// The numbers of the records that hold a value, in index order.
bool registros_por_indice(trelacion r, int parte, const QString& valor, bool apuntar_completo, QList<int>& registros)
{
  // Points at one matching record first and then widens from the index cursor to its equals.
  // Numbers are added to the list without clearing it, so several values can be gathered in turn.
  // No match is a success that adds nothing.
  const QString nombre = r_descriptor(r)->parte(parte).nombre;
  bool ok = completar_indices(r, parte);
  if (!ok) return false;
  if (apuntar_completo)
    r_apuntar_por_valor_parte_igual(r, nombre, valor, ok);
  else
    r_indice_apuntar(r, nombre, valor, ok);
  if (!ok) d_track("Eve 38220");
  if (!ok || r_ninguno(r)) return ok;
  auto* indice = r_fichero_indice(r, parte);
  const int cursor = r_descriptor(r)->parte(parte).cursor_indice;
  const int apuntado = r_ordinal_valor_apuntado(r);
  // The cursor can be trusted for widening only if it stands inside the index and on the very
  // record that was pointed at.
  if (!indice || cursor >= indice->numero() || indice->registro(cursor) != apuntado) {
    registros << apuntado;  // found by reading: the index does not know it
    return true;
  }
  // Looks both ways, so it does not matter where in a run of equal keys the cursor stands. With
  // keys A B B B C and the cursor at position 2, the run is 1 to 3.
  int primero = cursor, ultimo = cursor;
  while (primero > 0 && indice->misma_clave(primero - 1, cursor)) --primero;
  while (ultimo + 1 < indice->numero() && indice->misma_clave(ultimo + 1, cursor)) ++ultimo;
  for (int i = primero; i <= ultimo; ++i) registros << indice->registro(i);
  return true;
}

// The copy keeps the order of the list, not that of the source's file. The source ends pointed at
// its first record, whether the copy worked or not.
void copiar_registros(trelacion& nueva, trelacion origen, const QList<int>& registros, bool& ok)
{
  TAvance avance(St(10066), int(registros.size()));
  ok = true;
  tvalor v;
  r_rewrite(nueva);
  for (qsizetype i = 0; ok && i < registros.size(); ++i) {
    avance.paso(int(i));
    r_seek(origen, registros[i]);
    // A record that cannot be read ends the loop through ok, so an incomplete copy never passes
    // for a result.
    ok = r_leer_valor_apuntado(origen, v);
    if (ok) r_write_valor(nueva, v, ok);
  }
  r_close(nueva);
  // Asked after r_close, since a failed write may come to light only when the pass is closed.
  ok = ok && !r_fallo(nueva);
  r_apuntar_primer_valor(origen);
  if (ok) return r_apuntar_primer_valor(nueva);
  d_track("Eve 65785");
  r_eliminar(std::exchange(nueva, 0));
}
}

void r_copiar_por_valor_parte_igual(trelacion& nueva, trelacion origen, const QString& parte, const QString& valor,
                                    bool& ok)
{
  const topciones opciones;
  const bool apuntar_completo = std::exchange(copia_con_apuntar_completo, false);
  copia_limite_superado = ok = false;
  const int k = buscar_parte(origen, parte);
  if (k == 0 || !preparar(nueva, origen, "Eve 543284", nullptr, ok)) return;
  const QString buscado = mayusculas(valor.left(maximo_longitud_parte));
  if (con_indice(origen, k)) {
    QList<int> registros;
    ok = registros_por_indice(origen, k, buscado, apuntar_completo, registros);
    if (!ok) return r_eliminar(std::exchange(nueva, 0));
    // The numbers are known before a record is copied, so going over the limit costs no copying
    // here.
    if (opciones.limitada && registros.size() > limite_copia) return superar_limite(nueva);
    return copiar_registros(nueva, origen, registros, ok);
  }
  const auto tipo = r_descriptor(origen)->parte(k).tipo;
  // Numeric parts are compared as numbers, so that different spellings of one number, such as 7
  // and 007, match. Other types are compared by key.
  if (tipo == ttipo_parte::ENTERO || tipo == ttipo_parte::REAL) {
    const double numero = textoan(buscado);
    return extraer(
        nueva, origen, opciones, "Eve 54850", [&](const tvalor& v) { return textoan(v.texto(k)) == numero; }, ok);
  }
  extraer(
      nueva, origen, opciones, "Eve 54850", [&](const tvalor& v) { return misma_clave(v.texto(k), buscado); }, ok);
}

void r_copiar_por_valor_parte_en(trelacion& nueva, trelacion origen, const QString& parte, const QString& texto,
                                 bool& ok)
{
  ok = false;
  const int k = buscar_parte(origen, parte);
  if (k == 0 || !preparar(nueva, origen, "Eve 543384", "Suc 98334", ok)) return;
  const QString buscado = mayusculas(texto.left(maximo_longitud_parte));
  // Explicit values take the place of the defaults that read the global flags. This extract has no
  // limit and leaves those flags untouched.
  topciones opciones{false, false};
  extraer(
      nueva, origen, opciones, "Eve 54850", [&](const tvalor& v) { return mayusculas(v.texto(k)).contains(buscado); },
      ok);
}

void r_copiar_por_valor_parte_incluye(trelacion& nueva, trelacion origen, const QString& parte, const QString& lista,
                                      bool& ok)
{
  const topciones opciones;
  copia_limite_superado = ok = false;
  const int k = buscar_parte(origen, parte);
  if (k == 0 || !preparar(nueva, origen, "Eve 543384", "Suc 98334", ok)) return;
  const QString buscado = mayusculas(lista.left(LARGO_CORTO));
  if (!con_indice(origen, k))
    return extraer(
        nueva, origen, opciones, "Eve 524850",
        [&](const tvalor& v) { return v.vacio(k) || buscado.contains(mayusculas(v.texto(k))); }, ok);

  QList<int> registros;
  // Records are gathered value by value: the copy follows the order of the list, and the order of
  // the index within a value. Empty entries between separators are skipped.
  for (const QString& valor : buscado.split(separador_partes, Qt::SkipEmptyParts)) {
    const auto antes = registros.size();
    ok = registros_por_indice(origen, k, valor.left(maximo_longitud_parte), false, registros);
    if (!ok) {
      d_track("Eve 0445376");
      return r_eliminar(std::exchange(nueva, 0));
    }
    if (opciones.limitada && registros.size() - antes > limite_copia) return superar_limite(nueva);
  }
  copiar_registros(nueva, origen, registros, ok);
}

void r_copiar_por_busqueda(trelacion& nueva, trelacion origen, const QString& partes, const QString& busqueda, bool& ok)
{
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return d_track("Eve 543384");
  const ttrabajo_bloqueado trabajo(origen);
  // The search is prepared before the empty result is made, so a search that is refused leaves
  // nothing to free.
  TBuscador buscador(origen, partes, busqueda, ok);
  if (!ok) return d_track("Eve 404702");
  if (!preparar(nueva, origen, "Eve 543384", "Suc 984334", ok)) return;
  TAvance avance(St(10284), r_cardinal(origen));
  avance.con_ventana = r_cardinal(origen) > 2000;
  avance.bloqueada = origen;
  r_copiar_pasada(
      nueva, origen, 0, avance, [&](tvalor& v) { return buscador.Acepta(v) ? teleccion::copiar : teleccion::dejar; },
      "Eve 54850", ok);
}

void r_copiar_ultimos_valores(trelacion& nueva, trelacion origen, int cuantos, bool& ok)
{
  const topciones opciones;
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return d_track("Eve 543384");
  const ttrabajo_bloqueado trabajo(origen);
  if (!preparar(nueva, origen, "Eve 543384", "Suc 9843342", ok)) return;
  // A negative count becomes 0, and a count above the total takes the whole table. Of 1000
  // records, 30 start at 970; of 50 records, 80 start at 0.
  const int total = r_cardinal(origen), desde = qMax(0, total - qMax(0, cuantos));
  TAvance avance(St(10284), total - desde);
  avance.con_ventana = cuantos >= 500 && !opciones.sin_progreso;
  avance.bloqueada = origen;
  r_copiar_pasada(
      nueva, origen, desde, avance, [](tvalor&) { return teleccion::copiar; }, "Eve 54850", ok);
}
