#pragma once
#include <QString>
#include <functional>

class TVentana;
class TFormPresupuestos;

// Once the window is on the screen: a tip speaks of what the user sees.
void AlVerse(TVentana* ventana, std::function<void()> accion);

// The windows around the quote sheet. Each works for the sheet it is given, on the component of its front tab unless
// it shows all of them, and returns when the user has closed it and the sheet shows the new price.

// por_si_sola: not asked for by the user, who is told where to find them again.
void EditarOperaciones(TFormPresupuestos& hoja, bool por_si_sola = false);
void EditarMateriales(TFormPresupuestos& hoja);

namespace pagina_opciones
{
enum tpagina { GENERAL, MARGENES, TINTA, PLANAS };
}
void EditarOpciones(TFormPresupuestos& hoja, pagina_opciones::tpagina pagina = pagina_opciones::GENERAL);

// Prices the quote for several quantities.
void EditarEscalado(TFormPresupuestos& hoja);

// The extended description of a job. archivo: whole name. With solo_lectura nothing can be kept.
void EditarDescripcionAmpliada(const QString& archivo, bool es_ot, bool solo_lectura);
