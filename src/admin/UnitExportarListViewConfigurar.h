#pragma once
#include "ui/lista.h"
#include "ui/ventana.h"

// What of a list goes into the exported file, and in which form.
struct TExportacion {
  struct TColumnaExportada {
    QString titulo;
    bool incluida = true;
  };
  QList<TColumnaExportada> columnas;  // in the order of the file
  bool incluir_nombres = true;
  bool solo_seleccionados = false;
  QChar separador = u';';
};

class TFormExportarListViewConfigurar : public TVentana
{
  Q_OBJECT
public:
  TFormExportarListViewConfigurar(const TLista* lista, int opciones, const TExportacion& exportacion);
  TExportacion Exportacion() const;
  bool solo_correos = false;  // no file: the e-mail addresses are copied

private:
  void Mover(int pasos);

  TLista* m_columnas;
};
