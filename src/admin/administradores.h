#pragma once
#include "tables/operations/operacion.h"

// Somebody must always be able to administer the program while the access control is on: a user with a password whose
// profile has every right.
bool HayAdministrador(const QString& sin_usuario = {}, const QString& sin_perfil = {});

// A change of users or profiles that holds both tables, so that two administrators cannot take each other's rights.
class TCambioAccesos
{
public:
  TCambioAccesos();
  bool confirmar();  // false: nobody could administer any more, and nothing has happened

private:
  TOperacion m_cambio;
};
