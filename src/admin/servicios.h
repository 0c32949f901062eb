#pragma once
#include "tables/relacion.h"

// Small services of the configuration for every window.

// Appends to a window's caption who created and who last edited the record, as the settings say.
void CadenaDatosRegistroValor(trelacion r, const tvalor& v, QString& titulo);
extern bool sello_registro_largo;  // the next caption has room for the long form; every call clears it

// Puts an item at the top of the recent items; an earlier one of the same kind and code leaves.
void UltimosElementosAnadir(const QString& texto, const QString& codigo);
// "Quote 120: Leaflet - Town Museum": the number of the text that begins it, the code and what is known of the record.
QString TextoReciente(int tipo, const QString& codigo, QStringList datos);

// A new relation with the source's definition, in its order: consecutive records of one set become the first of
// them with the sums of all. The caller deletes it; on failure destino is 0.
void SumarConjuntos(trelacion& destino, trelacion origen, bool& ok);

QStringList CuentasCorreoEmpresas();
QString PorcentajeIVAClienteOGeneral(const QString& cliente);
// The code of the customer or supplier (`rcl`, `rpr`) of that name or, when the text is long enough not to fit many, of
// the first that the user sees whose name contains it.
QString CodigoPorNombre(trelacion socios, const QString& nombre);
// Whose a record is. Of two cards of one customer the other was deleted: the one of his name has all that is his.
QString CodigoConFicha(trelacion socios, const QString& codigo, const QString& nombre);

// Codes of the products made for any of the given kinds of work.
namespace tipo_trabajo
{
enum : int { GENERAL = 1, PAGINADO = 2, TALONARIOS = 4, GRAN_FORMATO = 8, REPROGRAFIA = 16 };
}
QStringList ProductosPorTipoTrabajo(int bits);

QStringList ArticulosTinta();
bool ArticuloEnPlantilla(const QString& codigo);

// Carbonless papers: their colours, the three words for the first, middle and last sheet of a set, and both
// found in and taken out of the name of a paper.
QStringList LeerColoresCopiativos();
QStringList LeerTiposHojaCopiativos();
void ExtraerColorTipoHojaCopiativo(QString& grado, QString& color, QString& posicion);

// Outstanding receipts and payments by due date, with balances, as a text listing of the given name.
void p_escribir_informe_cobros_pagos(trelacion clientes, trelacion pagos, trelacion proveedores, const QString& listado,
                                     trelacion recibos, bool& ok);

// The automatic backup that is due when the program ends.
void a_finalizar();
