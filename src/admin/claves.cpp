#include "admin/claves.h"

#include "common/Txt.h"
#include "tables/relacion.h"

QString LeerClaveGeneral(const QString& clave)
{
  const QString valor = var_read("config.cfg", clave);
  bool ok;
  return valor.isEmpty() ? LeerClaveLlana(carpeta_recursos() + "/inicial/config.cfg", clave, ok) : valor;
}

void EscribirClaveGeneral(const QString& clave, const QString& valor)
{
  if (LeerClaveGeneral(clave) != valor) var_write("config.cfg", clave, valor);
}
