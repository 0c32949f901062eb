#pragma once
#include <QString>

// Somebody must always be able to administer the program while the access control is on: a user with a password whose
// profile has every right.
bool HayAdministrador(const QString& sin_usuario = {}, const QString& sin_perfil = {});
