/*
 * Lets the user choose where this workstation finds its data and whether it only captures job
 * reports; both are kept in the local configuration. Editar fills the controls from there and
 * shows the window, and OK leads to ButtonAceptarClick. That has PrepararCarpeta make sure the
 * chosen folder holds a database before the settings are written as one group. A changed folder
 * ends the running program, while a change of the check box alone does not.
 */
#include "admin/UnitConfigurarInstalacionEnRed.h"

#include "admin/admin.h"
#include "admin/copias.h"
#include "admin/datos_inicio.h"
#include "admin/traslado.h"
#include "tables/relacion.h"
#include "ui/elegir.h"

using namespace ui;

namespace
{
const QString seccion = QStringLiteral("SERVIDOR");
}

TFormConfigurarInstalacionEnRed::TFormConfigurarInstalacionEnRed()
    : TVentana("FormConfigurarInstalacionEnRed", "Network installation")
{
  const auto elegir = [this] {
    const QString carpeta = ElegirCarpeta(this, "Data folder", Texto("EditCarpeta"));
    if (!carpeta.isEmpty()) PonerTexto("EditCarpeta", carpeta);
  };
  Componer(
      Columna{Parrafo("LabelExplicacion",
                      "Several workstations work on the same data when each of them has the same data folder."),
              Formulario{{"Data folder:", Fila{Edit("EditCarpeta", 44), Boton("ButtonCarpeta", "Browse ...", elegir)}},
                         {"", Parrafo("LabelNota", "Empty: the data lie on this workstation only.")},
                         {"", Check("CheckBoxRecogida", "This workstation only captures job reports")},
                         {"", Parrafo("LabelNotaRecogida",
                                      "It then shows no main window. To turn it back, write "
                                      "RECOGIDA_DATOS=N into its config.cfg, section SERVIDOR.")}},
              Relleno()},
      {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
}

// Without the right to read, no window appears; with the right to read only, it opens but OK stays
// disabled.
void TFormConfigurarInstalacionEnRed::Editar()
{
  if (!TienePermiso(tarea::MAN, derecho::LEER)) return;
  PonerTexto("EditCarpeta", LeerVariableConfiguracionLocal(seccion, "PATH_SERVIDOR", {}));
  Marcar("CheckBoxRecogida", valor_si(LeerVariableConfiguracionLocal(seccion, "RECOGIDA_DATOS", "N")));
  Habilitar("ButtonAceptar", TienePermiso(tarea::MAN, derecho::MODIFICAR));
  MostrarModal();
}

// A folder without a database gets the data of this workstation, if the user wants it.
bool TFormConfigurarInstalacionEnRed::PrepararCarpeta(const QString& carpeta)
{
  // An empty path means local data, and a folder that already holds data is taken as it is, so the
  // copy below never goes over an existing database.
  if (carpeta.isEmpty() || HayDatos(carpeta)) return true;
  if (!QFileInfo(carpeta).isDir() || !QFileInfo(carpeta).isWritable()) {
    h_mensaje_key(St(12013) + carpeta);
    return false;
  }
  if (!h_pregunta(windowTitle(), windowTitle(), St(12012))) return false;
  // What others store meanwhile would be torn in the copy, or missing.
  const auto reserva = r_reservar_datos();
  // The reservation sits in a local variable, so it spans both the copying and the preparation
  // that follows.
  if (!reserva) {
    h_mensaje_key(St(12017));
    return false;
  }
  CursorEsperar();
  // The source is the data folder in use until now. The second step runs only on a complete copy
  // and reports through the same flag, so either failure ends in the same message and a false
  // result.
  bool ok = EstrenarDatos(CarpetaDatos(), carpeta);
  if (ok) PrepararCarpetaDatos(carpeta, ok);
  CursorNormal();
  if (!ok) h_mensaje_key(St(12013) + carpeta);
  return ok;
}

// Nothing is stored until the questions are answered and the folder is ready: each early return
// leaves the window open and the settings untouched.
void TFormConfigurarInstalacionEnRed::ButtonAceptarClick()
{
  const QString carpeta = QDir::cleanPath(Texto("EditCarpeta").trimmed());  // a "/" at the end makes no other folder
  // Both paths are cleaned before they are compared, so a stored "/srv/data/" and an entered
  // "/srv/data" count as the same folder.
  const QString anterior = QDir::cleanPath(LeerVariableConfiguracionLocal(seccion, "PATH_SERVIDOR", {}));
  const bool otra = carpeta != anterior;
  if (otra && carpeta.isEmpty() && !h_pregunta(windowTitle(), windowTitle(), St(12062))) return;
  if (!PrepararCarpeta(carpeta)) return;
  TEscriturasJuntas juntas;
  if (const QString copias = UbicacionCopias(); !copias.isEmpty()) PonerUbicacionCopias(copias);  // they stay here
  EscribirVariableConfiguracionLocal(seccion, "PATH_SERVIDOR", carpeta);
  if (otra) {
    // Going from "/srv/data" to an empty path stores "/srv/data" here; going to another folder
    // empties the key.
    EscribirVariableConfiguracionLocal(seccion, "CARPETA_DEJADA", carpeta.isEmpty() ? anterior : QString());
    if (!carpeta.isEmpty()) EscribirVariableConfiguracionLocal(seccion, "MEMBRETES", carpeta);
  }
  EscribirVariableConfiguracionLocal(seccion, "RECOGIDA_DATOS", booleanaSN(Marcado("CheckBoxRecogida")));
  // On failure the window stays open, since accept() has not been reached.
  if (!juntas.Terminar()) return h_mensaje_key(St(12013) + carpeta_puesto());
  h_mensaje_key(St(otra ? 12072 : 12014));
  accept();
  if (!otra) return;
  r_finalizar();  // what was entered from now on would stay behind
  FormPrincipal->TerminarSinCierre();
}

void EditarInstalacionEnRed()
{
  TFormConfigurarInstalacionEnRed().Editar();
}
