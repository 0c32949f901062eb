#include "common/configuracion_local.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
const QString ARCHIVO = u"config.cfg"_s;
}

QString LeerVariableConfiguracionLocal(const QString& seccion, const QString& clave, const QString& defecto)
{
  bool ok = false;
  return left(LeerClaveSeccion(ARCHIVO, seccion, clave, defecto, ok).trimmed(), 250);
}

void EscribirVariableConfiguracionLocal(const QString& seccion, const QString& clave, const QString& valor)
{
  if (!EscribirClaveSeccion(ARCHIVO, seccion, clave, valor))
    throw ErrorES(u"Unable to write to "_s + RutaEscritura(ARCHIVO));
}

void BorrarVariableConfiguracionLocal(const QString& seccion, const QString& clave)
{
  if (!BorrarClaveSeccion(ARCHIVO, seccion, clave)) throw ErrorES(u"Unable to write to "_s + RutaEscritura(ARCHIVO));
}

bool LeerVariableConfiguracionBooleanLocal(const QString& seccion, const QString& clave, const QString& defecto)
{
  return SiNo_a_boolean(LeerVariableConfiguracionLocal(seccion, clave, defecto));
}

void EscribirVariableConfiguracionBooleanLocal(const QString& seccion, const QString& clave, bool valor)
{
  EscribirVariableConfiguracionLocal(seccion, clave, booleanaSiNo(valor));
}

bool ExisteSeccionConfiguracionLocal(const QString& seccion)
{
  return !ClavesSeccion(ARCHIVO, seccion).isEmpty();
}

void BorrarSeccionConfiguracionLocal(const QString& seccion)
{
  if (!BorrarSeccionArchivo(ARCHIVO, seccion)) throw ErrorES(u"Unable to write to "_s + RutaEscritura(ARCHIVO));
}

QString var_read_local(const QString& archivo, const QString& clave)
{
  bool ok = false;
  return LeerClaveLlana(archivo, clave, ok);
}

void var_write_local(const QString& archivo, const QString& clave, const QString& valor)
{
  EscribirClaveLlana(archivo, clave, valor);
}
