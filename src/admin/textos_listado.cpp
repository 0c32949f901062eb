#include "admin/textos_listado.h"

#include "admin/listas.h"
#include "common/Txt.h"

QList<int> FilasListado(const TLista* lista, bool solo_seleccionadas)
{
  if (solo_seleccionadas) return lista->Seleccionadas();
  QList<int> filas(lista->Filas());
  std::iota(filas.begin(), filas.end(), 0);
  return filas;
}

QString RotuloTodos(const TLista* lista, int opciones)
{
  return St(opciones & opcion_listado::FEMENINO ? 10197 : 10198) + QString::number(lista->Filas()) + u')';
}

QString RotuloSeleccionados(const TLista* lista, int opciones)
{
  return St(opciones & opcion_listado::FEMENINO ? 10199 : 10200) + QString::number(lista->NumeroSeleccionadas()) + u')';
}

QString NotaOrdenListado(const QString& nombre, int opciones)
{
  return opciones & opcion_listado::FEMENINO ? "The " + minusculas(nombre) + St(10203)
                                             : St(10204) + minusculas(nombre) + St(10205);
}

QList<int> ColumnasVisibles(const TLista* lista)
{
  QList<int> columnas;
  const QHeaderView* cabecera = lista->header();
  for (int posicion = 0; posicion < cabecera->count(); ++posicion) {
    const int columna = cabecera->logicalIndex(posicion);
    if (!lista->isColumnHidden(columna) && lista->columnWidth(columna) > 0) columnas += columna;
  }
  return columnas;
}
