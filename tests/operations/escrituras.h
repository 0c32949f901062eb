#pragma once
// Ends this program, or lets the disk fail, at the nth time that it changes a file of its data.

namespace escrituras
{
enum TCorte {
  NINGUNO,
  MUERTE,     // killed before that write
  SIN_SITIO,  // from then on the disk is full
  SIN_RED     // from then on nothing can be written
};
extern const char* carpeta;  // of the data
void cortar(TCorte corte, int numero);
int hechas();  // since then
}
