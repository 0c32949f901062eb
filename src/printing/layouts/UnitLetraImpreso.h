#pragma once
#include "ui/campos.h"

// Asks for a font: its name, points, colour (0x00BBGGRR), bold and italic as they are stored. False: given up.
bool ElegirLetra(QStringList& valores, bool con_estilo);

// One of the usual colours, stored like those of fonts.
TCombo* ComboColor(const QString& nombre);
TConversion ConversionColor();
