#pragma once
#include <QPrinter>

class QWidget;

// The one printer of the program: what the user chooses lasts until the program ends.
QPrinter& Impresora();
// The system's dialog; without any printer it still offers to print into a file.
bool ElegirImpresora(QWidget* ventana);
// To be asked before printing: a printer that writes files needs to know which. False: the user gave up.
bool PrepararImpresora(QWidget* ventana);
