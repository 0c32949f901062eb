#include "shell/enlaces.h"

#include "admin/admin.h"

const std::vector<tenlace>& EnlacesPrincipales()
{
  using enum TGrupoEnlaces;
  using namespace tarea;
  using namespace derecho;
  static const std::vector<tenlace> enlaces{
      {AJUSTES, "LabelOpciones", "Currency and options", LO_PIDE_LA_VENTANA, 0, [] { EditarConfiguracion(); }},
      {AJUSTES, "LabelUsuarios", "Users and profiles", LO_PIDE_LA_VENTANA, 0, [] { EditarUsuariosPerfiles(); }},
      {AJUSTES, "LabelMantenimiento", "Import and Export", LO_PIDE_LA_VENTANA, 0, [] { AbrirMantenimiento(); }},
  };
  return enlaces;
}

const tenlaces_estado& EnlacesEstado()
{
  static const tenlaces_estado enlaces{};
  return enlaces;
}
