#pragma once
// The door of this folder: configuration, users and rights, state texts, printing and export of lists, and the
// main window as other folders see it.
#include "admin/configuracion.h"
#include "admin/estados.h"
#include "admin/listas.h"
#include "admin/permisos.h"
#include "admin/principal.h"
#include "admin/servicios.h"

// Settings windows that other folders open.
namespace pagina_configuracion
{
enum tpagina { PRIMERA, DOCUMENTOS, RIESGO, SERVIDOR_CORREO };
}
void EditarConfiguracion(pagina_configuracion::tpagina pagina = pagina_configuracion::PRIMERA);
void EditarCalendario();
void EditarNivelServicio();
void EditarEmpresas();
void EditarInstalacionEnRed();
void EditarUsuariosPerfiles();
void AbrirMantenimiento();
void EditarCopiasSeguridad();

// What the options window opens of the folders above this one. A kind of document or a link is there when its function
// is; whoever starts the program fills them in.
struct tventanas_documentos {
  std::map<int, std::function<void(const QString& version)>> diseno;  // by the kind that TipoImpresoANombre names
  std::function<void()> plantilla_descripcion;
};
extern tventanas_documentos ventanas_documentos;

// Puts rights, record stamps, recent items, printing and export behind the windows of `ui`.
void ConectarServiciosVentanas();
