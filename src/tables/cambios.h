#pragma once
// Changes to the files of a table that several sessions read, and their mending after a crash.
//
// Beside every shared data file stands <name>.lck. Who holds the operating system's lock on it owns the table. Its
// contents tell the table's generation, which is odd while somebody changes the files, the number of records after
// the last whole change, and the record being overwritten. So every session sees cheaply whether what it remembers
// of the table still holds, and a change that its program did not live to end is mended by whoever comes next.
#include "tables/tipos.h"

// Lives while data and index files of a relation are changed together. Takes the lock when this session does not hold
// it yet. May be nested. Local relations need no such care, and it costs them nothing.
//
//   TCambio cambio(r);
//   if (!cambio) return;  // another session kept the table too long: nothing may be written
class TCambio
{
public:
  explicit TCambio(trelacion r);
  ~TCambio();
  TCambio(const TCambio&) = delete;
  TCambio& operator=(const TCambio&) = delete;
  explicit operator bool() const { return vale; }
  // Before bytes of the data file are overwritten in place: keeps them safe should the program die half-way.
  void anotar(qint64 posicion, const QByteArray& bytes);

private:
  struct tcompartida* tabla = nullptr;
  bool vale = false;
  bool suelta = false;
};

// Mends what a dead session left half done: to be called before a data file's size is judged. Quick when all is well.
void r_reparar(trelacion r, bool& ok);
// Changes with every change to the relation's files by any session; 0 for a local relation.
quint64 r_generacion(trelacion r);
