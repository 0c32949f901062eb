#pragma once
#include "printing/opciones_oferta.h"
#include "tables/tipos.h"

// Texts of a job in the words of an offer's version.

// What the costing notes of a pad or of pages: "50 Hojas", "50 Juegos de 3 Hojas", "32 Págs.". Any other text stays.
QString ConvertirTextoObservacionesTrabajo(const QString& observaciones, const topciones_oferta& opciones);
// The component's name, which stands in brackets behind its job, and how many pages or sheets it has.
QString a_descripcion_componente_conjunto(trelacion r, const tvalor& componente, const topciones_oferta& opciones);
// What a quote or work order is made of, in one line: "Size: 21 x 10 cm. Inks: 4+4. ". In a set each component's name
// stands before its data. Without version, that of the offers by default.
QString LeerDescripcionExtendidaTrabajo(const QString& version, trelacion r, trelacion paralela, const tvalor& trabajo);
// The same for many jobs, whose version is read once.
QString DescripcionExtendida(const topciones_oferta& opciones, trelacion r, trelacion paralela, const tvalor& trabajo);

// The kind of work: the second letter of the job's features, "T" a carbonless pad, "N" another pad, "P" pages.
QChar TipoTrabajo(trelacion r, const tvalor& trabajo);
