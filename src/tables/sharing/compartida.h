#pragma once
// What a session keeps of a table's shared files: the lock, the generation it has seen, the indexes.

#include "tables/sharing/cambios.h"
#include "tables/sharing/cerrojo_tabla.h"
#include "tables/index/fichero_indice.h"

#include <map>

struct tcompartida : std::enable_shared_from_this<tcompartida> {
  QString nombre, prefijo;  // as the relation bore them
  QByteArray ruta;          // of the files, without extension
  QByteArray datos;         // the data file
  bool de_varios = false;   // other sessions use them: false for local relations
  std::unique_ptr<tcerrojo_tabla> cerrojo;

  int tomas = 0;          // reasons for which this session holds the lock
  bool sesion = false;    // one of them: BloquearRelacion
  int cambios = 0;        // changes under way here
  bool con_nota = false;  // the change has noted bytes that it overwrote
  bool rota = false;      // one of them could not be finished: to be mended before the next
  bool escrita = false;   // since r_llevar_al_disco
  bool anotada = false;   // among those that this session has written, see anotar_tabla_escrita
  bool reparando = false;
  bool aplazada = false;  // an operation keeps the changes in memory: no marks nor notes before it is confirmed
  quint64 generacion = 0;
  quint64 ajenos = 0;        // changes by others that were noticed: what was seen of the files before is old
  quint64 cambio_largo = 0;  // another session's change that has been waited for in vain
  tvigencia vista;           // when it was read
  bool completos = false;    // see tcerrojo_tabla::testado
  quint64 arranque = 0;
  quint64 recolocaciones = 0;
  quint64 marcas = 0;
  bool solo_marca = false;  // the change under way says only who has a record open

  static constexpr quint64 sin_leer = ~quint64(0);
  struct tindice {
    tindice(const QByteArray& ruta_indice, ttipo_parte tipo) : fichero(ruta_indice, tipo) {}
    tfichero_indice fichero;
    quint64 generacion = sin_leer;  // in which it was read
  };
  std::map<int, tindice> indices;

  // Asks the disk, not its cache, for the generation. True when another session has changed something meanwhile.
  bool mirar_de_nuevo();
  // After files were read without the lock: whether somebody was changing them meanwhile.
  bool ha_cambiado();
  bool se_mira_al_final = false;  // several records are read: whoever does so asks once, behind the last
};

// The shared side of a live relation, nullptr for a dead one.
tcompartida* r_compartida(trelacion r);
// The same after a look at what the other sessions have changed.
tcompartida* r_compartida_al_dia(trelacion r);
// The one whose lock covers the relation: the principal half's.
tcompartida* r_compartida_principal(trelacion r);

extern int espera_sin_avance;  // hundredths of a second that a waiting user sees nothing move before he is asked
// Takes the lock of a relation, whether or not locks are switched on, waiting for its owner with the progress shown.
// Throws ErrorCancelado when the user gives up. False: there is no lock to take (a disk where nothing may be written).
// Each success needs its own soltar_cerrojo, with the table whose lock it is.
bool tomar_cerrojo(trelacion r);
void soltar_cerrojo(tcompartida& principal);

void olvidar_escrituras();  // of the data folder before, see r_llevar_al_disco

// The index of a part, up to date with its file. nullptr: the relation is dead or the file cannot be read.
tfichero_indice* r_fichero_indice(trelacion r, int parte);
// Builds every index anew from the records in one pass; the caller holds the lock. `cambio` marks the files only when
// the new indexes are ready. The numbers of records without a key that they should have go to `sin_clave`.
bool construir_indices(trelacion r, const std::function<void(int hecho, int total)>& avance, TCambio* cambio = nullptr,
                       std::vector<int>* sin_clave = nullptr);

// After records were removed: numeros[old number] is the new one, -1 for a removed record.
bool renumerar_indices(trelacion r, const std::vector<int>& numeros);

// For an operation over several tables, which holds their locks: the files are whole and up to date, and changes stay
// in memory until one of the two that follow. Throws ErrorES when the table cannot be mended.
void aplazar_cambios(trelacion r);
void descartar_cambios(tcompartida& tabla);
void marcar_cambio(tcompartida& tabla);     // before the files are changed; throws ErrorES
bool desmarcar_cambio(tcompartida& tabla);  // they were not changed after all; false: the disk refuses
// The changes are in the data file: brings the indexes to theirs. What fails is left to be mended.
void terminar_cambio(tcompartida& tabla);

// What the other sessions see of a lock.
void mostrar_bloqueo(trelacion principal, bool bloqueada, bool rehaciendo_indices);
