#pragma once
#include <vector>

#include <QString>

// What the wizard has asked, and the job made of it.

enum class TTrabajoNuevo { General, Paginado, Talonario, GranFormato, Reprografia, Libre };

// One printed component. Sizes and grammage as stored; what is empty the estimation proposes.
struct TComponenteAsistente {
  QString nombre;
  int paginas = 0;        // paginated jobs
  QString por_talonario;  // sheets, or sets of sheets, in a pad
  QString acabado, tintas, impresion, maquina;
  QString tipo_soporte, gramaje, soporte;
  QString articulo;  // envelopes and bags are printed as they come
};

struct TRespuestasAsistente {
  bool es_ot = false;
  TTrabajoNuevo trabajo = TTrabajoNuevo::General;
  bool copiativo = false;  // pads: sets of carbonless sheets
  std::vector<TComponenteAsistente> componentes;
  QString codigo_cliente, cliente, producto;
  int ejemplares = 0;
  int originales = 1;
  bool por_original = false;  // the copies are those of each original

  bool es_conjunto() const
  {
    return trabajo == TTrabajoNuevo::Paginado || (trabajo == TTrabajoNuevo::Talonario && copiativo);
  }
};

constexpr int MAXIMO_COMPONENTES = 8;

// Stores and prices the job; its principal table then points at the first component. A press that was left open is
// proposed to the user. False: nothing was kept, and the user has been told.
bool CrearPresupuestoDesdeAsistente(const TRespuestasAsistente& respuestas);

// Asks for a new job, makes it and opens it in the sheet.
void LanzarAsistenteNuevoPresupuesto(bool es_ot);
