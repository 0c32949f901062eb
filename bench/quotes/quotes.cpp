// The quote list of a company with 50,000 quotes: what a user waits for. The window is shown where no one sees it.
#include "lista.h"
#include "quotes/list/UnitPresupuestosLista.h"

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  CargarPresupuestos();

  TFormPresupuestosLista lista;
  TListaMedida medida(lista);
  medida.Empezar(40000, {"Número", "Fecha", "Cliente", "Trabajo", "TOTAL NETO", "% PRF."});
  medida.Encontrar("search a number", "25000");
  medida.Encontrar("express search", "annual theatre");
  medida.Encontrar("search everything", "annual theatre", false);
  medida.Encontrar("search with a number", "brochure 32", false);
  medida.BorrarMil();
  lista.hide();
}
