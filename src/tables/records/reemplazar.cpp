/*
 * Removes or replaces one record and keeps data, index entries and cursor in step. On disk,
 * eliminar_de_disco first asks the data file to take the record out, then chooses between writing
 * the table anew and moving up the records behind; the indexes are renumbered in each case from
 * the same vector of new numbers. A relation in memory just drops the element.
 * r_eliminar_valor_apuntado puts the lock and the parallel relation around this, while the inner
 * function relies on a lock already held.
 */
#include "common/Txt.h"
#include "tables/sharing/compartida.h"
#include "tables/records/archivo_datos.h"
#include "tables/records/pasadas.h"

// Single records removed or replaced together with their index entries.

namespace
{
// Up to this many bytes behind a removed record are moved up where they stand; beyond, the file is written anew.
constexpr qint64 maximo_final = 4 << 20;

// Ends the data file behind the records given, which stand from `registro` on.
bool poner_final(trelacion r, TCambio& cambio, int registro, const QByteArray& registros)
{
  QFile datos(RutaEscritura(r_fichero(r, ".vab")));
  if (!datos.open(QIODevice::ReadWrite | QIODevice::ExistingOnly | QIODevice::Unbuffered)) return false;
  const qint64 inicio = qint64(registro) * r_descriptor(r)->tamano_registro();
  // Noted before the file is touched, so that cambio knows place and bytes if the write breaks
  // off.
  cambio.anotar_final(inicio, registros);
  // With 10 records of 100 bytes and number 7 removed, records 8 and 9 are written at byte 700 and
  // the file then ends at 900.
  const bool ok =
      datos.seek(inicio) && datos.write(registros) == registros.size() && datos.resize(inicio + registros.size());
  if (!ok) cambio.romper();
  r_descriptor(r)->archivo->cerrar();  // what it remembers of the file is no longer so
  return ok;
}

bool leer_final(trelacion r, int registro, int total, QByteArray& registros)
{
  const qint64 tamano = r_descriptor(r)->tamano_registro();
  QFile datos(RutaEscritura(r_fichero(r, ".vab")));
  if (!datos.open(QIODevice::ReadOnly | QIODevice::Unbuffered) || !datos.seek(registro * tamano)) return false;
  registros = datos.read((total - registro) * tamano);
  // A short read is a failure; otherwise poner_final would cut off records that were never read.
  // Behind the last record there are 0 bytes to read, which succeeds.
  return registros.size() == (total - registro) * tamano;
}

// The records behind the removed one move up by one.
std::vector<int> numeros_sin(int quitado, int total)
{
  // Removing 1 of 4 gives 0, -1, 1, 2.
  std::vector<int> numeros(static_cast<size_t>(total));
  for (int i = 0; i < total; ++i) numeros[size_t(i)] = i < quitado ? i : i - 1;
  numeros[size_t(quitado)] = -1;
  return numeros;
}

void eliminar_de_disco(trelacion r, int quitado, int total, bool& ok)
{
  const qint64 bytes_detras = qint64(total - 1 - quitado) * r_descriptor(r)->tamano_registro();
  const auto numeros = numeros_sin(quitado, total);
  if (r_archivo(r).quitar(numeros)) {
    ok = renumerar_indices(r, numeros);
    return;
  }
  // With records of 1000 bytes, up to 4194 of them behind the removed one are still moved in
  // place.
  if (bytes_detras > maximo_final) {
    TAvance avance(St(10289), total);
    avance.con_ventana = false;
    avance.bloqueada = r;
    ok = r_quitar_registros(r, numeros, avance);
    return;
  }
  TCambio cambio(r);
  QByteArray detras;
  ok = leer_final(r, quitado + 1, total, detras) && poner_final(r, cambio, quitado, detras);
  if (!ok) return d_track("Eve 434322");
  ok = renumerar_indices(r, numeros);
  if (!ok) d_track("Eve 483373");
}
}

void r_eliminar_valor_apuntado_interna(trelacion r, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 737346");
  const int registro = r_ordinal_valor_apuntado(r), total = r_cardinal(r);
  if (registro < 0 || registro >= total) return d_track("Eve 483373");
  if (d->disco && d->registro_ilegible == registro) return d_track("Eve 483373");
  if (d->disco) {
    eliminar_de_disco(r, registro, total, ok);
  } else {
    d->valores_ram.removeAt(registro);
    ok = true;
  }
  if (!ok) return;
  // The record that moved up now has the removed one's number, so the cursor stays: removing 2 of
  // 0 to 4 leaves it on 2, formerly 3. Removing 4 puts it on 3, and removing the only record gives
  // -1.
  if (registro < total - 1)
    r_seek(r, registro);
  else
    r_apuntar_ultimo_valor(r);
}

void r_eliminar_valor_apuntado(trelacion r, bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track("Eve 707346");
  const TBloqueo bloqueo(r);
  tvalor v;
  if (!r_leer_valor_apuntado(r, v)) return d_track("Eve 707347");  // others may have removed it before the lock
  trelacion paralela = 0;
  // Looked up before the removal, since afterwards the cursor of r stands on another record.
  r_cargar_y_apuntar_valor_paralela(paralela, r, r, ok);
  // No counterpart in the parallel relation is not an error; then only the record of r goes.
  const bool con_paralela = ok && paralela > 0 && !r_ninguno(paralela);
  if (ok) r_eliminar_valor_apuntado_interna(r, ok);
  if (!ok) {
    d_track("Eve 207346");
  } else if (con_paralela) {
    r_eliminar_valor_apuntado_interna(paralela, ok);
    if (!ok) d_track("Eve 107346");
  }
  if (paralela > 0) r_descargar(paralela);
  if (h_espere_activo) h_espere_out();
}

void r_reemplazar_valor_apuntado_con_indices(trelacion r, const tvalor& valor, bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track("Eve 288411");
  const TCambio cambio(r, true);
  // The replacement itself moves the entries of changed keys; this brings back any that were missing.
  r_reemplazar_valor_apuntado(r, valor, ok);
  if (!ok) return d_track("Eve 288410");
  r_indice_anadir_valor(r, valor, ok);
  if (!ok) d_track("Eve 400073");
}

void r_eliminar_ultimo_valor_con_indices(trelacion r, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88346");
  r_apuntar_ultimo_valor(r);
  // A relation in memory is left as it is and, like an empty one, counts as success.
  ok = !d->disco || r_vacia(r);
  if (ok) return;
  r_eliminar_valor_apuntado_interna(r, ok);
  if (!ok) d_track("Eve 83373");
}

void r_comprobar_y_eliminar_ultimo_valor_con_indices(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track("Eve 88346");
  const TBloqueo bloqueo(r);
  ok = true;
  if (r_vacia(r)) return;
  r_apuntar_ultimo_valor(r);
  tvalor v;
  ok = r_leer_valor_apuntado(r, v);
  if (!ok) return d_track("Eve 3243373");
  // The last record is tried first and needs no search; only when it holds another value is the
  // relation searched.
  if (misma_clave(r_lvp_por_nombre(v, r, parte), valor)) {
    r_eliminar_ultimo_valor_con_indices(r, ok);
    if (!ok) d_track("Eve 3243373");
    return;
  }
  // An empty value can remove only the last record; it is not searched for, since it would match
  // whatever record has that part empty.
  if (valor.isEmpty()) return;
  r_apuntar_por_valor_parte_igual(r, parte, valor, ok);
  if (!ok) return d_track("Eve 4559934");
  // A value that is not found is traced, but ok stays true.
  if (r_ninguno(r)) return d_track("Suc 4353373 " + r_descriptor(r)->nombre);
  r_eliminar_valor_apuntado(r, ok);
  if (!ok) d_track("Eve 3243372");
}
