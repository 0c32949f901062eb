#pragma once
#include <QPrinter>

#include "ui/documento.h"

class QWidget;

// The one printer of the program: what the user chooses lasts until the program ends.
QPrinter& Impresora();
// The system's dialog; without any printer it still offers to print into a file.
bool ElegirImpresora(QWidget* ventana);
// To be asked before printing: a printer that writes files needs to know which. False: the user gave up.
// documento: "Invoice 12", the name that is proposed for the file.
bool PrepararImpresora(QWidget* ventana, const QString& documento = {});

// Its sheet in millimetres, upright or across; the printer keeps the orientation, so every document asks for its own.
QSizeF HojaImpresora(bool apaisada);

// On smaller paper it is made smaller. False: the printer, or the file it was told to write, did not take the document.
bool Imprimir(const TPaginas& paginas, int copias = 1);
// Takes the place of an earlier file only when it is complete.
bool CrearPdf(const TPaginas& paginas, const QString& archivo, TCalidadImagen calidad = TCalidadImagen::MUY_ALTA);
