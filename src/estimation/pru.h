#pragma once
// Chief header of the estimation engine: what windows, lists and documents ask of a priced job.
//
// Headers of a job are the records of pr1 (quote) or ot (work order), one per printed component; "principal" means
// that relation, "paralela" its partner pr2 or ot2. A routine that answers bool tells whether it could do its work.
#include "estimation/articulos.h"
#include "estimation/calendario.h"
#include "estimation/costeo.h"
#include "estimation/escalado.h"
#include "estimation/medidas.h"
#include "estimation/operaciones.h"
#include "estimation/propuesta_maquina.h"
#include "estimation/trabajos.h"
