#pragma once
#include "ui/lista.h"
#include "ui/ventana.h"

// How a list is to be printed.
struct TOpcionesListado {
  enum TOrientacion { AUTOMATICA, VERTICAL, HORIZONTAL };
  bool solo_seleccionados = false, grafico = true, total = true, explicacion = true;
  TOrientacion orientacion = AUTOMATICA;
  int letra = 8;
};

class TFormListarListView : public TVentana
{
  Q_OBJECT
public:
  TFormListarListView(const TLista* lista, const QString& nombre, int opciones);
  TOpcionesListado Opciones() const;
};
