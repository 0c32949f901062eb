#pragma once
#include <QStringList>

// What the sheet and the wizard offer to choose from, the usual first.

QStringList ListaTintas();         // "4+4"
QStringList ListaNumeroPaginas();  // of a paginated component
QStringList ListaEjemplares();
QStringList ListaMaquinasImpresion();  // codes of the presses, sorted
