#pragma once
#include <QString>

// PDF files of this workstation.
QString ArchivoVistaPrevia();            // one a session, written over by every preview
QString NombreDeArchivo(QString texto);  // what cannot stand in a file's name becomes "-"
