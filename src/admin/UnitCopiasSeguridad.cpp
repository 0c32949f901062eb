/*
 * Shows the backups made so far, starts new ones, restores a selected one and edits where and how
 * often they are made. The folder is stored through PonerUbicacionCopias, apart from the other
 * settings, which go to the shared configuration. Guardar runs when a folder is chosen and again
 * when the window closes, and writes only what differs from m_leidos. The ids in the list are
 * backup names, which Restaurar joins to the folder.
 */
#include "admin/UnitCopiasSeguridad.h"

#include "admin/admin.h"
#include "admin/copias.h"
#include "admin/datos_inicio.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/lista.h"

using namespace ui;

namespace
{
const QString seccion = QStringLiteral("CopiasSeguridad");
}

TFormCopiasSeguridad::TFormCopiasSeguridad()
    : TVentana("FormCopiasSeguridad", "Backups"),
      m_copias(Lista("ListViewCopias", {{"Fecha", "Made", 160}, {"Contenido", "Contents", 160}}))
{
  const auto elegir = [this] {
    const QString carpeta = ElegirCarpeta(this, "Folder of the backups", Texto("EditUbicacion"));
    if (carpeta.isEmpty()) return;
    const QFileInfo elegida(carpeta);
    const QString nombre = elegida.fileName();
    // Both the prefix and a readable moment are required, so another folder that merely starts
    // alike is taken as the place for backups. For a real backup its parent folder is entered, and
    // the backup itself is selected afterwards.
    const bool copia = nombre.startsWith("Quorvex_") && !MomentoCopia(nombre).isEmpty();  // one that lies there
    PonerTexto("EditUbicacion", copia ? elegida.path() : carpeta);
    // CopiasHechas takes no folder, so the new one must be stored before the list is filled. The
    // selection comes after that, because Rellenar selects the first row.
    Guardar();
    Rellenar();
    if (copia) m_copias->SeleccionarId(nombre);
    AplicarReglas();
  };
  Componer(
      Columna{Formulario{{"Folder:", Fila{EditFijo("EditUbicacion", 44), Boton("ButtonCarpeta", "Browse ...", elegir)}},
                         {"", Check("CheckBoxAutomatica", "Make backups automatically when the program ends")},
                         {"", Parrafo("LabelSinCarpeta", "No folder is chosen: this workstation makes no backups.")},
                         {"Every:", Edit("EditDias", 5), "days"},
                         {"A full one every:", Edit("EditDiasCompleta", 5), "days"}},
              Parrafo("LabelNota",
                      "A full backup also holds letters, notes and document texts. Backups are never "
                      "deleted by the program."),
              Estirar(m_copias)},
      {Boton("ButtonRestaurar", "Restore ...", [this] { Restaurar(); }), Relleno(),
       Boton("ButtonCopia", "Backup now", [this] { Hacer(false); }),
       Boton("ButtonCopiaCompleta", "Full backup now", [this] { Hacer(true); }),
       BotonPrincipal("ButtonCerrar", "Close", [this] { accept(); })});
  MostrarSi("LabelSinCarpeta", [this] { return Marcado("CheckBoxAutomatica") && Texto("EditUbicacion").isEmpty(); });
  for (const char* dias : {"EditDias", "EditDiasCompleta"}) TomaNumero(dias, tnumero::ENTERO);
  HabilitarSi("EditDias", [this] { return Marcado("CheckBoxAutomatica"); });
  HabilitarSi("EditDiasCompleta", [this] { return Marcado("CheckBoxAutomatica"); });
}

void TFormCopiasSeguridad::Editar()
{
  if (!TienePermiso(tarea::MAN, derecho::LEER)) return;
  PonerTexto("EditUbicacion", UbicacionCopias());
  Marcar("CheckBoxAutomatica", LeerVariableConfiguracionBoolean(seccion, "AUTOMATICA", "S"));
  PonerTexto("EditDias", LeerVariableConfiguracion(seccion, "DIAS", "1"));
  PonerTexto("EditDiasCompleta", LeerVariableConfiguracion(seccion, "DIAS_COMPLETA", "7"));
  // The reference values are taken from the controls rather than from the configuration, so they
  // have passed the same corrections as later ones. A stored "0" days counts as "1" on both sides
  // and causes no write by itself.
  m_leidos = Valores();
  Rellenar();
  AplicarReglas();
  MostrarModal();
  // There is no Cancel here: the settings are saved however the window was closed.
  Guardar();
}

void TFormCopiasSeguridad::Guardar()
{
  if (!TienePermiso(tarea::MAN, derecho::MODIFICAR)) return;
  if (const QString ubicacion = Texto("EditUbicacion"); ubicacion != UbicacionCopias()) PonerUbicacionCopias(ubicacion);
  // What this window leaves as it was may have been changed elsewhere meanwhile.
  const QMap<QString, QString> valores = Valores();
  TEscriturasJuntas juntas;
  // If only the days went from 1 to 3, only DIAS is written, and a change made to the other keys
  // on another workstation survives.
  for (const auto& [clave, valor] : valores.asKeyValueRange())
    if (m_leidos[clave] != valor) EscribirVariableConfiguracion(seccion, clave, valor);
  if (!juntas.Terminar()) return h_mensaje_key(St(12013) + CarpetaDatos());
  // Reached only after a successful write, so values that failed to be stored still count as
  // changed at the next attempt.
  m_leidos = valores;
}

QMap<QString, QString> TFormCopiasSeguridad::Valores() const
{
  // Whoever closes the window over something that is no number keeps the days of before.
  const auto dias = [this](const char* caja, const char* clave) {
    // An entry of "0" becomes "1", the smallest interval, while "x" gives the value last read.
    return SeLee(caja) ? QString::number(std::max(1, textoae(Texto(caja)))) : m_leidos.value(clave);
  };
  return {{"AUTOMATICA", booleanaSN(Marcado("CheckBoxAutomatica"))},
          {"DIAS", dias("EditDias", "DIAS")},
          {"DIAS_COMPLETA", dias("EditDiasCompleta", "DIAS_COMPLETA")}};
}

// The name of a backup serves as the id of its row, and the ending "_C" marks a full one.
// Restoring needs at least one row and the right to modify.
void TFormCopiasSeguridad::Rellenar()
{
  m_copias->Empezar();
  for (const QString& copia : CopiasHechas()) {
    m_copias->Anadir(copia, {MomentoCopia(copia), copia.endsWith("_C") ? "Everything" : "Data"});
  }
  m_copias->Terminar();
  m_copias->Seleccionar(0);
  Habilitar("ButtonRestaurar", m_copias->Filas() > 0 && TienePermiso(tarea::MAN, derecho::MODIFICAR));
}

void TFormCopiasSeguridad::Hacer(bool completa)
{
  QString carpeta;
  bool ok;
  HacerCopiaSeguridad(completa, carpeta, ok);
  // An empty folder means there is nothing to report. Otherwise the message names the folder for
  // success and failure alike, and the list is read again in both cases.
  if (carpeta.isEmpty()) return;
  h_mensaje_key(St(ok ? 12016 : 12015) + carpeta);
  Rellenar();
}

void TFormCopiasSeguridad::Restaurar()
{
  const QString copia = m_copias->IdSeleccionada();
  if (copia.isEmpty()) return h_mensaje_key("First select a backup in the list.");
  bool ok;
  // The id is a bare name, so the path is put together from the current location: "/backups" and a
  // selected name give "/backups/name".
  RestaurarCopiaSeguridad(UbicacionCopias() + '/' + copia, ok);
}

void EditarCopiasSeguridad()
{
  TFormCopiasSeguridad().Editar();
}
