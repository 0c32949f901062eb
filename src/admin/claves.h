#pragma once
#include <QString>

// The flat settings that all workstations share. A missing key has the value of a new installation.
QString LeerClaveGeneral(const QString& clave);
bool HayClavesGenerales();  // the file is there and whole: without it nobody would have to log in
void EscribirClaveGeneral(const QString& clave, const QString& valor);  // only when it changes something
