#pragma once
#include <QString>

// The door of this folder: customers, suppliers and agents.

void AbrirClientesLista();
void AbrirProveedoresLista();
void AbrirAgentesLista();

// The card of the record that `rcl`, `rpr` or `rag` points at.
void EditarClienteApuntado();
void EditarProveedorApuntado();
void EditarAgenteApuntado();
// The same by code; false, and the user is told, when there is none.
bool EditarCliente(const QString& codigo);
bool EditarProveedor(const QString& codigo);

// Asks for the code and opens the card of a new record. True when it was kept; the table then points at it. The list
// follows on the screen, unless another window proposed the name.
bool CrearCliente(const QString& nombre_propuesto = {});
bool CrearProveedor();

// Name of the customer whose card was read last, for windows that propose him.
QString UltimoClienteLeido();
