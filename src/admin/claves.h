#pragma once
#include <QString>

// The flat settings that all workstations share. What a company has not set has the value of a new installation.
QString LeerClaveGeneral(const QString& clave);
void EscribirClaveGeneral(const QString& clave, const QString& valor);  // only when it changes something
