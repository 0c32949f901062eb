/*
 * Reaches the records of a table in two ways, with registro in its descriptor as the cursor,
 * counted from 0. Single records are read, added or replaced at the cursor, with indexes and other
 * sessions taken into account. Passes begin with r_reset, r_rewrite or r_append, go on with the
 * read or write functions and must end with r_close, which finishes the writing. A failure in a
 * pass is kept in fallo until the next one starts, so callers ask r_fallo after closing. Relations
 * without disco keep their records in valores_ram instead.
 */
#include "tables/relacion.h"

#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/operations/registro.h"
#include "tables/sharing/compartida.h"

// Records of one table: the pointed one, and passes over all.

static bool nombre_absoluto(const QString& nombre)
{
  return nombre.startsWith(u'/') || nombre.startsWith(u'\\') || nombre.indexOf(u':') == 1;
}

QString r_prefijo(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (!d || d->atributos & atributo_relacion::LOCAL || nombre_absoluto(d->nombre)) return {};
  return path_servidor;
}

QString r_fichero(trelacion r, const QString& extension)
{
  const auto* d = r_descriptor(r);
  return d ? r_prefijo(r) + d->nombre + extension : QString();
}

tarchivo_datos& r_archivo(trelacion r)
{
  auto* d = r_descriptor(r);
  // Inside a pass the shared state is taken as it stands; outside it is brought up to date first,
  // so the number of records may change between two calls.
  const auto& tabla = d->archivo->en_pasada() ? *r_compartida(r) : *r_compartida_al_dia(r);
  d->archivo->situar(tabla.datos, d->tamano_registro(), tabla.ajenos);
  return *d->archivo;
}

// In a pass a failure is remembered, because its loops do not look at every record.
static bool fallar(tdescriptor_relacion& d, const char* codigo, const char* motivo)
{
  d.fallo = true;
  d_track(codigo);
  d_track(motivo);
  return false;
}

bool r_fallo(trelacion r)
{
  const auto* d = r_descriptor(r);
  return !d || d->fallo;
}

static bool leer_valor_ram(const tdescriptor_relacion& d, tvalor& v)
{
  if (d.registro < 0 || d.registro >= d.valores_ram.size()) {
    d_track("Eve 77235");
    return false;
  }
  v = d.valores_ram[d.registro];
  return true;
}

// The record under the cursor, as it stood in the files at one moment.
static bool leer_de_disco(trelacion r, tdescriptor_relacion& d, tvalor& v)
{
  // Two limits: five failed reads give up, while a table changed by others during the read makes
  // it start over without using up a try. At the 101st such change the record is taken as read, so
  // a busy table cannot hold the loop for ever.
  constexpr int cambios_seguidos = 100;
  for (int intento = 1, cambios = 0; intento <= 5;) {
    const int total = d.trazado ? r_archivo(r).registros() : 0;
    if (total == 0) {
      d_track("Suc 6543921");
      return false;
    }
    if (d.registro < 0) {
      d_track("Suc 55363");
      d_track(d.nombre);
      return false;
    }
    if (d.registro >= total) d.registro = total - 1;  // another session has shortened the table
    // Marked before the read and cleared after a good one; r_reemplazar_valor_apuntado refuses to
    // write over a record that bears the mark.
    d.registro_ilegible = d.registro;
    int inicio = 0;
    const QByteArray* registro = d.archivo->leer(d.registro, r_generacion(r), inicio);
    if (!registro) {
      d_track("Suc 2267211");
      ++intento;
    } else if (!d.archivo->recien_leido() || !r_compartida(r)->ha_cambiado() || ++cambios > cambios_seguidos) {
      v.situar(*registro, inicio, d.trazado);
      d.registro_ilegible = -1;
      return true;
    }
  }
  return fallar(d, "Eve 229811", "[Err lectura]");
}

bool r_leer_valor_apuntado(trelacion r, tvalor& v)
{
  auto* d = r_descriptor(r);
  if (!d) {
    d_track("Suc 653921");
    return false;
  }
  if (!d->disco && !d->valores_ram.isEmpty()) return leer_valor_ram(*d, v);
  if (!d->disco) return false;
  if (d->apuntado_por.claves.isEmpty()) return leer_de_disco(r, *d, v);
  // Read into a value of its own, so v keeps its contents when the read or seguir fails.
  tvalor leido;
  if (!leer_de_disco(r, *d, leido) || !TRegistro::seguir(r, leido)) return false;
  v = std::move(leido);
  return true;
}

static QByteArray registro_de(const tdescriptor_relacion& d, const tvalor& v)
{
  // The bytes start out undefined, so a_registro has to fill them all: reemplazar_en_disco
  // compares such records byte by byte.
  QByteArray registro(d.tamano_registro(), Qt::Uninitialized);
  v.a_registro(*d.trazado, registro.data());
  return registro;
}

// Returns the number of the new record, -1 when it was not added.
static int anadir_disco(trelacion r, const tvalor& v)
{
  const auto* d = r_descriptor(r);
  if (!d || !d->disco || !d->trazado) {
    d_track(!d ? "Eve 88411" : !d->disco ? "Eve 37365" : "Eve 66800");
    return -1;
  }
  return r_archivo(r).anadir(registro_de(*d, v));
}

void r_anadir_valor_disco(trelacion r, const tvalor& v, bool& ok)
{
  TCambio cambio(r);
  cambio.olvidar_nota();
  // No keys are added here, so a record that has some leaves the indexes incomplete. The cursor
  // stays where it was, unlike in r_anadir_valor.
  if (r_tiene_claves(r, v)) r_indices_incompletos(r);
  ok = anadir_disco(r, v) >= 0;
}

void r_anadir_valor_ram(trelacion r, const tvalor& v, bool& ok)
{
  auto* d = r_descriptor(r);
  ok = d != nullptr;
  if (!ok) return d_track("Eve 88427");
  d->valores_ram << v;
  d->salvada = false;
}

void r_anadir_valor(trelacion r, const tvalor& v, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88427");
  if (!d->disco) {
    r_anadir_valor_ram(r, v, ok);
    d->registro = int(d->valores_ram.size()) - 1;
    return;
  }
  TCambio cambio(r);
  cambio.olvidar_nota();
  // The record's own number: another session may have added one behind it by now.
  const int nuevo = anadir_disco(r, v);
  if (nuevo < 0) return;
  // Who is told of a failure tries again: the record is not to be there twice.
  auto quitar = qScopeGuard([d, nuevo] { d->archivo->quitar_ultimo(nuevo); });
  d->registro = nuevo;
  r_indice_anadir_valor(r, v, ok);
  if (!ok) return d_track("Eve 00293");
  quitar.dismiss();
}

// The indexes go along: a key that changed would else be sought in vain. Only the bytes that differ are written.
static void reemplazar_en_disco(trelacion r, tdescriptor_relacion& d, const tvalor& v, bool& ok)
{
  TCambio cambio(r, true);
  tvalor antes;
  if (!r_leer_valor_apuntado(r, antes)) return d_track("Eve 88413");
  const QByteArray viejo = registro_de(d, antes), nuevo = registro_de(d, v);
  const auto [desde, distinto] = std::mismatch(nuevo.cbegin(), nuevo.cend(), viejo.cbegin());
  ok = true;
  if (desde == nuevo.cend()) return;
  const auto inicio = desde - nuevo.cbegin();
  const auto iguales = std::mismatch(nuevo.crbegin(), nuevo.crend(), viejo.crbegin()).first - nuevo.crbegin();
  // Cuts out the stretch from the first to the last byte that differs. In a record of 20 bytes
  // where 5 to 7 differ, inicio is 5, iguales 12 and the length 20 - 12 - 5 = 3. Equal records
  // have left above, so the length is at least 1.
  const QByteArray bytes = nuevo.sliced(inicio, nuevo.size() - iguales - inicio);
  cambio.anotar(qint64(d.registro) * d.tamano_registro() + inicio, bytes);
  r_archivo(r).reemplazar(d.registro, nuevo, int(inicio), int(bytes.size()));
  // The pointer keeps the values of the keys that led here; they must follow the change, because
  // the next read passes through seguir.
  for (auto& [parte, valor] : d.apuntado_por.claves) valor = r_lvp_por_nombre(v, r, parte);
  if (r_indice_alguna_parte(r)) r_indice_cambiar_valor_apuntado(r, antes, v, ok);
}

void r_reemplazar_valor_apuntado(trelacion r, const tvalor& v, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88411");
  if (d->registro < 0 || d->registro >= r_cardinal(r)) {
    d_track("Eve 88412");
    return d_track(d->nombre);
  }
  if (!d->disco) {
    d->valores_ram[d->registro] = v;
  } else {
    if (d->registro_ilegible == d->registro) return d_track("Eve 88413");
    reemplazar_en_disco(r, *d, v, ok);
    return;
  }
  ok = true;
}

void RegistrarModificacionValor(trelacion r, tvalor& v, bool& ok)
{
  ok = r_creada(r);
  // A table without this part is left alone with ok true. The stamp goes into v, so the caller
  // still has to store it.
  if (!ok || indice_parte_relacion_por_nombre(r, "Registro modificado por") == 0) return;
  r_evp_por_nombre(v, r, "Registro modificado por", usuario_actual, ok);
  if (ok) r_evp_por_nombre(v, r, "Registro modificado el", tiempo_sistema_dd_mm_aaaa_hh_mm(), ok);
}

trelacion r_indice_relacion_por_nombre(const QString& nombre)
{
  const QString buscado = nombre.left(80);
  for (trelacion r = 1; r <= maximo_relaciones; ++r)
    if (const auto* d = r_descriptor(r); d && misma_clave(d->nombre, buscado)) return r;
  return 0;
}

static bool empezar_pasada(tdescriptor_relacion& d, const char* codigo_texto)
{
  if (!d.binario) {
    d_track(codigo_texto);
    d.fallo = true;
    return false;
  }
  // A pass left open is ended first, and the marks of the last one are cleared.
  d.archivo->terminar_pasada();
  d.principio.reset();
  d.fallo = false;
  d.registro_ilegible = -1;
  return true;
}

static std::shared_ptr<const ttrazado> principio_de(const ttrazado& entero, int hasta)
{
  // Null means that whole records are read. Otherwise the short record ends where the first part
  // left out begins: with parts starting at 0 and 11, hasta 1 gives 11 bytes.
  if (hasta <= 0 || size_t(hasta) >= entero.partes.size()) return nullptr;
  auto principio = std::make_shared<ttrazado>();
  principio->partes.assign(entero.partes.begin(), entero.partes.begin() + hasta);
  principio->principio = true;
  principio->tamano = entero.partes[size_t(hasta)].inicio;
  return principio;
}

// Opens the table for reading; a shared table without a data file gets an empty one.
static void abrir_para_leer(trelacion r, tdescriptor_relacion& d, int hasta)
{
  tarchivo_datos& archivo = r_archivo(r);
  if (!archivo.existe()) {
    // Beginning to append and ending at once leaves an empty file. Names with an underscore, such
    // as those of copies, get no message.
    archivo.empezar_detras();
    archivo.terminar_pasada();
    if (!d.nombre.contains(u'_')) {
      d_track("Suc 748343");
      d_track("Rewrite de " + r_fichero(r, ".vab"));
    }
  }
  if (d.trazado) d.principio = principio_de(*d.trazado, hasta);
  if (d.principio)
    archivo.empezar_lectura(d.principio->tamano, r_generacion(r));
  else
    archivo.empezar_lectura();
}

void r_reset(trelacion r, int hasta)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Suc 283921");
  if (d->disco) {
    if (!empezar_pasada(*d, "Eve 87740")) return;
    try {
      abrir_para_leer(r, *d, hasta);
    } catch (const ErrorES& error) {
      d_track(error.mensaje());
      fallar(*d, "Eve 040094", "[Err lectura]");
    }
  }
  r_apuntar_primer_valor(r);
}

// Keeps the cursor, so reading goes on from the pointed record. An ErrorES is not caught here, as
// it is in r_reset, and reaches the caller.
void r_reset_en_valor_apuntado(trelacion r, int hasta)
{
  auto* d = r_descriptor(r);
  if (d && d->disco && empezar_pasada(*d, "Eve 457740")) abrir_para_leer(r, *d, hasta);
}

static bool leer_en_pasada(trelacion r, tdescriptor_relacion& d, bool atras, tvalor& v)
{
  tarchivo_datos& archivo = d.archivo->en_pasada() ? *d.archivo : r_archivo(r);
  if (!archivo.leido(d.registro)) v = tvalor();  // lets go of the block read before, so that it can serve again
  int inicio = 0;
  const QByteArray* bloque = archivo.bloque(d.registro, atras, inicio);
  if (!bloque) {
    v = tvalor();
    return fallar(d, "Eve 229812", "[Err lectura]");
  }
  // After a reset with hasta the value has the short layout and holds the first parts alone.
  v.situar(*bloque, inicio, d.principio ? d.principio : d.trazado);
  return true;
}

bool r_leer_siguiente_valor(trelacion r, tvalor& v)
{
  auto* d = r_descriptor(r);
  if (!d) {
    d_track("Eve 3478082");
    return false;
  }
  if (!d->disco) {
    if (!leer_valor_ram(*d, v)) return false;
    r_apuntar_siguiente_valor(r);
    return true;
  }
  if (d->registro < 0) {
    d_track("Suc 55361");
    return false;
  }
  const bool leido = leer_en_pasada(r, *d, false, v);
  // Moves on after a failed read too, so a loop does not stay on the bad record; r_fallo tells of
  // it later.
  ++d->registro;
  return leido;
}

bool r_leer_anterior_valor(trelacion r, tvalor& v)
{
  auto* d = r_descriptor(r);
  if (!d) {
    d_track("Eve 338370");
    return false;
  }
  if (!d->disco) return false;
  if (d->registro < 0) {
    d_track("Suc 555361");
    return false;
  }
  const bool leido = leer_en_pasada(r, *d, true, v);
  // After record 0 the cursor becomes -1, and the next call returns false.
  --d->registro;
  return leido;
}

void r_apuntar_anterior_valor_file(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 488411");
  if (d->registro > 0) --d->registro;
}

void r_rewrite(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88411");
  if (!d->disco) {
    d_track("Suc 22002");
    return d_track(d->nombre);
  }
  if (!empezar_pasada(*d, "Eve 87734")) return;
  r_indices_incompletos(r);
  r_archivo(r).empezar_de_nuevo(d->nombre.contains(u'_'));
  // Writing does not move the cursor, so no record is pointed at until the caller points again, as
  // r_copiar_pasada does after closing.
  d->registro = -1;
}

void r_append(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d || !d->disco || !empezar_pasada(*d, "Eve 87766")) return;
  r_indices_incompletos(r);
  r_archivo(r).empezar_detras();
  r_apuntar_ultimo_valor(r);
}

void r_write_valor(trelacion r, const tvalor& v, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88411");
  if (!d->disco) return r_anadir_valor_ram(r, v, ok);
  // The value is laid straight into the place the archive gives, without a copy between. A disk
  // table must be in a pass begun by r_rewrite or r_append; a relation in memory needs none.
  char* registro = d->archivo->en_pasada() ? d->archivo->sitio_para_escribir() : nullptr;
  ok = registro != nullptr;
  if (ok)
    v.a_registro(*d->trazado, registro);
  else
    fallar(*d, "Eve 403998", "[Err Escritura]");
}

void r_close(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 3478370");
  std::optional<TCambio> cambio;  // what others have seen of the table is old now
  // Made before the pass ends and destroyed when the function returns, so it covers the last
  // writing.
  if (d->archivo->escribe()) cambio.emplace(r);
  if (d->disco && !d->archivo->terminar_pasada()) fallar(*d, "Eve 403998", "[Err Escritura]");
}
