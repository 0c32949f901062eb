#include "production/production.h"
#include "quotes/quotes.h"
#include "shell/enlaces.h"

void CargarForms()
{
  IniciarPresupuestosLista();
  IniciarOrdenesTrabajoLista();
}
