#pragma once
#include <QString>

// What the company loses if the customer stops paying: his receipts not yet charged and his orders not yet billed.
// Throws ErrorES when they cannot be read.
double RiesgoCliente(const QString& codigo);
double RiesgoClientes(const QStringList& codigos);  // of all of them
// The same with all that is behind it, as a report of plain text.
double a_generar_informe_riesgo_cliente(const QString& codigo, const QString& nombre);
void MostrarInformeRiesgo(const QString& codigo);

// Whether a document of that amount may go on. Beyond the customer's maximum risk it asks, or tells that it may not; a
// failure holds nobody up. The customers table points at him afterwards.
bool RiesgoAceptable(const QString& cliente, double importe);
