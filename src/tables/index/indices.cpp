#include "tables/index/indices.h"

#include "common/Txt.h"
#include "tables/sharing/compartida.h"
#include "tables/relacion.h"

// Entries of single records, seeks and walks. Whole indexes are built in indices_rehacer.cpp.

namespace
{
QString fichero_de(trelacion r, int parte)
{
  return r_fichero(r, "." + QString::number(parte));
}

bool con_indice(const tdescriptor_relacion& d, int parte)
{
  return parte >= 1 && parte <= d.numero_partes() && d.parte(parte).atributos & atributo_parte::INDICE;
}

// Only relations with a binary data file have indexes; for others there is nothing to do.
bool sin_indices(const tdescriptor_relacion& d, const char* codigo_texto)
{
  if (d.disco && !d.binario) d_track(codigo_texto);
  return !d.disco || !d.binario;
}

// A change to an index that did not reach its file whole, or could not begin, leaves the table to be mended: its record
// is written already.
bool indice_cambiado(trelacion r, bool bien)
{
  if (!bien) r_compartida(r)->rota = true;
  return bien;
}

void anadir_entrada(trelacion r, int parte, const tclave_indice& clave, int registro, bool& ok)
{
  ok = clave.vacia();
  if (ok) return;
  auto* indice = r_fichero_indice(r, parte);
  if (!indice) return indice_cambiado(r, false), d_track("Eve 19198");
  // A record has one entry: one that stands there already was left by a repair.
  int i = indice->encontrar(clave, registro);
  ok = i >= 0;
  if (!ok) {
    i = indice->lugar(clave, registro);
    ok = indice_cambiado(r, indice->insertar(i, clave, registro));
  }
  r_descriptor(r)->parte(parte).cursor_indice = i;
  if (!ok) d_track("Eve 66532");
}

tclave_indice clave_de_parte(const tdescriptor_relacion& d, int parte, const tvalor& v)
{
  return clave_de_registro(d.parte(parte).tipo, v.bytes(parte).left(d.parte(parte).longitud));
}

void quitar_entrada(trelacion r, int parte, const tclave_indice& clave, bool& ok)
{
  auto& d = *r_descriptor(r);
  ok = clave.vacia();
  if (ok) return;
  auto* indice = r_fichero_indice(r, parte);
  if (!indice) return indice_cambiado(r, false), d_track("Eve 33320");
  int i = indice->encontrar(clave, d.registro);
  // Earlier versions could save a record with another value and leave its index behind.
  if (i < 0) i = indice->encontrar(d.registro);
  ok = i < 0;
  if (ok) return;
  d.parte(parte).cursor_indice = i;
  ok = indice_cambiado(r, indice->quitar(i));
  if (!ok) d_track("Eve 55398");
}

// Where the sought value stands among the entries, as callers know it from the files' first days: -1 below the
// first, the entry count above the last, an entry with that key, or else the last one below it. Then `leida` is the
// first entry above.
int buscar(const tfichero_indice& indice, const torden_clave& buscada, int& leida)
{
  const int n = indice.numero();
  leida = 0;
  if (n == 0 || buscada == indice.orden(0)) return 0;
  if (buscada < indice.orden(0)) return -1;
  leida = n - 1;
  if (buscada == indice.orden(n - 1)) return n - 1;
  if (buscada > indice.orden(n - 1)) return n;
  int bajo = 0, alto = n - 1;
  while (alto - bajo > 1) {
    const int medio = bajo + (alto - bajo) / 2;
    if (indice.orden(medio) == buscada) return leida = medio;
    (indice.orden(medio) < buscada ? bajo : alto) = medio;
  }
  leida = alto;
  return bajo;
}

bool es_igual(ttipo_parte tipo, const QString& valor, const QString& buscado)
{
  if (tipo == ttipo_parte::ENTERO || tipo == ttipo_parte::REAL) return textoan(valor) == textoan(buscado);
  return misma_clave(valor, buscado);
}

// The codes that each direction of a walk traces.
struct tcodigos_paso {
  const char *muerta, *sin_indice, *sin_fichero, *ilegible;
};

// One step through an index, wrapping round at its ends.
void dar_paso(trelacion r, int parte, int paso, const tcodigos_paso& codigos, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track(codigos.muerta);
  d->igual = false;
  if (r_vacia(r)) {
    d->ninguno = ok = true;
    return;
  }
  if (!con_indice(*d, parte)) return d_track(codigos.sin_indice);
  auto* indice = r_fichero_indice(r, parte);
  if (!indice) return d_track(codigos.ilegible);
  const int n = indice->numero();
  if (n == 0) return d_track(codigos.sin_fichero);

  int& cursor = d->parte(parte).cursor_indice;
  const int antes = cursor;
  cursor += paso;
  const bool vuelta = cursor < 0 || cursor >= n;
  if (vuelta) cursor = paso > 0 ? 0 : n - 1;
  d->ninguno = false;
  d->igual = !vuelta && antes >= 0 && antes < n && indice->misma_clave(antes, cursor);
  r_seek(r, indice->registro(cursor));
  ok = true;
}
}

bool renumerar_indices(trelacion r, const std::vector<int>& numeros)
{
  const auto* d = r_descriptor(r);
  bool ok = true;
  for (int parte = 1; parte <= d->numero_partes(); ++parte) {
    if (!con_indice(*d, parte)) continue;
    auto* indice = r_fichero_indice(r, parte);
    if (indice && !indice->existe()) continue;
    ok = indice_cambiado(r, indice && indice->renumerar(numeros)) && ok;
  }
  return ok;
}

void r_indice_apuntar_interna(trelacion r, int parte, const QString& valor, int& registro, int& posicion, bool& ok)
{
  ok = false;
  auto* indice = r_fichero_indice(r, parte);
  if (!indice || !indice->existe()) return d_track("Eve 32832");
  int leida = 0;
  posicion = buscar(*indice, orden_de_texto(r_descriptor(r)->parte(parte).tipo, mayusculas(valor)), leida);
  registro = indice->numero() == 0 ? 0 : indice->registro(leida);
  ok = true;
}

void r_indice_anadir_valor_parte(trelacion r, int parte, const QString& valor, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d || parte < 1 || parte > d->numero_partes()) return d_track("Eve 22470");
  const TCambio cambio(r);
  anadir_entrada(r, parte, clave_de_registro(d->parte(parte).tipo, TextoABytes(valor)), d->registro, ok);
}

void r_indice_anadir_valor_apuntado(trelacion r, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 44470");
  ok = sin_indices(*d, "Suc 54393") || !r_indice_alguna_parte(r);
  if (ok) return;
  tvalor v;
  if (r_leer_valor_apuntado(r, v)) return r_indice_anadir_valor(r, v, ok);
  d_track("Eve 54398");
}

// Whether each key of the pointed record stands in its index; the cursors then point there.
static bool estan_todas(trelacion r, const tvalor& v)
{
  auto& d = *r_descriptor(r);
  for (int parte = 1; parte <= d.numero_partes(); ++parte) {
    const auto clave = con_indice(d, parte) ? clave_de_parte(d, parte, v) : tclave_indice();
    if (clave.vacia()) continue;
    const auto* indice = r_fichero_indice(r, parte);
    const int i = indice ? indice->encontrar(clave, d.registro) : -1;
    if (i < 0) return false;
    d.parte(parte).cursor_indice = i;
  }
  return true;
}

void r_indice_anadir_valor(trelacion r, const tvalor& v, bool& ok)
{
  const auto* d = r_descriptor(r);
  ok = estan_todas(r, v);
  if (ok) return;
  const TCambio cambio(r);
  ok = true;
  for (int parte = 1; ok && parte <= d->numero_partes(); ++parte)
    if (con_indice(*d, parte)) anadir_entrada(r, parte, clave_de_parte(*d, parte, v), d->registro, ok);
  if (!ok) d_track("Eve 54398");
}

void r_indice_leer_apuntador_parte(trelacion r, int parte, int& registro, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 55540");
  const auto* indice = r_fichero_indice(r, parte);
  if (!indice) return d_track("Eve 55844");
  const int cursor = d->parte(parte).cursor_indice;
  if (cursor < 0 || cursor >= indice->numero()) {
    d_track("Eve 76544");
    return d_track("[" + QString::number(cursor) + "]");
  }
  registro = indice->registro(cursor);
  ok = true;
}

void r_indice_eliminar_valor_apuntado_parte(trelacion r, int parte, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 54540");
  const TCambio cambio(r);
  auto* indice = r_fichero_indice(r, parte);
  const int cursor = indice ? d->parte(parte).cursor_indice : -1;
  if (cursor < 0 || cursor >= indice->numero()) return d_track("Eve 53844");
  ok = indice_cambiado(r, indice->quitar(cursor));
  if (!ok) d_track("Eve 90332");
}

void r_indice_eliminar_valor_apuntado(trelacion r, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 53470");
  ok = sin_indices(*d, "Suc 55393");
  if (ok || r_vacia(r)) return;
  ok = !r_indice_alguna_parte(r);
  if (ok) return;
  const TCambio cambio(r);
  tvalor v;
  if (!r_leer_valor_apuntado(r, v)) return;
  ok = true;
  // Every index is visited, also when an earlier one lacked its entry.
  for (int parte = 1; ok && parte <= d->numero_partes(); ++parte)
    if (con_indice(*d, parte)) quitar_entrada(r, parte, clave_de_parte(*d, parte, v), ok);
}

bool r_tiene_claves(trelacion r, const tvalor& v)
{
  const auto* d = r_descriptor(r);
  for (int parte = 1; d && parte <= d->numero_partes(); ++parte)
    if (con_indice(*d, parte) && !v.vacio(parte)) return true;
  return false;
}

void r_indice_cambiar_valor_apuntado(trelacion r, const tvalor& antes, const tvalor& despues, bool& ok)
{
  const auto& d = *r_descriptor(r);
  ok = true;
  for (int parte = 1; ok && parte <= d.numero_partes(); ++parte) {
    if (!con_indice(d, parte)) continue;
    const auto vieja = clave_de_parte(d, parte, antes), nueva = clave_de_parte(d, parte, despues);
    if (vieja.bytes == nueva.bytes) continue;
    quitar_entrada(r, parte, vieja, ok);
    if (ok) anadir_entrada(r, parte, nueva, d.registro, ok);
  }
}

void r_indice_apuntar(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 53470");
  d->ninguno = true;
  const int k = indice_parte_relacion_por_nombre(r, parte);
  if (k == 0) return d_track("Eve 53443");
  if (!con_indice(*d, k)) return d_track("Eve 43847");
  const int registros = r_cardinal(r);
  auto* indice = registros > 0 ? r_fichero_indice(r, k) : nullptr;
  if (registros == 0 || (registros == 1 && indice && indice->numero() == 0)) {
    ok = true;
    return r_apuntar_primer_valor(r);
  }
  if (!indice) return d_track("Eve 19198");
  ok = true;
  if (indice->numero() == 0) {
    d_track("Suc 554165");
    return d_track(parte);
  }

  const QString buscado = mayusculas(valor.left(maximo_longitud_parte));
  int leida = 0;
  const int posicion = buscar(*indice, orden_de_texto(d->parte(k).tipo, buscado), leida);
  if (posicion < 0 || posicion >= registros) return;
  d->parte(k).cursor_indice = posicion;
  r_seek(r, indice->registro(leida));
  tvalor v;
  ok = r_leer_valor_apuntado(r, v);
  d->ninguno = !ok || !es_igual(d->parte(k).tipo, v.texto(k), buscado);
}

void r_indice_apuntar_primero_valor(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  r_indice_apuntar(r, parte, valor, ok);
  if (!ok) return d_track("Eve 3354320");
  if (r_ninguno(r)) return;
  const int k = indice_parte_relacion_por_nombre(r, parte);
  const auto* indice = r_fichero_indice(r, k);
  int& cursor = r_descriptor(r)->parte(k).cursor_indice;
  if (!indice || cursor >= indice->numero()) {
    ok = false;
    return d_track("Eve 547440");
  }
  while (cursor > 0 && indice->misma_clave(cursor - 1, cursor)) --cursor;
  r_descriptor(r)->igual = false;
  r_seek(r, indice->registro(cursor));
}

void r_indice_apuntar_primero(trelacion r, int parte, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 254370");
  d->igual = false;
  if (r_vacia(r)) {
    d->ninguno = ok = true;
    return;
  }
  if (!con_indice(*d, parte)) return d_track("Eve 254847");
  const auto* indice = r_fichero_indice(r, parte);
  if (!indice) return d_track("Eve 256432");
  if (indice->numero() == 0) return d_track("Eve 252225");
  d->parte(parte).cursor_indice = 0;
  r_seek(r, indice->registro(0));
  ok = true;
}

void r_indice_apuntar_siguiente(trelacion r, int parte, bool& ok)
{
  dar_paso(r, parte, 1, {"Eve 54370", "Eve 54847", "Eve 52225", "Eve 56432"}, ok);
}

void r_indice_apuntar_anterior(trelacion r, int parte, bool& ok)
{
  dar_paso(r, parte, -1, {"Eve 54370", "Eve 65447", "Eve 54325", "Eve 56342"}, ok);
}

void r_indice_eliminar(trelacion r, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 54370");
  ok = sin_indices(*d, "Suc 54893") || !r_indice_alguna_parte(r);
  if (ok) return;
  const TCambio cambio(r);
  ok = true;
  for (int parte = 1; ok && parte <= d->numero_partes(); ++parte) {
    if (!con_indice(*d, parte)) continue;
    auto* indice = r_fichero_indice(r, parte);
    ok = indice && indice_cambiado(r, indice->borrar());
    if (ok) continue;
    d_track("Eve 38839");
    d_track(fichero_de(r, parte));
  }
}

bool r_indice_falta_algun_fichero(trelacion r, quint32 atributos)
{
  const auto* d = r_descriptor(r);
  if (!d || r_vacia(r)) return false;
  for (int parte = 1; parte <= d->numero_partes(); ++parte)
    if (con_indice(*d, parte) && d->parte(parte).atributos & atributos && !fexiste(fichero_de(r, parte))) return true;
  return false;
}

bool r_indice_faltan_todos_ficheros(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (!d || r_vacia(r)) return false;
  bool alguna = false;
  for (int parte = 1; parte <= d->numero_partes(); ++parte) {
    if (!con_indice(*d, parte)) continue;
    if (fexiste(fichero_de(r, parte))) return false;
    alguna = true;
  }
  return alguna;
}

// How many entries there are more than records. False: there is nothing to compare, and `incorrecto` is the answer.
static bool diferencia_indice(trelacion r, int parte, int& diferencia, bool& incorrecto)
{
  incorrecto = false;
  const auto* d = r_descriptor(r);
  if (!d || d->atributos & atributo_relacion::LOCAL) return false;
  incorrecto = !fexiste(r_fichero(r, ".vab"));
  if (incorrecto) return false;
  const int registros = r_cardinal(r);
  const auto* indice = r_fichero_indice(r, parte);
  incorrecto = registros > 0 && (!indice || !indice->existe() || !indice->ordenado());
  if (incorrecto || !indice || !indice->existe()) return false;
  diferencia = indice->numero() - registros;
  return true;
}

bool r_indice_tamano_indice_incorrecto(trelacion r, int parte)
{
  int diferencia = 0;
  bool incorrecto;
  return diferencia_indice(r, parte, diferencia, incorrecto) ? diferencia != 0 : incorrecto;
}

bool r_indice_tamano_indice_incorrecto_diferencia(trelacion r, int parte, int tolerancia)
{
  int diferencia = 0;
  bool incorrecto;
  if (!diferencia_indice(r, parte, diferencia, incorrecto)) return incorrecto;
  return -diferencia > tolerancia || diferencia > 100;
}

bool r_indice_alguna_parte(trelacion r)
{
  return r_indice_primera_parte_con_indice(r) > 0;
}

int r_indice_primera_parte_con_indice(trelacion r)
{
  const auto* d = r_descriptor(r);
  for (int parte = 1; d && parte <= d->numero_partes(); ++parte)
    if (con_indice(*d, parte)) return parte;
  return 0;
}

void r_reset_cursor_campo(trelacion r)
{
  if (auto* d = r_descriptor(r)) d->cursor_campo = qMax(1, d->cursor_campo_inicial);
}

bool r_algun_valor_parte_modificado(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d && std::any_of(d->partes.begin(), d->partes.end(), [](const auto& parte) { return parte.modificado; });
}

int r_indice_primer_campo_vacio(const tvalor& valor, int primera, int ultima, int paso)
{
  for (int parte = primera; parte <= ultima; parte += paso)
    if (valor.vacio(parte)) return parte;
  return 0;
}
