#pragma once
// Chief header of the common routines: texts, numbers, dates, files, settings, string table, trace.
#include "common/campos.h"
#include "common/comprobaciones.h"
#include "common/formatos.h"
#include "common/letras.h"
#include "common/numeros.h"
#include "common/palabras.h"
#include "common/textos.h"
