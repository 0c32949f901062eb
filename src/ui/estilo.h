#pragma once
#include <QtWidgets>

// The look of the program: colours, letters, spacing and icons have their one home here.

// Palette, style and font of every window. Called once, before the first window is made, and again after the colour
// scheme has changed.
void AplicarEstilo(QApplication& aplicacion);

namespace estilo
{
// Colours by their role. The accent follows the colour scheme that the user chose for his lists.
QColor acento();
QColor acento_suave();  // ground of what is marked or pressed
QColor seleccion();     // ground of selected rows
QColor fondo();         // behind the cards of a window
QColor superficie();    // cards, fields, lists
QColor borde();
QColor texto();
QColor texto_secundario();
QColor texto_desactivado();
QColor aviso();     // errors, overdue, negative
QColor atencion();  // nothing wrong, but worth a look
QColor exito();     // done, paid

// Of charts, neighbours also differing in lightness: green, amber, plum, teal, blue, grey.
QColor serie(int n);
QColor mezcla(const QColor& a, const QColor& b, double parte_a);

// Distances come in steps of 4 pixels: 1 within a control, 2 between controls, 4 between groups, 6 at the borders.
constexpr int paso(int n)
{
  return 4 * n;
}

enum class letra { normal, nota, destacada, apartado, titulo, cifra };
QFont fuente(letra cual);
void PonerLetra(QWidget* control, letra cual);  // also its colour: notes are paler
// Larger type and controls for windows that are used standing, once they are composed.
void Ampliar(QWidget* ventana);

// A drawing of resources/iconos, in the colour of the text (or the one given) and crisp at any size.
QIcon icono(const QString& nombre, const QColor& color = {});

// Width of n ordinary characters in the program's font.
int ancho_letras(int n);
}
