#pragma once
#include <QString>

// PDF files of this workstation.
QString ArchivoVistaPrevia();             // one a session, written over by every preview
QString NombreDeArchivo(QString texto);   // what cannot stand in a file's name becomes "-"
bool MostrarPdf(const QString& archivo);  // by the system's program; the user is told when there is none
