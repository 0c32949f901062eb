#pragma once
#include <QString>

#include "ui/documento.h"

// PDF files of this workstation.
QString ArchivoVistaPrevia();  // one a session, written over by every preview

// On the chosen printer, or into the named file. False: the user has been told, `rechazo` if it was the printer.
bool EntregarDocumento(const TPaginas& paginas, const QString& archivo, const QString& rechazo,
                       TCalidadImagen calidad = TCalidadImagen::MUY_ALTA, int copias = 1);

// The picture of a letterhead; none when its file is not there, which the user is told.
QImage LeerMembrete(const QString& archivo);
