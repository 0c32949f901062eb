#pragma once
#include "ui/campos.h"

// What the combo boxes of presses and operations propose. Every box takes typed values too.
namespace eleccion
{
QString no_negativo(const QString& texto);  // the reason why a field is refused; empty: accepted
// What an hour of preparation costs, "" as much as one of production. As with all costs, "1.250" is never 1,25.
TConversion como_produccion();
// Numbers in the user's notation: "0 0.5 1:10 20:100:10" counts from 1 to 10, and from 20 to 100 by 10.
QStringList numeros(const QString& serie);
QStringList con_primera(const QString& primera, QStringList resto);

QStringList pliegos();            // usual press sheets, in the units shown
QStringList pliegos_operacion();  // those that finishing machines take
QStringList anchos_plotter();
QStringList margenes();
QStringList calle();  // the gutter between two pages
QStringList costes_unitarios();
QStringList velocidades();      // of presses
QStringList productividades();  // of operations

extern const char* const COSTES_HORA;
extern const char* const COSTES;
extern const char* const CANTIDADES;
}
