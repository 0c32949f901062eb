#pragma once
// Changes to the files of a table that several sessions read, and their mending after a crash.
//
// Beside every shared data file stands <name>.lck. Who holds the operating system's lock on it owns the table. Its
// contents tell the table's generation, which is odd while somebody changes the files, the number of records after
// the last whole change, and the record being overwritten. So every session sees cheaply whether what it remembers
// of the table still holds, and a change that its program did not live to end is mended by whoever comes next.
#include "tables/sharing/cerrojo_tabla.h"
#include "tables/tipos.h"

// Lives while data and index files of a relation are changed together. Takes the lock when this session does not hold
// it yet, waiting for its owner; when the user gives the waiting up, ErrorCancelado ends the operation. May be nested.
// Local relations need no such care, and it costs them nothing.
class TCambio
{
public:
  // diferido: the files are marked only at empezar(), after a long preparation that changes nothing yet.
  explicit TCambio(trelacion r, bool diferido = false);
  ~TCambio();
  TCambio(const TCambio&) = delete;
  TCambio& operator=(const TCambio&) = delete;
  // False where there is no lock to take, because nothing may be written there.
  explicit operator bool() const { return vale; }
  void empezar();
  // Part of it could not be written: the files are left to be mended.
  void romper();
  // It says only who has a record open: what others remember of the table still holds, see r_generacion_firme.
  void marcar_solo();
  // Before bytes of the data file are overwritten in place: keeps them safe should the program die half-way. Begins a
  // change that was put off. Throws ErrorES when it cannot, and nothing is to be overwritten then.
  void anotar(qint64 posicion, const QByteArray& bytes);
  // The same for a new end of the data file.
  void anotar_final(qint64 posicion, const QByteArray& bytes);
  // Before records are added or all of them replaced: what was noted in this change is not to be written again.
  void olvidar_nota();

private:
  void empezar(const tcerrojo_tabla::tnota* nota);
  void terminar();
  void anotar(const tcerrojo_tabla::tnota& nota);

  trelacion relacion;
  int excepciones = std::uncaught_exceptions();   // a further one at the end breaks the change off
  std::shared_ptr<tcompartida> tabla, principal;  // null: no lock was taken
  bool vale = true;
  bool empezado = false;
};

// Mends what a dead session left half done: to be called before a data file's size is judged. Quick when all is well.
void r_reparar(trelacion r, bool& ok);
// After a power cut the disk may hold records of zeros and old indexes: cuts the ones off, builds the others anew. Done
// once for each table by whoever loads it first; quick ever after.
void r_revisar_tras_corte(trelacion r, bool& ok);
// What this session has written to shared tables is on the disk when it returns; throws ErrorES when the disk refuses.
// The end of every event does it once (TBloqueosDeSuceso), however many records were written.
void r_llevar_al_disco();
// The same for all files of the tables that this session has written, the indexes too: a power cut can damage them no
// more, and no start looks through them. False: the disk refuses, or one of them is being changed.
bool r_asegurar_tablas();
extern quint64 escrituras_sesion;  // counts the changes to shared tables
// Counts the operations that are stored, whatever fails afterwards, and those of which nobody can say so because the
// disk went away at that very moment.
extern quint64 operaciones_guardadas;
// After records were written past their indexes: a value that an index lacks may be in the table all the same.
void r_indices_incompletos(trelacion r);
// Changes with every change to the relation's files by any session; 0 for a local relation.
quint64 r_generacion(trelacion r);
// To remember what was read, whoever has opened a record since: 0 also while the relation is being changed.
quint64 r_generacion_firme(trelacion r);
