#pragma once
// The proposal of a press. Its window is filled in at start-up; until then the cheapest press is taken.
#include <functional>
#include <vector>

#include "tables/relacion.h"

struct TComponente;

struct TCandidata {
  QString maquina, pliego, papel, articulo;  // sizes as stored
  double coste = 0;
};
struct TDialogoMotor {
  std::function<void(const QString& componente)> abrir_propuesta;  // empties the window and shows it, not modal
  // One more press was costed. False: the user has cancelled.
  std::function<bool(const QString& estado, const std::vector<TCandidata>&)> paso;
  std::function<int(int preseleccion, bool modal)> elegir;  // index chosen, -1 none
};
extern TDialogoMotor dialogo_motor;

extern QString maquina_elegida_propuesta;  // press last accepted in the proposal window

// Proposes the press of the pointed component when it has none.
bool a_buscar_operacion_impresion_idonea(trelacion principal, trelacion paralela, bool es_ot, int componente);
// The same for a component in memory, which then bears press, press sheet and paper. A press that the user has chosen
// stays; one that cannot print the inks is only stood in for, until it can. de_nuevo: one that was proposed is proposed
// anew, without asking, so that the job costs what a new one does.
// primera: as in TOpcionesCalculo.
void ElegirMaquina(trelacion principal, trelacion paralela, TComponente& c, const tvalor* primera = nullptr,
                   bool de_nuevo = false);
