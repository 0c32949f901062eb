#include "admin/ventana_ajustes.h"

#include "admin/configuracion.h"
#include "admin/permisos.h"
#include "tables/relacion.h"

using namespace ui;

TVentanaAjustes::TVentanaAjustes(const QString& nombre, const QString& rotulo, int area)
    : TVentana(nombre, rotulo), m_area(area)
{
}

void TVentanaAjustes::ComponerAjustes(const Pieza& contenido, std::initializer_list<Pieza> izquierda)
{
  Fila botones(izquierda);
  Componer(contenido, {botones, Relleno(), Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
                       BotonPrincipal("ButtonAceptar", "OK", [this] {
                         if (Comprobar()) accept();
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
  if (!MostrarModal()) return;
  bool ok;
  {
    const TBloqueo bloqueo(rcf);
    TEscriturasJuntas juntas;
    ok = false;
    Escribir(ok);
    ok = juntas.Terminar() && ok;
  }
  if (!ok) h_mensaje_key(St(10213) + "config.cfg" + St(10214));
  a_leer_configuracion(ok);
  Escrito();
}
