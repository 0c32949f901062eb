#pragma once
#include <QStringList>

#include "production/captura.h"
#include "production/datos_reales.h"

// The door of this folder: work orders on their way from issue to invoice. A job may have several, one for each
// component, that share "Conjunto nº": whatever is asked for one of them happens to all, or to none. A failure of the
// disk is thrown (ErrorES). Each of these may be called inside the operation of another document.
//
//   A issued -> R listed -> C completed -> L on a delivery note -> F billed

void AbrirOrdenesTrabajoLista();
void AbrirOrdenesTrabajoCliente(const QString& nombre);  // those of one customer, over his card
void AbrirOrdenesTrabajoEstado(const QString& estado);   // narrowed to a state, such as "Not billed"
void MostrarInformeDesviacion(const QString& ot);        // against its quote
// The production monitor. busqueda: a work order's number finds its job reports wherever they stand; parte: the one to
// select.
void AbrirMonitorProduccion(const QString& busqueda = {}, const QString& parte = {});
void AbrirPartesCompletadas(const QString& ot = {});  // without a number, the last ones
bool ImprimirInformeDesviacion(const QString& ot);    // false: the user has been told why, or gave up
// At start-up: from then on work orders that the sheet keeps show in their list.
void IniciarOrdenesTrabajoLista();

bool OTEnProduccion(const QString& estado);  // issued or listed

// False: there is no such work order.
bool MarcarOTComoIncluidaEnAlbaran(const QString& ot, const QString& empresa, const QString& albaran);
bool DesmarcarOTComoIncluidaEnAlbaran(const QString& ot);
bool MarcarOTComoFacturada(const QString& ot, const QString& factura);
bool DesmarcarOTComoFacturada(const QString& ot);
bool MarcarOTComoLiquidada(const QString& ot, bool liquidada);  // the agent's commission
// The delivery note on which it stands; empty: none.
QString AlbaranDeOT(const TRegistro& ot);
// The invoice that bills it, also after its state was set back; empty: none, or one that was cancelled.
QString FacturaDeOT(const TRegistro& ot);
// The deviation that list and reports show, from its parts "DESV.", "% Desviacion Efectiva" and "Importe Desviacion
// Efectiva": from the quote until the shop has told what it really took. Of a set, the last two of its first record.
double DesviacionOT(const QString& del_presupuesto, const QString& por_ciento, const QString& efectiva);

// Of a job whose second half is missing in the tables.
class TTrabajoIncompleto : public ErrorES
{
  using ErrorES::ErrorES;
};

enum class TResultadoOT {
  HECHO,
  NO_ESTA,
  EN_USO,         // open at another workstation
  PARTE_ABIERTO,  // a job report has not been closed yet
  OTRO_ESTADO,    // it is no longer in a state from which this can be done
};
// Once the job sheet has been printed: what was planned is stored, and the materials are reserved. For a listed job it
// only sets the reservations anew. sin_reservar: articles whose record has no room for another reservation.
TResultadoOT LanzarOT(const QString& ot, QStringList& sin_reservar);
// Its real cost is settled, its materials leave the stock, its reports go into history. What an earlier completion has
// already taken out is not taken again. con_partes_abiertos: an invoice does not wait for them; those stay where they
// are.
TResultadoOT CompletarOT(const QString& ot, bool con_partes_abiertos = false);
// The cost of a completed job once more, with the reports that were closed since.
void SaldarOT(const QString& ot);
// After a listed job was changed. Called within the operation that changed it.
void ActualizarReservasOT(const QString& ot, QStringList& sin_reservar);
// An article that has got its tab only now: running jobs may need it already.
void ReservarArticulo(const QString& articulo);
// One component of a set is about to be deleted, within the operation that does it: its materials are free, quote,
// documents and job reports follow to those that stay. nombre, heredera: the names of this component and the next.
void RetirarOTDeConjunto(const QString& ot, const QString& nombre, const QString& heredera);
// Each with its whole set. Its quote can become a work order again, and its materials are free. Those that somebody has
// open stay: `eliminadas` are the others.
void EliminarOTs(const QStringList& claves, QStringList& eliminadas);
void AvisarSinReservar(const QStringList& articulos);
QString MotivoOT(TResultadoOT resultado);  // what to tell the user; empty when all went well
