#include "admin/administradores.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "tables/relacion.h"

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
    const auto letras = PermisosDePerfil(p, ok);
    return ok && TodosLosDerechos(letras);
  });
}
