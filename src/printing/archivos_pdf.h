#pragma once
#include <QImage>
#include <QString>

// PDF files of this workstation.
QString ArchivoVistaPrevia();  // one a session, written over by every preview

// The picture of a letterhead; none when its file is not there, which the user is told.
QImage LeerMembrete(const QString& archivo);
