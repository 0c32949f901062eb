/*
 * Edits a user of rus: profile, password, sales agent and whether he is limited to his own
 * customers. TCampos ties the two combo boxes to their parts, while AntesDeEscribir moves the
 * password and the letter S of Atributos by hand, and ValorLeido shows that letter as a tick.
 * Guardar wraps the base save in a TCambioAccesos, which can refuse a change that would leave no
 * administrator.
 */
#include "admin/UnitUsuarios.h"

#include "admin/administradores.h"
#include "admin/configuracion.h"
#include "admin/contrasenas.h"
#include "admin/permisos.h"
#include "tables/relacion.h"
#include "ui/controles.h"

using namespace ui;

TFormUsuarios::TFormUsuarios() : TFicha("FormUsuarios", "User ", rus, tarea::US, "usuario", "Nombre")
{
  ComponerFicha(Columna{Formulario{{"Profile:", ComboLista("ComboBoxPerfil", {}, 28)},
                                   {"Password:", Edit("EditContrasena", 28)},
                                   {"Password again:", Edit("EditContrasenaRepetida", 28)},
                                   {"Sales agent:", ComboLista("ComboBoxAgente", {}, 28)},
                                   {"", Check("CheckBoxSoloSusClientes", "Sees only his own customers and quotes")}},
                        Parrafo("LabelNota", "An empty password leaves the present one as it is."), Relleno()});
  for (const char* control : {"EditContrasena", "EditContrasenaRepetida"})
    Control<QLineEdit>(control)->setEchoMode(QLineEdit::Password);
  HabilitarSi("CheckBoxSoloSusClientes", [this] { return !Texto("ComboBoxAgente").isEmpty(); });
  campos = TCampos(this, {{"ComboBoxPerfil", "Perfil"}, {"ComboBoxAgente", "Codigo Agente"}});
}

void TFormUsuarios::Preparar()
{
  PonerElementos("ComboBoxPerfil", ListaValoresParte(rper, "Código", true, 0, true, false));
  // The empty first entry lets a user have no sales agent.
  PonerElementos("ComboBoxAgente", QStringList{QString()} + ListaValoresParte(rag, "Código", true, 0, true, false));
  PonerTexto("EditContrasena", {});
  PonerTexto("EditContrasenaRepetida", {});
}

void TFormUsuarios::ValorLeido()
{
  Marcar("CheckBoxSoloSusClientes",
         r_lvp_por_nombre(valor, rus, "Atributos").contains(QChar('S'), Qt::CaseInsensitive));
}

bool TFormUsuarios::Comprobar()
{
  const QString contrasena = Texto("EditContrasena");
  if (contrasena != Texto("EditContrasenaRepetida")) {
    Foco("EditContrasena");
    h_mensaje_key(St(12008));
    return false;
  }
  return true;
}

bool TFormUsuarios::Guardar()
{
  // Starts before the base save, so that confirmar can still refuse what that save wrote.
  TCambioAccesos cambio;
  if (!TFicha::Guardar()) return false;
  Aceptado = cambio.confirmar();
  if (!Aceptado) motivo = St(12009);
  return Aceptado;
}

// His name may serve for an operator only, so he is stored all the same.
void TFormUsuarios::Escrito()
{
  if (ControlAccesoGuardado() && r_lvp_por_nombre(valor, rus, "Contrasena").isEmpty())
    h_mensaje_key(r_lvp_por_nombre(valor, rus, "Nombre") + " cannot log in: he has no password yet.");
}

void TFormUsuarios::AntesDeEscribir()
{
  if (const QString contrasena = Texto("EditContrasena"); !contrasena.isEmpty())
    r_evp_por_nombre(valor, rus, "Contrasena", CifrarContrasena(contrasena));
  // The other letters of Atributos survive: with the box cleared "BS" becomes "B", with it ticked
  // and an agent chosen it is "BS" again.
  QString atributos = r_lvp_por_nombre(valor, rus, "Atributos").remove(QChar('S'), Qt::CaseInsensitive);
  // The agent is asked for again because a disabled box can still be ticked.
  if (Marcado("CheckBoxSoloSusClientes") && !Texto("ComboBoxAgente").isEmpty()) atributos += 'S';
  r_evp_por_nombre(valor, rus, "Atributos", atributos);
}
