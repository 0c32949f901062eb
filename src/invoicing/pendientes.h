#pragma once
#include "documents/documento.h"

// What a customer has had and not been billed for, or not been given a delivery note of.

// Told apart by their code; by name only where a record has no code.
struct TClientePendiente {
  QString codigo, nombre;
  double importe = 0;
  QStringList otros_nombres{};  // that he has had, for works without a code

  bool Es(const QString& otro_codigo, const QString& otro_nombre) const;
};

// A line that a new document may take: a work order, which stands for its whole set, or a line of a delivery note.
struct TPendiente {
  TLineaDocumento linea;  // of a delivery note: as it stands there, with its place
  QString albaran;        // the delivery note on which it is; empty: none
  QString estado;         // the letter of the work order or of the delivery note

  bool EsOT() const { return linea.EsOT(); }
};

// For an invoice, what stands on delivery notes counts too. en_curso: also work orders that are not completed yet.
std::vector<TClientePendiente> ClientesPendientes(TClaseDocumento clase, bool en_curso);
// All of them, for what is typed.
std::vector<TClientePendiente> ClientesParaDocumento();
// completa: the description tells too what the work is made of. What others have open at the moment is left out;
// en_uso: how many works and delivery notes that are.
std::vector<TPendiente> PendientesDe(const TClientePendiente& cliente, TClaseDocumento clase, bool en_curso,
                                     bool completa, int* en_uso = nullptr);

// The line of a work order in any document: its copies, its text, and the sum of its set.
TLineaDocumento LineaDeOT(const TRegistro& ot);
// What its extended description says to the customer, in one line.
QString DescripcionAmpliadaOT(const TRegistro& ot);
// Whether such a document may take it.
bool AdmiteOT(TClaseDocumento clase, const TRegistro& ot, bool en_curso);
// Whether somebody else has it open in production: it could not be completed, and its materials would stay in the
// store.
bool OTPorCerrar(const QString& numero);
