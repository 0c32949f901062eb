#pragma once
#include <QString>

class TVentana;

// Whether what stands in a box can be the next number of quotes, documents and the like; `propuesto`, and nothing,
// leave the numbering as it is. Otherwise the box is told why not.
bool ComprobarNumeroSiguiente(TVentana& ventana, const QString& control, const QString& propuesto);
