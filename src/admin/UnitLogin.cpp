#include "admin/UnitLogin.h"

#include "admin/configuracion.h"
#include "admin/contrasenas.h"
#include "admin/permisos.h"
#include "admin/principal.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/controles.h"

using namespace ui;

namespace
{

constexpr int pausa_tras_error = 1000;  // milliseconds

// The user's record, whatever the case of the name typed; false when there is none.
bool buscar_usuario(const QString& nombre, tvalor& usuario)
{
  const int parte = indice_parte_relacion_por_nombre(rus, "Nombre");
  const QString buscado = mayusculas(nombre);
  bool hallado = false;
  Recorrer(rus, [&](const tvalor& v) {
    if (hallado || mayusculas(v.texto(parte)) != buscado) return;
    usuario = v;
    hallado = true;
  });
  return hallado && !buscado.isEmpty();
}

void guardar_cifrada(const QString& nombre, const QString& contrasena)
{
  const TBloqueo bloqueo(rus);
  bool ok;
  tvalor v;
  r_apuntar_por_valor_parte_igual(rus, "Nombre", nombre, ok);
  if (!ok || r_ninguno(rus) || !r_leer_valor_apuntado(rus, v)) return;
  r_evp_por_nombre(v, rus, "Contrasena", CifrarContrasena(contrasena));
  r_reemplazar_valor_apuntado(rus, v, ok);
  if (!ok) d_track("Eve contrasena " + nombre);
}

void poner_usuario(const tvalor& v)
{
  usuario_actual = r_lvp_por_nombre(v, rus, "Nombre");
  codigo_agente_usuario = r_lvp_por_nombre(v, rus, "Codigo Agente");
  usuario_es_agente = !codigo_agente_usuario.isEmpty();
  usuario_solo_sus_clientes =
      usuario_es_agente && r_lvp_por_nombre(v, rus, "Atributos").contains(u'S', Qt::CaseInsensitive);
  LeerPermisos();
}

}

TFormLogin::TFormLogin() : TVentana("FormLogin", titulo_programa)
{
  Componer(Columna{Titulo("", "Log in"), Hueco(),
                   Formulario{{"User:", Combo("ComboBoxUsuario", {}, 28)}, {"Password:", Edit("EditContrasena", 28)}}},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control<QLineEdit>("EditContrasena")->setEchoMode(QLineEdit::Password);
}

void TFormLogin::FormShow()
{
  const QStringList usuarios = ListaValoresParte(rus, "Nombre", true, 0, true, false);
  PonerElementos("ComboBoxUsuario", usuarios);
  const auto yo =
      std::ranges::find_if(usuarios, [](const QString& u) { return mayusculas(u) == mayusculas(UsuarioWindows()); });
  PonerTexto("ComboBoxUsuario", yo == usuarios.end() ? QString() : *yo);
  PonerTexto("EditContrasena", {});
  Foco(yo == usuarios.end() ? "ComboBoxUsuario" : "EditContrasena");
}

void TFormLogin::ButtonAceptarClick()
{
  const QString contrasena = Texto("EditContrasena");
  tvalor usuario;
  const TContrasena acierto = buscar_usuario(Texto("ComboBoxUsuario"), usuario)
                                  ? ComprobarContrasena(r_lvp_por_nombre(usuario, rus, "Contrasena"), contrasena)
                                  : TContrasena::INCORRECTA;
  if (acierto == TContrasena::INCORRECTA) {
    delay(pausa_tras_error);
    h_mensaje_key(St(10783));
    Foco("EditContrasena");
    return;
  }
  poner_usuario(usuario);
  if (acierto == TContrasena::CORRECTA_ANTIGUA) guardar_cifrada(usuario_actual, contrasena);
  accept();
}

bool UsuarioValido()
{
  if (!control_acceso) {
    usuario_es_agente = usuario_solo_sus_clientes = false;
    codigo_agente_usuario.clear();
    usuario_administrador = true;
    return true;
  }
  const bool restringido = usuario_solo_sus_clientes;
  if (!TFormLogin().MostrarModal()) return false;
  // The shared lists were filled before anyone had logged in.
  if (usuario_solo_sus_clientes || restringido) FormPrincipal->CargarListas();
  return true;
}
