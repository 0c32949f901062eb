/*
 * Finds a record by the value of one part and leaves the table pointing at it. The searches turn
 * the part's name into its index, where 0 means unknown, and then test records one after another
 * until one matches. `ok` tells whether the search could be carried out and `ninguno` in the
 * descriptor whether it found nothing, so a search without a match can still end with `ok` true.
 * An empty table counts as such a case. The search for an equal value first tries likelier places
 * before it reads from the start.
 */
#include "common/Txt.h"
#include "tables/avance.h"
#include "tables/relacion.h"

// Seeks that read record after record.

namespace
{
using tcoincide = std::function<bool(const tvalor&)>;

// The record that holds a match from `desde` on; -1 when there is none. `ok` is false when a record could not be read.
int recorrer(trelacion r, int desde, int texto_espera, const tcoincide& coincide, bool& ok)
{
  const int total = r_cardinal(r);
  if (desde <= 0) {
    desde = 0;
    r_reset(r);
  } else {
    r_seek(r, desde);
    r_reset_en_valor_apuntado(r);
  }
  TAvance avance(St(texto_espera), total);
  int encontrado = -1;
  tvalor v;
  for (int i = desde; i < total && encontrado < 0; ++i) {
    avance.paso(i);
    if (!r_leer_siguiente_valor(r, v)) break;
    if (coincide(v)) encontrado = i;
  }
  r_close(r);
  // The loop also stops at a failed read, so finding nothing counts as an answer only if the table
  // reports no failure.
  ok = encontrado >= 0 || !r_fallo(r);
  return encontrado;
}

// Without a match the first record is pointed, so `ninguno` is what tells this from a match at
// record 0.
void apuntar_resultado(trelacion r, int encontrado)
{
  r_descriptor(r)->ninguno = encontrado < 0;
  if (encontrado >= 0)
    r_seek(r, encontrado);
  else
    r_apuntar_primer_valor(r);
}

bool es_numerica(const tdescriptor_parte& parte)
{
  return parte.tipo == ttipo_parte::ENTERO || parte.tipo == ttipo_parte::REAL;
}

// The sought value is converted once and kept in the function returned. Numeric parts compare as
// numbers, so the way a number is written does not matter; the others compare by key.
tcoincide igual_a(const tdescriptor_relacion& d, int parte, const QString& valor)
{
  if (es_numerica(d.parte(parte)))
    return [parte, n = textoan(valor)](const tvalor& v) { return textoan(v.texto(parte)) == n; };
  return [parte, clave = mayusculas(valor)](const tvalor& v) { return misma_clave(v.texto(parte), clave); };
}

// Quotes and work orders are numbered one by one: the record sought lies as far from the last as its number does.
// Returns where to begin reading.
int adivinar_por_numero(trelacion r, int parte, const QString& valor, const tcoincide& coincide, int& encontrado)
{
  const int total = r_cardinal(r), numero = textoae(valor);
  tvalor v;
  r_apuntar_ultimo_valor(r);
  if (!r_leer_valor_apuntado(r, v)) return 0;
  // With 100 records, the last numbered 1100 and 1090 sought, the guess is 99 - (1100 - 1090) =
  // 89. The 64-bit arithmetic keeps numbers far apart from overflowing.
  const qint64 supuesto = qint64(total) - 1 - (qint64(textoae(v.texto(parte))) - numero);
  r_seek(r, supuesto < 0 || supuesto >= total ? 0 : int(supuesto));
  if (!r_leer_valor_apuntado(r, v)) return 0;
  if (coincide(v)) encontrado = r_ordinal_valor_apuntado(r);
  // A lower number at the guessed place means that the one sought should come later, so reading
  // can begin there; otherwise it begins at 0. A direct hit is passed back in `encontrado`, and
  // the caller then skips the passes.
  return textoae(v.texto(parte)) < numero ? r_ordinal_valor_apuntado(r) : 0;
}

void apuntar_por_contenido(trelacion r, const QString& parte, const QString& texto, int minimo, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 54384");
  const int k = indice_parte_relacion_por_nombre(r, parte);
  if (k == 0) return d_track("Eve 54312");
  if (r_vacia(r)) {
    d->ninguno = ok = true;
    return;
  }
  const QString buscado = mayusculas(texto.left(maximo_longitud_parte));
  apuntar_resultado(r, recorrer(
                           r, 0, 10101,
                           [&](const tvalor& v) {
                             const QString valor = v.texto(k);
                             // An empty search text matches the first value that is long enough;
                             // with `minimo` 0 that is the first record.
                             return valor.size() >= minimo &&
                                    (buscado.isEmpty() || mayusculas(valor).contains(buscado));
                           },
                           ok));
}
}

void r_apuntar_por_valor_parte_igual_sin_indice(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 543212");
  const int k = indice_parte_relacion_por_nombre(r, parte);
  if (k == 0) {
    d_track("Eve 543127");
    d_track("[" + parte.left(40) + "]");
    return d_track("[" + d->nombre + "]");
  }
  if (r_vacia(r)) {
    d->ninguno = ok = true;
    return;
  }
  const QString buscado = valor.left(maximo_longitud_parte);
  const auto coincide = igual_a(*d, k, buscado);
  // A match at the pointed record ends the search without moving the cursor.
  tvalor v;
  // Often the same record is sought again.
  if (r_ordinal_valor_apuntado(r) >= 0 && r_leer_valor_apuntado(r, v) && coincide(v)) {
    d->ninguno = false;
    ok = true;
    return;
  }
  int encontrado = -1, desde = 0;
  const int total = r_cardinal(r);
  if ((r == rpr1 && k == 1) || (r == rot && k == 5)) {
    desde = adivinar_por_numero(r, k, buscado, coincide, encontrado);
  } else if ((r == ral || r == rfa || r == rpe) && k == 1 && total > 500) {
    // The latest documents are sought most.
    encontrado = recorrer(r, total - 100, 10296, coincide, ok);
  }
  // After a search of the last 100 records `desde` is still 0, so this pass covers the whole
  // table; after a guess it runs from the guessed place to the end.
  if (encontrado < 0) encontrado = recorrer(r, desde, 10296, coincide, ok);
  // Numbers that were typed by hand may stand out of order.
  if (encontrado < 0 && desde > 0) encontrado = recorrer(r, 0, 10296, coincide, ok);
  // A direct hit of the guess runs no pass, so `ok` would still be false.
  ok = ok || encontrado >= 0;
  apuntar_resultado(r, encontrado);
}

void r_apuntar_por_valor_parte_en(trelacion r, const QString& parte, const QString& texto, bool& ok)
{
  apuntar_por_contenido(r, parte, texto, 0, ok);
}

void r_apuntar_por_valor_parte_contiene(trelacion r, const QString& parte, const QString& texto, bool& ok)
{
  // Values shorter than six characters do not match, whatever text is sought.
  apuntar_por_contenido(r, parte, texto, 6, ok);
}

void r_apuntar_por_valor_parte_siguiente(trelacion r, const QString& parte, const QString& valor, int modo, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 455484");
  const int k = indice_parte_relacion_por_nombre(r, parte);
  if (k == 0) return d_track("Eve 458337");
  if (r_vacia(r)) {
    d->ninguno = ok = true;
    return;
  }
  // With an index on disk the next record comes from the index; `valor` and `modo` play no part,
  // and `igual` tells whether there was one.
  if (d->parte(k).atributos & atributo_parte::INDICE && d->disco) {
    r_indice_apuntar_siguiente(r, k, ok);
    d->ninguno = !d->igual;
    if (!ok) d_track("Eve 435420");
    return;
  }
  const QString buscado = mayusculas(valor.left(maximo_longitud_parte));
  // Reading begins at the pointed record itself, so a caller that wants a later one must have
  // moved on first.
  const int encontrado = recorrer(
      r, r_ordinal_valor_apuntado(r), 10296,
      [&](const tvalor& v) {
        const QString clave = mayusculas(v.texto(k));
        // Mode 1 wants the same text. Mode 2 looks the other way round, for a value contained in
        // the sought text: "C12" matches "ABC123", and so does an empty value. Other modes match
        // nothing.
        return modo == 1 ? clave == buscado : modo == 2 && (clave.isEmpty() || buscado.contains(clave));
      },
      ok);
  d->ninguno = encontrado < 0;
  if (encontrado >= 0) r_seek(r, encontrado);
}
