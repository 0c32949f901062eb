#include "admin/administradores.h"
#include "admin/claves.h"
#include "admin/contrasenas.h"
#include "empresa_prueba.h"
#include "ui/lista.h"

namespace
{

void poner_control(bool activo)
{
  EscribirClaveGeneral("CONTROL_ACCESO", booleanaSN(activo));
  control_acceso = ControlAccesoGuardado();
  LeerPermisos();
}

class acceso : public empresa
{
protected:
  void SetUp() override
  {
    empresa::SetUp();
    bool ok;
    CargarEmpresaEjemplo(true, ok);
    poner_contrasena("ADMIN", CifrarContrasena("jefe"));
    poner_contrasena("ANNA", s_encriptar_linea("Ñu 7"));
    poner_control(true);
  }
  void TearDown() override
  {
    poner_control(false);
    UsuarioValido();
    empresa::TearDown();
  }
  void poner_contrasena(const QString& quien, const QString& guardada)
  {
    bool ok;
    tvalor v;
    r_apuntar_por_valor_parte_igual(rus, "Nombre", quien, ok);
    ASSERT_TRUE(r_leer_valor_apuntado(rus, v));
    r_evp_por_nombre(v, rus, "Contrasena", guardada);
    r_reemplazar_valor_apuntado(rus, v, ok);
    ASSERT_TRUE(ok);
  }
  bool entrar(const QString& quien, const QString& contrasena)
  {
    usuario.AlAbrir("FormLogin", [=](TVentana& v) {
      v.ComoUsuario("ComboBoxUsuario", quien);
      v.ComoUsuario("EditContrasena", contrasena);
      v.ComoUsuario("ButtonAceptar");
    });
    return UsuarioValido();
  }
};

}

TEST_F(acceso, TheProfileDecidesAndRefusalsAreExplained)
{
  ASSERT_TRUE(entrar("anna", "Ñu 7"));
  EXPECT_EQ(usuario_actual, "ANNA");
  EXPECT_FALSE(usuario_administrador);
  const struct {
    int area, derecho;
    bool concedido;
    int mensaje;  // 0: silent
  } casos[] = {{tarea::CL, derecho::LEER, true, 0},       {tarea::CL, derecho::BORRAR, false, 10218},
               {tarea::PT, derecho::MODIFICAR, false, 0}, {tarea::CF, derecho::LEER, false, 10216},
               {tarea::PT, derecho::CREAR, false, 10217}, {99, derecho::LEER, false, 0}};
  for (const auto& c : casos) {
    const auto antes = usuario.mensajes().size();
    EXPECT_EQ(TienePermiso(c.area, c.derecho), c.concedido) << c.area << '/' << c.derecho;
    const QStringList dichos = usuario.mensajes().mid(antes);
    EXPECT_EQ(dichos, c.mensaje ? QStringList{St(c.mensaje)} : QStringList{}) << c.area << '/' << c.derecho;
  }
  const auto antes = usuario.mensajes().size();
  EXPECT_FALSE(TienePermisoCallado(tarea::CF, derecho::LEER));
  EXPECT_EQ(usuario.mensajes().size(), antes);
}

TEST_F(acceso, AnOldPasswordLogsInOnceAndIsStoredEncrypted)
{
  EXPECT_FALSE(entrar("ANNA", "ñu 7"));
  EXPECT_EQ(usuario.mensajes().last(), St(10783));
  ASSERT_TRUE(entrar("ANNA", "Ñu 7"));
  const QString guardada = parte(rus, "Nombre", "ANNA", "Contrasena");
  EXPECT_TRUE(guardada.startsWith("$q1$"));
  EXPECT_LE(guardada.size(), 100);
  EXPECT_TRUE(entrar("ANNA", "Ñu 7"));
  EXPECT_FALSE(entrar("PETER", ""));  // has no password

  // An agent who sees only his own customers.
  EXPECT_EQ(codigo_agente_usuario, "ANNA");
  EXPECT_TRUE(usuario_solo_sus_clientes);
  EXPECT_EQ(FormPrincipal->ListaNombresClientes, (QStringList{"Harbour View Hotel", "Northfield School"}));
}

TEST_F(acceso, OneAdministratorAlwaysRemains)
{
  ASSERT_TRUE(entrar("ADMIN", "jefe"));
  EXPECT_TRUE(usuario_administrador);
  EXPECT_TRUE(HayAdministrador());
  EXPECT_FALSE(HayAdministrador("ADMIN"));
  EXPECT_FALSE(HayAdministrador({}, "ADMIN"));
  usuario.AlAbrir("FormConfigurarUsuariosPerfiles", [this](TVentana& v) {
    auto* usuarios = v.Control<TLista>("ListViewUsuarios");
    usuarios->SeleccionarId("ADMIN");
    v.ComoUsuario("ButtonBorrarUsuarios");
    EXPECT_EQ(usuario.mensajes().last(), St(12009));
    usuario.AlAbrir("FormUsuarios", [](TVentana& ficha) {
      ficha.ComoUsuario("ComboBoxPerfil", "SALES");
      ficha.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonEditarUsuarios");
    EXPECT_EQ(usuario.mensajes().last(), St(12009));
  });
  EditarUsuariosPerfiles();
  EXPECT_EQ(parte(rus, "Nombre", "ADMIN", "Perfil"), "ADMIN");
}

TEST_F(acceso, DeletingAProfileNamesItsUsers)
{
  ASSERT_TRUE(entrar("ADMIN", "jefe"));
  usuario.AlAbrir("FormConfigurarUsuariosPerfiles", [this](TVentana& v) {
    v.Control<TLista>("ListViewPerfiles")->SeleccionarId("SALES");
    v.ComoUsuario("ButtonBorrarPerfiles");
    EXPECT_TRUE(usuario.mensajes().last().contains("ANNA"));
  });
  EditarUsuariosPerfiles();
  EXPECT_EQ(parte(rper, "Código", "SALES", "Código"), "SALES");
}

// What a profile cannot be given is no reason to be less than an administrator.
TEST_F(acceso, AProfileOffersWhatHasAnEffect)
{
  ASSERT_TRUE(entrar("ADMIN", "jefe"));
  usuario.AlAbrir("FormConfigurarUsuariosPerfiles", [this](TVentana& v) {
    v.Control<TLista>("ListViewPerfiles")->SeleccionarId("SALES");
    usuario.AlAbrir("FormPerfiles", [](TVentana& ficha) {
      EXPECT_TRUE(ficha.Existe("CheckBoxPermiso6_1"));
      EXPECT_FALSE(ficha.Existe("CheckBoxPermiso10_1")) << "invoices show their prices to whoever reads them";
      for (int a = 0; a < tarea::NUMERO; ++a)
        for (int d = 0; d < derecho::RESERVADO; ++d)
          if (const QString c = QString("CheckBoxPermiso%1_%2").arg(a).arg(d); ficha.Existe(c)) ficha.Marcar(c);
      Fotografiar(ficha, "perfil");
      ficha.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonEditarPerfiles");
  });
  const QString antes = parte(rper, "Código", "SALES", "Permisos 10");
  EditarUsuariosPerfiles();
  EXPECT_EQ(parte(rper, "Código", "SALES", "Permisos 10")[1], antes[1]);
  bool ok;
  EXPECT_TRUE(TodosLosDerechos(PermisosDePerfil("SALES", ok)));
}

// Another workstation switches it off or on: whoever works here keeps the rights that he logged in with.
TEST_F(acceso, ASessionKeepsTheAccessControlItBeganWith)
{
  ASSERT_TRUE(entrar("ANNA", "Ñu 7"));
  bool ok;
  EscribirClaveGeneral("CONTROL_ACCESO", "N");
  a_leer_configuracion(ok);
  EXPECT_FALSE(TienePermisoCallado(tarea::CF, derecho::LEER));
  poner_control(false);
  EscribirClaveGeneral("CONTROL_ACCESO", "S");
  a_leer_configuracion(ok);
  EXPECT_TRUE(TienePermisoCallado(tarea::CF, derecho::LEER));
}

TEST_F(acceso, AUserWithoutPasswordIsStoredAndTold)
{
  ASSERT_TRUE(entrar("ADMIN", "jefe"));
  usuario.AlAbrir("FormConfigurarUsuariosPerfiles", [this](TVentana& v) {
    Fotografiar(v, "usuarios");
    v.Control<TLista>("ListViewUsuarios")->SeleccionarId("PETER");
    usuario.AlAbrir("FormUsuarios", [](TVentana& ficha) { ficha.ComoUsuario("ButtonAceptar"); });
    v.ComoUsuario("ButtonEditarUsuarios");
  });
  EditarUsuariosPerfiles();
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("PETER cannot log in"));
}
