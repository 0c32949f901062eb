#pragma once
// Paper, press sheet and press for a component that leaves them to the engine.
#include "estimation/componente.h"

// Completes what the component leaves open on its press and prices it.
TParada resolver(TComponenteCosteo& ficha, TCatalogoCosteo& catalogo, TResultado& resultado,
                 const std::function<bool()>& probar = {});

// While a job is scaled the proposals name its copies. Where nothing is asked there is no window: it would be gone at
// once, and the keyboard with it.
enum class TPropuestaEn { TRABAJO, ESCALADO, SIN_VENTANA };
// Shows the presses that suit the component, by cost, and puts the one chosen into it. False: none was.
bool proponer_maquina(TComponenteCosteo& ficha, TCatalogoCosteo& catalogo, TPropuestaEn donde);

// The print data of a component as its records stand; nothing is written or shown.
tdatos_impresion datos_de_componente(trelacion cabecera, trelacion lineas, const tvalor& principal,
                                     const tvalor& paralelo);
