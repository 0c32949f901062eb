#pragma once
#include "printing/jobsheet/contenido_hoja.h"

// The sheet of a job to print, or to write into a PDF file.
struct THojaAImprimir {
  trelacion principal;  // rpr1 or rot
  QString clave;        // of any of its components
  QString version;
  TListadoTrabajo listado = TListadoTrabajo::Interno;
  QString archivo;  // the PDF file; empty: the chosen printer
};

// The route sheet of an issued work order launches its production: the user is asked before, and it happens once
// printer or file took the sheet. False: nothing was printed, or not launched; the user has been told why, unless he
// gave up himself.
bool a_listar_presupuesto_valor_apuntado(const THojaAImprimir& hoja);
