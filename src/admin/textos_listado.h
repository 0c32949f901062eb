#pragma once
#include "ui/lista.h"

// What the dialogs of printing and exporting a list have in common.

// The rows that the user asked for: all shown, or only the selected ones.
QList<int> FilasListado(const TLista* lista, bool solo_seleccionadas);
// "All displayed (120)", "Only selected (3)", in the wording of the name's gender.
QString RotuloTodos(const TLista* lista, int opciones);
QString RotuloSeleccionados(const TLista* lista, int opciones);
// "The customers will be listed in the order shown."
QString NotaOrdenListado(const QString& nombre, int opciones);
// Positions of the columns that are shown, in the order on screen.
QList<int> ColumnasVisibles(const TLista* lista);
