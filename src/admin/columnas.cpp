/*
 * Helps with list windows: tells the kind of a column from its texts, and gives the ids of the
 * selected rows and the sum of one of their columns.
 */
#include "admin/listas.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/lista.h"

int DeterminarTipoColumna(const TLista* lista, int columna)
{
  constexpr int muestras = 10;
  bool fechas = true, numeros = true;
  int vistas = 0;
  for (int fila = 0; fila < lista->Filas() && vistas < muestras; ++fila) {
    const QString texto = lista->Texto(fila, columna).trimmed();
    if (texto.isEmpty()) continue;
    ++vistas;
    fechas = fechas && fecha_hora_valido_solo_lectura(FechaDesdeInterfaz(texto));
    numeros = numeros && rheal_valido_o_sufijo(texto);
  }
  // 2 stands for dates, 0 for numbers, 1 for text: "12" and "abc" together give 1, as does an
  // empty column.
  return vistas == 0 ? 1 : fechas ? 2 : numeros ? 0 : 1;
}

QStringList ItemsSelectedListView(const TLista* lista)
{
  return lista->IdsSeleccionadas();
}

double SumaSubitemItemsSelectedListView(const TLista* lista, const QString& columna)
{
  double suma = 0;
  for (int fila : lista->Seleccionadas()) suma += textoan(lista->Texto(fila, columna));
  return suma;
}
