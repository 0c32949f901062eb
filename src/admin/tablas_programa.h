#pragma once
#include "common/Txt.h"
#include "tables/relacion.h"

// The tables that the program keeps open all session, in the order in which they are loaded.
struct ttabla_programa {
  const char* codigo;  // name of its files
  trelacion* relacion;
  bool local = false;  // working data of this workstation, never backed up or exported

  QString nombre() const { return QString(codigo); }
  QString descripcion() const { return r_descriptor(*relacion)->descripcion; }
};
const std::vector<ttabla_programa>& TablasPrograma();
