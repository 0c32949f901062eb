/*
 * Empties relations, gives back their slots and removes many records at once. The bulk removals
 * read the table in one pass and note who goes, numeros_de turns the notes into new numbers, and
 * r_quitar_registros applies these to data and indexes alike. Record numbers are positions, so
 * lock and change are taken before the counting and held to the end. r_descargar counts
 * references, whereas r_eliminar empties the relation and frees the slot at once.
 */
#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/definition/tablas.h"
#include "tables/sharing/compartida.h"
#include "tables/records/pasadas.h"

// Emptying, unloading and deleting relations; removing all marked records.

bool permitir_vaciar_relacion_compartida = false;

namespace
{
bool se_puede_vaciar(trelacion r)
{
  const auto* tabla = r_compartida(r);
  // Refused only for a disk relation of several sessions, and even then the global flag permits
  // it.
  return permitir_vaciar_relacion_compartida || !tabla->de_varios || !r_descriptor(r)->disco;
}

int parte_de_copias_de_trabajo(trelacion r)
{
  // Only these two relations have such a part; 0 tells the callers there is none.
  const QString nombre = mayusculas(r_descriptor(r)->nombre);
  return nombre == "PR1"  ? indice_parte_relacion_por_nombre(r, "Número")
         : nombre == "OT" ? indice_parte_relacion_por_nombre(r, "Nº OT")
                          : 0;
}

// New numbers for the records that stay, in order.
std::vector<int> numeros_de(const std::vector<bool>& quitar)
{
  std::vector<int> numeros(quitar.size());
  int siguiente = 0;
  // Removing the second and fourth of five gives 0, -1, 1, -1, 2.
  for (size_t i = 0; i < quitar.size(); ++i) numeros[i] = quitar[i] ? -1 : siguiente++;
  return numeros;
}

// Asks every record, in one pass. False when one could not be read.
bool recorrer_todo(trelacion r, TAvance& avance, const std::function<void(int, const tvalor&)>& ver)
{
  const int total = r_cardinal(r);
  r_reset(r);
  tvalor v;
  for (int i = 0; i < total && r_leer_siguiente_valor(r, v); ++i) {
    avance.paso(i);
    ver(i, v);
  }
  r_close(r);
  // The loop also ends early on a failed read, so the number of turns proves nothing and r_fallo
  // decides.
  return !r_fallo(r);
}

// "cf" counts on from well behind the numbers that the sessions before may have taken.
void adelantar_conjuntos(trelacion r, bool& ok)
{
  tvalor v;
  r_apuntar_primer_valor(r);
  if (r_vacia(r) || !r_leer_valor_apuntado(r, v)) return;
  // Only the first record is changed: 120 becomes 130. An empty table leaves ok as it was.
  r_evp_por_nombre(v, r, "Nº Conjunto", enteroat(qRound64(textoan(r_lvp_por_nombre(v, r, "Nº Conjunto")) + 10)));
  r_reemplazar_valor_apuntado(r, v, ok);
}

int texto_eliminando(trelacion r)
{
  return r == rpr1 || r == rot ? 10287 : r == rpr2 || r == rot2 ? 10288 : 10289;
}
}

void r_eliminar_valores_sin_indices(trelacion r, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 288476");
  if (!se_puede_vaciar(r)) {
    d_track("Eve 7436743");
    return d_track(d->nombre + ".VAB");
  }
  if (d->disco) {
    r_close(r);
    const TCambio cambio(r);
    // To the other sessions a file that is gone means that its disk is.
    TPresencia presencia;
    QFile fichero(RutaEscritura(r_fichero(r, d->binario ? ".vab" : ".vat"), presencia));
    // A missing file counts as emptied. A shared one is cut to 0 bytes and keeps its name; any
    // other is removed.
    ok = presencia == TPresencia::NO_ESTA || (r_compartida(r)->de_varios ? fichero.resize(0) : fichero.remove());
    // Closed even on failure, as the file may no longer match what archivo remembers.
    d->archivo->cerrar();
    if (!ok) return d_track("Eve 98376");
    r_compartida(r)->completos = false;  // the old entries may still stand in the indexes
  }
  d->valores_ram.clear();
  d->registro = -1;
  d->salvada = false;
  for (auto& parte : d->partes) parte.cursor_indice = 0;
  ok = true;
}

void r_eliminar_valores(trelacion r, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 288476");
  // One change spans both steps, emptying the data and then dropping the index entries that
  // pointed into them.
  const TCambio cambio(r);
  r_eliminar_valores_sin_indices(r, ok);
  if (!ok) return d_track("Eve 902112");
  if (d->disco) r_indice_eliminar(r, ok);
  if (!ok) d_track("Eve 258928");
}

void r_descargar(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 844762");
  // Loaded twice, the first call only brings the count to 1; the second releases the relation.
  if (--d->referencias > 0) return;
  // Must come before r_liberar, after which r no longer names this relation.
  LiberarRelacion(r);
  r_liberar(r);
}

void r_eliminar(trelacion r)
{
  if (!r_creada(r)) return d_track("Eve 84473");
  bool ok;
  r_eliminar_valores(r, ok);
  // When emptying fails, the slot stays taken and r remains valid.
  if (!ok) return d_track("Eve 75673");
  LiberarRelacion(r);
  r_liberar(r);
}

bool r_quitar_registros(trelacion r, const std::vector<int>& numeros, TAvance& avance)
{
  // The data file is asked first; only if it cannot take the records out itself is the table
  // copied.
  if (r_archivo(r).quitar(numeros)) return renumerar_indices(r, numeros);
  TCambio cambio(r, true);
  trelacion copia = 0;
  bool ok;
  r_copiar_vacia(copia, r, ok);
  if (!ok) {
    d_track("Eve 88372");
    return false;
  }
  int i = 0;
  // Relies on being called once per record, in order from record 0, because i is the record
  // number. numeros needs an entry for each record.
  const auto elegir = [&](tvalor&) { return numeros[size_t(i++)] >= 0 ? teleccion::copiar : teleccion::dejar; };
  r_copiar_pasada(copia, r, 0, avance, elegir, "Eve 34322", ok);
  // r_copiar_pasada has already deleted the copy when it fails.
  if (!ok) return false;
  // Only now, with the copy complete, are the old data about to be replaced.
  cambio.empezar();
  r_sustituir_datos(r, copia, ok);
  if (!ok) d_track("Eve 22322");
  // The copy goes whether or not the replacement worked; ok still holds the result of the
  // replacement.
  r_eliminar(copia);
  if (!ok) return false;
  ok = renumerar_indices(r, numeros);
  if (!ok) d_track("Eve 77346");
  return ok;
}

void r_eliminar_valores_marcados(trelacion r, int marca, const tprogreso& barra, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 37346");
  const TBloqueo bloqueo(r);
  if (!d->disco) {
    d->valores_ram.removeIf([&](const tvalor& v) { return r_es_marcado_valor(v, marca); });
    r_apuntar_primer_valor(r);
    ok = true;
    return;
  }
  const TCambio cambio(r, true);  // nobody adds a record between the looking and the copying
  std::vector<bool> quitar(size_t(r_cardinal(r)));
  TAvance avance(St(texto_eliminando(r)), int(quitar.size()));
  avance.bloqueada = r;
  avance.barra = &barra;
  ok = recorrer_todo(r, avance, [&](int i, const tvalor& v) { quitar[size_t(i)] = r_es_marcado_valor(v, marca); });
  // Without a marked record the table is not written anew.
  if (ok && std::find(quitar.begin(), quitar.end(), true) != quitar.end())
    ok = r_quitar_registros(r, numeros_de(quitar), avance);
  r_apuntar_primer_valor(r);
}

// Takes one mark off every record that has it and removes leftover records. The pass only collects
// numbers; marks are then taken off, which moves no record, and the removal comes last because it
// renumbers those behind.
void r_marcar_valores_off(trelacion r, int marca, const tprogreso& barra, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 323346");
  d_track("[RT " + d->nombre + "]");
  const TBloqueo bloqueo(r);
  const TCambio cambio(r, true);
  const int parte_copias = parte_de_copias_de_trabajo(r);
  const int parte_bloqueo = indice_parte_relacion_por_nombre(r, "Registro bloqueado por");
  std::vector<bool> quitar(size_t(r_cardinal(r)));
  std::vector<int> con_marca, con_marca_general;
  TAvance avance(St(10286), int(quitar.size()));
  avance.bloqueada = r;
  avance.barra = &barra;
  ok = recorrer_todo(r, avance, [&](int i, const tvalor& v) {
    // Goes for good: a working copy, known by its number from primera_copia_de_trabajo up, and,
    // when locks are cleared, a new record that was abandoned.
    quitar[size_t(i)] = (parte_copias > 0 && textoae(v.texto(parte_copias)) >= primera_copia_de_trabajo) ||
                        (marca == marca_bloqueo && es_alta_abandonada(r, v));
    // A lock shows as text in its own part, other marks as bits in marcas. Without that part no
    // record counts as locked.
    if (marca == marca_bloqueo ? parte_bloqueo > 0 && !v.vacio(parte_bloqueo) : (v.marcas & marca) != 0)
      con_marca.push_back(i);
    // Left by an interrupted deletion of several records; the next such deletion would take them along.
    if (parte_copias > 0 && marca != marca_general && v.marcas & marca_general) con_marca_general.push_back(i);
  });
  const auto quitar_marca = [&](int registro, int cual) {
    r_seek(r, registro);
    // A global switch for the next call only; left on, it would affect later unlocking elsewhere.
    desbloqueo_solo_antiguo = cual == marca_bloqueo;
    r_marcar_valor_apuntado_off(r, cual, ok);
    desbloqueo_solo_antiguo = false;
  };
  for (size_t i = 0; ok && i < con_marca.size(); ++i) quitar_marca(con_marca[i], marca);
  for (size_t i = 0; ok && i < con_marca_general.size(); ++i) quitar_marca(con_marca_general[i], marca_general);
  if (!ok) return d_track("Eve 024046");
  if (d->nombre == "cf") adelantar_conjuntos(r, ok);
  if (ok && std::find(quitar.begin(), quitar.end(), true) != quitar.end()) {
    ok = r_quitar_registros(r, numeros_de(quitar), avance);
    if (!ok) d_track("Eve 957006");
  }
  r_apuntar_primer_valor(r);
}
