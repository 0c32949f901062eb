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
enum tpagina { PRIMERA, RIESGO, SERVIDOR_CORREO };
}
void EditarConfiguracion(pagina_configuracion::tpagina pagina = pagina_configuracion::PRIMERA);
void EditarCalendario();
void EditarNivelServicio();
void EditarEmpresas();
void EditarInstalacionEnRed();
void EditarUsuariosPerfiles();
void AbrirMantenimiento();
void EditarCopiasSeguridad();

// Puts rights, record stamps, recent items, printing and export behind the windows of `ui`.
void ConectarServiciosVentanas();
