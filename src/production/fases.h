#pragma once
#include "ui/lista.h"

// How lists colour the job reports: by their phase, open ones stronger, an open incident so that nobody overlooks it.
TFilaAspecto AspectoFase(int fase, bool abierto);
// Work orders by what is still to be done: issued, listed, completed, on a delivery note. Billed ones are plain.
TFilaAspecto AspectoEstadoOT(const QString& estado);
