#pragma once
#include <QHash>
#include <QImage>

#include "documents/documento.h"

// What the records know of a document that is printed.

struct TSocioImpreso {  // customer or supplier
  QString nombre, razon_social, direccion, poblacion, provincia, cif, id, fax;
};
struct TArticuloImpreso {
  QString unidad, su_referencia;
  double kgs_resma = 0;  // of a paper bought by its weight
};
struct TDatosDocumento {
  TDocumentoComercial documento;
  TSocioImpreso socio;
  QHash<QString, TArticuloImpreso> articulos;  // those that a purchase order names, by their code
  QString cuenta;                              // on which we are paid
  QImage membrete;
};

// False: the document is not there.
bool LeerDatosDocumento(trelacion r, const QString& codigo, TDatosDocumento& datos);
