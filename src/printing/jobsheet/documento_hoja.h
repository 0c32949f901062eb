#pragma once
#include "printing/jobsheet/contenido_hoja.h"
#include "ui/documento.h"

// A job's sheet on pages of that size.
TDocumento DocumentoHojaTrabajo(const THojaTrabajo& hoja, const topciones_orden_trabajo& opciones, const QSizeF& papel);
