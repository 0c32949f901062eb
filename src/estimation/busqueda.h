#pragma once
// Paper, press sheet and press for a component that leaves them to the engine.
#include "estimation/componente.h"

// Completes what the component leaves open on its press and prices it.
TParada resolver(TComponenteCosteo& ficha, TCatalogoCosteo& catalogo, TResultado& resultado,
                 const std::function<bool()>& probar = {});

// The presses that suit the component, by cost. Shows the proposal window as far as the scaling in course lets it, and
// puts the press chosen into the component. False: none was chosen.
bool proponer_maquina(TComponenteCosteo& ficha, TCatalogoCosteo& catalogo);

// The print data of a component as its records stand; nothing is written or shown.
tdatos_impresion datos_de_componente(trelacion cabecera, trelacion lineas, const tvalor& principal,
                                     const tvalor& paralelo);
