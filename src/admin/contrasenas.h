#pragma once
#include <QString>

// Passwords of the users. Stored is a salted hash; older records hold the password scrambled.
QString CifrarContrasena(const QString& contrasena);
enum class TContrasena { INCORRECTA, CORRECTA, CORRECTA_ANTIGUA };  // old form: to be stored anew
TContrasena ComprobarContrasena(const QString& guardada, const QString& contrasena);
