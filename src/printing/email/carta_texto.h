#pragma once
#include "printing/carta_oferta.h"

// The letter of an offer as lines of text. Mail programs have letters of any width: nothing stands in columns.
QStringList CartaEnTexto(const TCartaOferta& carta, const topciones_oferta& opciones);
