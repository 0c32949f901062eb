/*
 * Accepts an empty or unchanged box at once; any other text must read as a number from 1 to below
 * primera_copia_de_trabajo.
 */
#include "admin/numeracion.h"

#include "tables/definition/tablas.h"
#include "ui/ventana.h"

bool ComprobarNumeroSiguiente(TVentana& ventana, const QString& control, const QString& propuesto)
{
  const QString escrito = ventana.Texto(control).trimmed();
  if (escrito.isEmpty() || escrito == propuesto) return true;
  // Unreadable text counts as 0 and so fails the range below.
  const double numero = ventana.SeLee(control) ? ventana.Numero(control) : 0;
  if (numero >= 1 && numero < primera_copia_de_trabajo) return true;
  return ventana.Rechazar(control, escrito + ": The next number is a whole one from 1 to " +
                                       QString::number(primera_copia_de_trabajo - 1) + '.');
}
