/*
 * Manages the users, their profiles and the switch that turns access control on. Both tables run
 * through the same methods, which take a TTabla with the list, card, relation and key part they
 * need. Deletions take effect at once and are not undone by Cancel, whereas the check box counts
 * only with OK. Deleting and switching on both depend on HayAdministrador, so that access control
 * is not left on without an administrator.
 */
#include "admin/UnitConfigurarUsuariosPerfiles.h"

#include "admin/UnitPerfiles.h"
#include "admin/UnitUsuarios.h"
#include "admin/admin.h"
#include "admin/administradores.h"
#include "admin/claves.h"
#include "admin/datos_inicio.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/lista.h"

using namespace ui;

namespace
{

// Collects the names in one pass over the users; the part indices are looked up once, before the
// pass. A profile that nobody has gives an empty list.
QStringList usuarios_del_perfil(const QString& codigo)
{
  const int nombre = indice_parte_relacion_por_nombre(rus, "Nombre"),
            perfil = indice_parte_relacion_por_nombre(rus, "Perfil");
  QStringList usuarios;
  Recorrer(rus, [&](const tvalor& v) {
    if (misma_clave(v.texto(perfil), codigo)) usuarios += v.texto(nombre);
  });
  return usuarios;
}

}

// The first column of each list must be the key part of its relation, because Rellenar takes the
// first text of a row as its id and Abrir and Borrar search by that id. The lists must exist
// before Tabla puts them into the layout.
TFormConfigurarUsuariosPerfiles::TFormConfigurarUsuariosPerfiles()
    : TVentana("FormConfigurarUsuariosPerfiles", "Configuring access control")
{
  m_usuarios.ficha = std::make_unique<TFormUsuarios>();
  m_usuarios.relacion = rus;
  m_usuarios.clave = "Nombre";
  m_usuarios.lista =
      Lista("ListViewUsuarios", {{"Nombre", "User", 120}, {"Perfil", "Profile", 100}, {"Codigo Agente", "Agent", 80}});
  m_perfiles.ficha = std::make_unique<TFormPerfiles>();
  m_perfiles.relacion = rper;
  m_perfiles.clave = "Código";
  m_perfiles.lista = Lista("ListViewPerfiles", {{"Código", "Profile", 100}, {"Descripcion", "Description", 160}});

  Componer(Columna{Check("CheckBoxControlAcceso", "Access control on: every user logs in with his password"), Hueco(1),
                   Estirar(Fila{Tabla(m_usuarios, "GroupBoxUsuarios", "Users"),
                                Tabla(m_perfiles, "GroupBoxPerfiles", "Profiles")}),
                   Parrafo("LabelNota", "Other workstations follow when they are started again.")},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
}

// Defined here because the header only declares TFicha, and the unique_ptr members need the
// complete type to destroy their cards.
TFormConfigurarUsuariosPerfiles::~TFormConfigurarUsuariosPerfiles() = default;

// Button names come from the group name: "GroupBoxUsuarios" gives the suffix "Usuarios" and so
// "ButtonNuevoUsuarios", which Editar relies on to disable it. The handlers keep a reference to
// the table, so it must live as long as the window, as the two members do.
QGroupBox* TFormConfigurarUsuariosPerfiles::Tabla(TTabla& tabla, const QString& nombre, const QString& titulo)
{
  const QString sufijo = nombre.mid(QStringLiteral("GroupBox").size());
  connect(tabla.lista, &TLista::Abierta, this, [this, &tabla] { Abrir(tabla); });
  return Grupo(nombre, titulo,
               {Estirar(tabla.lista),
                Fila{Boton("ButtonNuevo" + sufijo, "New", [this, &tabla] { Nuevo(tabla); }),
                     Boton("ButtonEditar" + sufijo, "Edit", [this, &tabla] { Abrir(tabla); }),
                     Boton("ButtonBorrar" + sufijo, "Delete", [this, &tabla] { Borrar(tabla); }), Relleno()}});
}

void TFormConfigurarUsuariosPerfiles::Editar()
{
  if (!TienePermiso(tarea::US, derecho::LEER)) return;
  Marcar("CheckBoxControlAcceso", ControlAccesoGuardado());
  const bool modificar = TienePermiso(tarea::US, derecho::MODIFICAR);
  // The Edit buttons are left out, so a user who may only read can still open the cards.
  for (const char* control : {"ButtonAceptar", "CheckBoxControlAcceso", "ButtonNuevoUsuarios", "ButtonBorrarUsuarios",
                              "ButtonNuevoPerfiles", "ButtonBorrarPerfiles"})
    Habilitar(control, modificar);
  Rellenar(m_usuarios);
  Rellenar(m_perfiles);
  MostrarModal();
}

void TFormConfigurarUsuariosPerfiles::Rellenar(TTabla& tabla)
{
  // The selection is remembered by id, since rows may move when the list is rebuilt. If that
  // record is gone, the first row is selected.
  const QString elegido = tabla.lista->IdSeleccionada();
  tabla.lista->Empezar();
  Recorrer(tabla.relacion, [&](const tvalor& v) {
    QStringList textos;
    for (const TColumna& columna : tabla.lista->Columnas()) textos += r_lvp_por_nombre(v, tabla.relacion, columna.id);
    tabla.lista->Anadir(textos[0], textos);
  });
  tabla.lista->Terminar();
  if (!tabla.lista->SeleccionarId(elegido)) tabla.lista->Seleccionar(0);
}

// Does nothing when no record has the selected key, for example after a colleague deleted it. The
// permissions are read again afterwards, as the card may have changed a user or profile they
// depend on.
void TFormConfigurarUsuariosPerfiles::Abrir(TTabla& tabla)
{
  if (!ApuntarPorParte(tabla.relacion, tabla.clave, tabla.lista->IdSeleccionada())) return;
  tabla.ficha->EditarApuntado();
  Rellenar(tabla);
  LeerPermisos();
}

void TFormConfigurarUsuariosPerfiles::Nuevo(TTabla& tabla)
{
  tabla.ficha->CrearNuevo();
  Rellenar(tabla);
  // Only an accepted card moves the selection to the new record; otherwise the one restored by
  // Rellenar stays.
  if (tabla.ficha->Aceptado) tabla.lista->SeleccionarId(tabla.ficha->CodigoApuntado);
}

void TFormConfigurarUsuariosPerfiles::Borrar(TTabla& tabla)
{
  const QString codigo = tabla.lista->IdSeleccionada();
  if (codigo.isEmpty() || !TienePermiso(tarea::US, derecho::MODIFICAR)) return;
  const bool usuario = &tabla == &m_usuarios;
  // The record about to go is passed as user or as profile, with the other argument empty, to ask
  // whether an administrator remains without it. This early test spares the user a pointless
  // question; confirmar() decides again below, when the deletion is under way.
  if (ControlAccesoGuardado() && !HayAdministrador(usuario ? codigo : QString(), usuario ? QString() : codigo)) {
    h_mensaje_key(St(12009));
    return;
  }
  const QString titulo = usuario ? "Delete user" : "Delete profile";
  const QStringList suyos = usuario ? QStringList() : usuarios_del_perfil(codigo);
  const QString aviso = suyos.isEmpty() ? "" : " These users have it and could not read anything: " + suyos.join(", ");
  if (!h_pregunta(titulo, titulo, "Are you sure you want to delete " + codigo + "?" + aviso)) return;
  // Zero means no objection. The message waits until the block has ended, so the change is not
  // held open while the user reads it. A record that has already vanished also leaves zero, and
  // its row is then removed like a deleted one.
  int motivo = 0;
  {
    TCambioAccesos cambio;
    if (ApuntarPorParte(tabla.relacion, tabla.clave, codigo)) {  // a colleague may have deleted it
      bool ok = false;
      if (ValorApuntadoEnUso(tabla.relacion))
        motivo = 10321;
      else
        r_eliminar_valor_apuntado(tabla.relacion, ok);
      if (!motivo && !ok) motivo = 901;
      if (!motivo && !cambio.confirmar()) motivo = 12009;
    }
  }
  if (motivo) return h_mensaje_key(St(motivo));
  tabla.lista->Borrar(QStringList{codigo});
}

// False: it stays as it was, and the user has been told.
bool TFormConfigurarUsuariosPerfiles::PonerControl(bool activo)
{
  // The administrator is looked for again inside the operation, because the check in
  // ButtonAceptarClick came before it and may be outdated. Switching off needs no administrator.
  bool ok;
  {
    const TOperacion a_la_vez({rcf, rus, rper});  // nobody takes the last administrator's rights meanwhile
    ok = !activo || HayAdministrador();
    if (ok) EscribirClaveGeneral("CONTROL_ACCESO", booleanaSN(activo));
  }
  if (!ok) {
    h_mensaje_key(St(12007));
    return false;
  }
  // The write returns no result, so reading the stored value back shows whether it succeeded. Only
  // then does the running program take over the new state.
  if (ControlAccesoGuardado() != activo) {
    h_mensaje_key(St(12013) + CarpetaDatos());
    return false;
  }
  control_acceso = activo;
  LeerPermisos();
  return true;
}

void TFormConfigurarUsuariosPerfiles::ButtonAceptarClick()
{
  const bool activo = Marcado("CheckBoxControlAcceso");
  // This holds even when the box was already ticked: without an administrator the window cannot be
  // left with OK while it is on.
  if (activo && !HayAdministrador()) {
    h_mensaje_key(St(12007));
    return;
  }
  const bool cambia = activo != ControlAccesoGuardado();
  if (cambia && !PonerControl(activo)) return;
  // The window is closed before the login is asked for.
  accept();
  // Whoever switches it on logs in at once; who cannot, leaves it off.
  if (cambia && activo && !UsuarioValido()) PonerControl(false);
}

void EditarUsuariosPerfiles()
{
  TFormConfigurarUsuariosPerfiles().Editar();
}
