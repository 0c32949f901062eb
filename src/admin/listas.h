#pragma once
#include <QString>
#include <QStringList>

class TLista;
struct TListado;

// Services for every list window.

namespace opcion_listado
{
enum : int {
  FEMENINO = 0x800,      // wording of the dialogs
  INFORME = 0x1000,      // a report, not a list
  GRAFICO = 0x2000,      // offers "Include chart"
  TOTAL = 0x4000,        // offers "Include total"; without it the totals are always printed
  EXPLICACION = 0x8000,  // offers "Include explanation"
  SELECCION = 0x20000,   // the report covers selected rows only
  // Rows of customers, or of suppliers: exporting offers their e-mail addresses as well.
  CORREO_CLIENTES = 0x40000,
  CORREO_PROVEEDORES = 0x80000
};
}

// Prints the rows of a list after asking how. ok: printed.
void ListarListView(TLista* lista, const TListado& listado, bool& ok);
// The same without asking how; the printer was prepared before. False: it did not take the list.
bool ImprimirListView(const TLista* lista, const QString& titulo, const QString& totales);

// Writes the rows of a list to a delimited text file after asking for the columns, which are remembered by the name.
void ExportarListView(TLista* lista, const QString& nombre, int opciones, bool& ok);

// Kind of a column from its first ten texts: 2 dates, 0 numbers, 1 text.
int DeterminarTipoColumna(const TLista* lista, int columna);

QStringList ItemsSelectedListView(const TLista* lista);  // ids of the selected rows, in the order shown
double SumaSubitemItemsSelectedListView(const TLista* lista, const QString& columna);
