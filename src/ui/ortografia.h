#pragma once
#include <QString>

// Leads the user through the words that the dictionary of his language does not know. True when the text was changed;
// without a dictionary he is told so. Dictionaries (xx_YY.aff and .dic) are those of the system, or lie in the folder
// "diccionarios" of the workstation.
bool RevisarOrtografia(QString& texto);
