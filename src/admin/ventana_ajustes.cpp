#include "admin/ventana_ajustes.h"

#include "admin/claves.h"
#include "admin/configuracion.h"
#include "admin/datos_inicio.h"
#include "admin/permisos.h"
#include "tables/relacion.h"

using namespace ui;

TVentanaAjustes::TVentanaAjustes(const QString& nombre, const QString& rotulo, int area)
    : TVentanaEditable(nombre, rotulo), m_area(area)
{
}

void TVentanaAjustes::ComponerAjustes(const Pieza& contenido, std::initializer_list<Pieza> izquierda)
{
  Fila botones(izquierda);
  Componer(contenido, {botones, Relleno(), Boton("ButtonCancelar", "Cancel", [this] { TVentana::reject(); }),
                       BotonPrincipal("ButtonAceptar", "OK", [this] {
                         if (ComprobarEscrito() && Comprobar() && Guardar()) accept();
                       })});
}

void TVentanaAjustes::Editar()
{
  if (!TienePermiso(m_area, derecho::LEER)) return;
  {
    const TBloqueo bloqueo(rcf);
    Leer();
  }
  Habilitar("ButtonAceptar", TienePermiso(m_area, derecho::MODIFICAR));
  AplicarReglas();
  if (MostrarModal()) Escrito();
}

bool TVentanaAjustes::Guardar()
{
  bool ok = HayClavesGenerales();  // where the file is gone, a new one would hold the changed keys alone
  if (ok) {
    const TBloqueo bloqueo(rcf);
    TEscriturasJuntas juntas;
    ok = false;
    Escribir(ok);
    if (!ok) juntas.Descartar();
    ok = juntas.Terminar() && ok;
  }
  if (!ok) {
    h_mensaje_key(St(12013) + CarpetaDatos());
    return false;
  }
  a_leer_configuracion(ok);
  return true;
}
