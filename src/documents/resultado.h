#pragma once
#include "documents/documento.h"

// What has become of something that was to happen to a document.
enum class TResultadoDocumento {
  HECHO,
  NO_ESTA,
  EN_USO,            // open at another workstation
  OTRO_ESTADO,       // it is no longer in a state from which this can be done
  NUMERO_NO_VALIDO,  // no number, or too long with its company
  NUMERO_USADO,      // another document bears it
  YA_INCLUIDO,       // another document has taken one of its works or lines meanwhile
  OT_EN_USO,         // somebody else has a work open that it was to take
  SIN_LINEAS,
  DEMASIADAS_LINEAS,
  DEMASIADOS_PLAZOS,  // more instalments than there can be
};
// What to tell the user; empty when all went well.
QString MotivoDocumento(TResultadoDocumento resultado, TClaseDocumento clase);

// Open at another workstation.
bool RegistroEnUso(const TRegistro& registro);
