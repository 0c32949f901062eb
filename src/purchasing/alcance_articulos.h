#pragma once
#include "ui/lista.h"
#include "ui/ventana.h"

// The question "which articles?" of the windows that look back: all of them, those that a list shows, or those that are
// selected there.
class TAlcanceArticulos
{
public:
  TAlcanceArticulos(TVentana& ventana, TLista& lista) : m_ventana(ventana), m_lista(lista) {}

  // Beginnings of the captions, which go on with a number and a bracket: St(10404) ...
  struct TRotulos {
    int todos, mostrados, seleccionados;
  };
  ui::Pieza Opciones() const;
  void Preparar(const TRotulos& rotulos, bool uno_basta);  // uno_basta: one selected row is already a choice

  bool Todos() const;
  QStringList Articulos() const;  // otherwise these, in the order of the list

private:
  TVentana& m_ventana;
  TLista& m_lista;
};
