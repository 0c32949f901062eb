/*
 * Reads and writes the shared settings of config.cfg; a key missing there is looked up in the
 * initial config.cfg among the resources.
 */
#include "admin/claves.h"

#include "common/Txt.h"
#include "tables/relacion.h"

QString LeerClaveGeneral(const QString& clave)
{
  bool ok;
  return var_read_o_defecto("config.cfg", clave, LeerClaveLlana(carpeta_recursos() + "/inicial/config.cfg", clave, ok));
}

bool HayClavesGenerales()
{
  const QString falta = "?";
  return var_read_o_defecto("config.cfg", "CONTROL_ACCESO", falta) != falta;
}

void EscribirClaveGeneral(const QString& clave, const QString& valor)
{
  if (LeerClaveGeneral(clave) != valor) var_write("config.cfg", clave, valor);
}
