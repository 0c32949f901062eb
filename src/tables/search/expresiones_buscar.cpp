// Extracts and seeks by an expression.
#include "common/Txt.h"
#include "tables/records/copias.h"
#include "tables/search/expresiones.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
// Builds the tree for both searches below, so that the expression is parsed once and not for each
// record.
bool compilar(trelacion r, const QString& expresion, const QString& traza, texpresion& arbol)
{
  bool ok = false;
  r_eval_sacar_estructura(r, expresion, arbol, ok);
  if (ok) return true;
  // With no message from the builder, the caller's trace code alone tells which search failed.
  if (mensaje_error_expresion.isEmpty())
    d_track(traza);
  else
    h_mensaje_key(St(10292) + mensaje_error_expresion);
  return false;
}

// The records that satisfy the expression, in order, while `aceptar` wants more. False: a read failed.
template <typename Aceptar>
bool recorrer(trelacion r, const texpresion& arbol, const QString& mensaje, Aceptar aceptar)
{
  // A record that does not satisfy the expression answers true, which keeps the pass going; only a
  // satisfying one reaches `aceptar`.
  return r_recorrer(r, mensaje, [&](int numero, const tvalor& v) {
    bool ok;
    return r_eval_estructura(r, v, arbol, ok) <= 0 || aceptar(numero, v);
  });
}
}  // namespace

void r_copiar_por_expresion(trelacion& nueva, trelacion origen, const QString& expresion, bool& ok)
{
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return d_track(u"Eve 34784"_s);
  if (expresion.isEmpty()) {
    r_copiar(nueva, origen, ok);
    if (!ok) d_track(u"Eve 94885"_s);
    return;
  }
  texpresion arbol;
  if (!compilar(origen, expresion, u"Eve 350592"_s, arbol)) return;
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return d_track(u"Eve 55776"_s);
  // The empty copy is already the result here, and `ok` is still true from making it.
  if (r_vacia(origen)) {
    r_descriptor(origen)->ninguno = true;
    return;
  }

  r_rewrite(nueva);
  bool escrito = true;
  // A failed write ends the pass early, yet the pass itself may still count as read; hence
  // `escrito` is kept apart from `leido`.
  const bool leido = recorrer(origen, arbol, St(10066), [&](int, const tvalor& v) {
    r_write_valor(nueva, v, escrito);
    return escrito;
  });
  r_close(nueva);
  ok = leido && escrito && !r_fallo(nueva);
  if (ok) return r_apuntar_primer_valor(nueva);
  // A copy that is only partly written is removed, and the caller gets 0 instead of its number.
  d_track(leido ? u"Eve 29850"_s : u"Eve 58547"_s);
  r_eliminar(nueva);
  nueva = 0;
}

void r_apuntar_por_expresion(trelacion r, const QString& expresion, bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track(u"Eve 75784"_s);
  tdescriptor_relacion& d = *r_descriptor(r);
  if (expresion.isEmpty() || r_vacia(r)) {
    d.ninguno = r_vacia(r);
    r_apuntar_primer_valor(r);
    ok = true;
    return;
  }
  texpresion arbol;
  if (!compilar(r, expresion, u"Eve 423392"_s, arbol)) return;
  int encontrado = -1;
  // The first match ends the pass, so `encontrado` holds the lowest number, or -1 when no record
  // satisfies.
  ok = recorrer(r, arbol, St(10011), [&](int numero, const tvalor&) {
    encontrado = numero;
    return false;
  });
  if (!ok) return d_track(u"Eve 635547"_s);
  d.ninguno = encontrado < 0;
  // The pass leaves the first record pointed, so match 0 needs no seek, and without a match the
  // first record stays pointed with `ninguno` set.
  if (encontrado > 0) r_seek(r, encontrado);
}
