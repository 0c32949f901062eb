#pragma once
#include <QString>
#include <functional>

#include "ui/operacion.h"

class TVentana;
class TTrabajoAbierto;
struct TDescripcionAmpliada;

// The windows around the quote sheet. Each works on the open job that it is given, and prices it when the user asks for
// that. What it leaves unpriced, the job knows.

// How the job is shown at the moment.
struct TVistaTrabajo {
  int componente = 1;  // of the front tab
  bool costes = true;  // the user sees them
  QString importe(const QString& texto) const { return costes ? texto : QStringLiteral("-"); }
};

// por_si_sola: not asked for by the user, who is told where to find them again.
void EditarOperaciones(TTrabajoAbierto& trabajo, const TVistaTrabajo& vista = {}, bool por_si_sola = false);
void EditarMateriales(TTrabajoAbierto& trabajo, const TVistaTrabajo& vista = {});

namespace pagina_opciones
{
enum tpagina { GENERAL, MARGENES, TINTA, PLANAS };
}
void EditarOpciones(TTrabajoAbierto& trabajo, int componente,
                    pagina_opciones::tpagina pagina = pagina_opciones::GENERAL);

// Prices the quote for several quantities.
void EditarEscalado(TTrabajoAbierto& trabajo);

// The files that belong to a work order, its picture first.
void EditarDocumentos(TTrabajoAbierto& trabajo);

// The extended description. False: it stays as it was.
bool EditarDescripcionAmpliada(TDescripcionAmpliada& descripcion, bool solo_lectura = false);
