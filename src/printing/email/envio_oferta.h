#pragma once
#include <QStringList>

#include "printing/oferta.h"

// The offer of one or more quotes of a customer, by e-mail. The quotes become listed when the server has taken it.
// True when it has.
bool EnviarOferta(const QStringList& presupuestos);
