#pragma once
// Looks at some files fail for a while (EIO), as when a network folder does not answer.

namespace disco_ciego
{
enum TClase {
  MIRADAS,  // states, openings and reads of the files whose path ends like this, in any case
  LISTAS,   // listings of the folders
  AUSENTE   // whatever has this text in its path is not there, as when a stick is pulled out
};
// From the nth on, so many of them.
void cegar(TClase clase, const char* final, int desde = 1, int cuantas = 1 << 30);
int curar();  // how many there were, failed or not
}
