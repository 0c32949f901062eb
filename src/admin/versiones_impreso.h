#pragma once
#include <QString>

// New versions of the printed documents; the present ones are told by LeerVersionesImpreso (tables/relacion.h).

// Why a name cannot be that of a new version; empty when it can.
QString MotivoNombreVersion(int tipo, const QString& nombre);

// Copies the settings and texts of a version to a new name. False: something could not be written, and there is no new
// version.
bool CopiarVersionImpreso(int tipo, const QString& origen, const QString& nueva);
