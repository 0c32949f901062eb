#pragma once
#include "printing/documents/datos_documento.h"
#include "printing/documents/opciones_factura_albaran.h"

// A document that shows a version at work while it is being set up; its letterhead is the caller's.
TDatosDocumento MuestraDocumento(int tipo, const topciones_factura_albaran& opciones);
