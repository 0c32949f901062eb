/*
 * Decides whether somebody could still administer the program, and refuses to confirm a change of
 * users or profiles that would prevent it.
 */
#include "admin/administradores.h"

#include "admin/configuracion.h"
#include "admin/permisos.h"
#include "common/Txt.h"
#include "tables/relacion.h"

// The arguments leave out one user or one profile, so the question can be put before either goes.
bool HayAdministrador(const QString& sin_usuario, const QString& sin_perfil)
{
  const int nombre = indice_parte_relacion_por_nombre(rus, "Nombre"),
            contrasena = indice_parte_relacion_por_nombre(rus, "Contrasena"),
            perfil = indice_parte_relacion_por_nombre(rus, "Perfil");
  QStringList perfiles;
  Recorrer(rus, [&](const tvalor& v) {
    if (!v.vacio(contrasena) && v.texto(nombre) != sin_usuario && v.texto(perfil) != sin_perfil)
      perfiles += v.texto(perfil);
  });
  return std::ranges::any_of(perfiles, [](const QString& p) {
    bool ok;
    // A profile whose rights cannot be read does not count as an administrator's.
    const auto letras = PermisosDePerfil(p, ok);
    return ok && TodosLosDerechos(letras);
  });
}

TCambioAccesos::TCambioAccesos() : m_cambio({rus, rper}) {}

bool TCambioAccesos::confirmar()
{
  // As it is stored: a colleague may have switched the access control on since this session read it.
  if (ControlAccesoGuardado() && !HayAdministrador()) return false;
  m_cambio.confirmar();
  return true;
}
