#pragma once
#include <QString>

class TVentana;

// Where the shop tells what it does.

// At a press: opens a new job report, or closes one that is open. Ends with "Exit".
void AbrirCerrarPartes();
void CapturarDatos();  // a simpler way to begin one
// The report with that number, running or past. True when it was changed.
bool EditarParte(const QString& id, bool modificable);
// Types of incidents, and how often the monitor looks.
void ConfigurarProduccion(bool pagina_monitor = false);
int MinutosMonitor();

// The work orders that the shop works on: listed ones, a set under its first number.
QStringList OTsEnProduccion();
QStringList TiposIncidencias();
// Below the choice of an order, which it must not widen: cut at the end of that control.
void PonerTituloTrabajo(TVentana& ventana, const QString& titulo, const QString& control);
