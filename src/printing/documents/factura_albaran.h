#pragma once
#include "tables/tipos.h"

// A delivery note, an invoice or a purchase order on paper or in a PDF file, as it stands in its record. It asks
// nothing and writes no record: the books follow once it is out.
struct TImpresionDocumento {
  trelacion relacion = 0;  // ral, rfa, rpe
  QString codigo;
  QString version;  // empty: the default version of its kind
  int copias = 1;
  QString archivo;  // a PDF file; empty: the printer, or the file that the user names when there is none
};
// False: it did not go out. The user has been told why, or has given up himself.
bool ImprimirFacturaAlbaran(const TImpresionDocumento& impresion);
