#pragma once
#include <QStringList>

// Asks for a font: its name, points, colour (0x00BBGGRR), bold and italic as they are stored. False: given up.
bool ElegirLetra(QStringList& valores, bool con_estilo);
