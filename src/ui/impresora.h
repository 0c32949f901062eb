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

// Takes the place of an earlier file only when it is complete.
bool CrearPdf(const TPaginas& paginas, const QString& archivo, TCalidadImagen calidad = TCalidadImagen::MUY_ALTA);

// On the chosen printer, smaller where its paper is smaller, or into the named file. False: the user has been told,
// `rechazo` if it was the printer.
bool EntregarDocumento(const TPaginas& paginas, const QString& archivo, const QString& rechazo,
                       TCalidadImagen calidad = TCalidadImagen::MUY_ALTA, int copias = 1);
