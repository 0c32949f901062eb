#pragma once
// The door of this folder: everything that goes to paper or into a PDF file.
#include "printing/UnitImprimirPresupuesto.h"
#include "printing/croquis.h"
#include "printing/documents/factura_albaran.h"
#include "printing/email/envio_documento.h"
#include "printing/email/envio_oferta.h"
#include "printing/jobsheet/UnitImprimirOrdenTrabajo.h"
#include "printing/jobsheet/hoja_trabajo.h"
#include "printing/layouts/UnitImprimirOrdenTrabajoConfigurar.h"
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"
#include "printing/oferta.h"
#include "printing/textos_trabajo.h"
#include "printing/versiones_iniciales.h"
