#include "shell/enlaces.h"

#include "admin/admin.h"
#include "partners/partners.h"

const std::vector<tenlace>& EnlacesPrincipales()
{
  using enum TGrupoEnlaces;
  using namespace tarea;
  using namespace derecho;
  static const std::vector<tenlace> enlaces{
      {SOCIOS, "LabelAgentes", "Agents", "agente", AG, LEER, [] { AbrirAgentesLista(); }},
      {AJUSTES, "LabelOpciones", "Currency and options", "ajustes", LO_PIDE_LA_VENTANA, 0,
       [] { EditarConfiguracion(); }},
      {AJUSTES, "LabelUsuarios", "Users and profiles", "usuario", LO_PIDE_LA_VENTANA, 0,
       [] { EditarUsuariosPerfiles(); }},
      {AJUSTES, "LabelMantenimiento", "Import and Export", "importar", LO_PIDE_LA_VENTANA, 0,
       [] { AbrirMantenimiento(); }},
  };
  return enlaces;
}

const tenlaces_estado& EnlacesEstado()
{
  static const tenlaces_estado enlaces{};
  return enlaces;
}
