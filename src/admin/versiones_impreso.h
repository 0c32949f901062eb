#pragma once
#include <QString>

// New versions of the printed documents; the present ones are told by LeerVersionesImpreso (tables/relacion.h).

// Why a name cannot be that of a new version; empty when it can.
QString MotivoNombreVersion(int tipo, const QString& nombre);

// Copies the settings and texts of a version to a new name. False: something could not be written, and there is no new
// version.
bool CopiarVersionImpreso(int tipo, const QString& origen, const QString& nueva);

// Before those of another company take their place.
void OlvidarVersionesImpreso();

// The letterhead that this workstation has chosen for a section of settings, which is a kind of document and its
// version. It is a choice for one company: after "Network installation" or an import there is none yet.
QString LeerMembretePuesto(const QString& seccion, const QString& defecto);
void PonerMembretePuesto(const QString& seccion, const QString& archivo);
void QuitarMembretePuesto(const QString& seccion);
