#pragma once
#include <QDate>
#include <QString>

// The management reports: one pass over the work orders or quotes, summed in memory, written as a report of plain text.
// An agent who sees only his own customers gets reports on them alone. ErrorES is thrown when a table cannot be read or
// the report not be written; then there are no pages.

struct TFiltroInforme {
  QDate desde, hasta;    // both included; none: without limit
  QString parte, valor;  // the value that a part must have; no part: any
  QString descripcion;   // what was chosen, in words
};

// Amount, profit and deviation of work orders: of one customer by months, else by customers.
void a_generar_informe_resultados(const QString& nombre, const TFiltroInforme& filtro, bool por_meses);
// Sheets and kilograms of paper by months. False: there was no consumption.
bool a_generar_informe_papel(const QString& nombre, const TFiltroInforme& filtro);

// How much of what was quoted has been accepted: by customers or products ("Cliente", "Producto"), the largest amount
// first or by name.
void a_generar_informe_aceptacion_presupuestos(const QString& nombre, const TFiltroInforme& filtro,
                                               const QString& agrupar, bool por_importe);
// The accepted quotes one by one, with counts and averages; a set counts as one quote.
void a_generar_informe_aceptacion_presupuestos_detalle(const QString& nombre, const TFiltroInforme& filtro);
