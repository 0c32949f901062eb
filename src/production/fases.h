#pragma once
#include "ui/lista.h"

// How lists colour the job reports: by their phase, open ones stronger, an open incident so that nobody overlooks it.
TFilaAspecto AspectoFase(int fase, bool abierto);
