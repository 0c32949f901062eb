#pragma once
#include "printing/contenido_oferta.h"
#include "tables/tipos.h"

// Article by article and operation by operation, what a job costs that is not printed: one line each. Only jobs that
// are marked so have such lines. False: they cannot be read.
bool LeerDesglose(const tvalor& presupuesto, const TNumerosOferta& numeros, QStringList& lineas);
