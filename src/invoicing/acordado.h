#pragma once
#include "invoicing/pendientes.h"

// What a customer has been told of his money, and which document still says it.

// The discount, VAT or withholding that a delivery note has told the customer. Nothing: it has no prices, or net ones.
std::optional<QString> PorcentajeDicho(const TDocumentoComercial& albaran, QString TDocumentoComercial::*parte);
// How and when he pays by it, in one text; empty: it does not say.
QString PagoDicho(const TDocumentoComercial& albaran);

// The delivery notes whose lines an invoice takes.
class TAlbaranesFacturados
{
public:
  TAlbaranesFacturados() = default;
  // Their codes, one for each line of the invoice; empty: that line stands on none.
  explicit TAlbaranesFacturados(const QStringList& de_cada_linea);
  const std::vector<TDocumentoComercial>& Documentos() const { return m_albaranes; }

  // What all of them say, when every line stands on one; else nothing.
  std::optional<QString> Todos(const std::function<QString(const TDocumentoComercial&)>& texto) const;
  // The same of a percentage.
  std::optional<QString> Porcentaje(QString TDocumentoComercial::*parte) const;
  // What of their deposits no invoice has taken off yet; one that is cancelled or deleted gives its share back.
  double Anticipo(const QString& salvo_factura = {}) const;

private:
  std::vector<TDocumentoComercial> m_albaranes;
  bool m_todas = true;  // no line stands on none
};

// Discount, VAT and withholding of a new document: those of its delivery notes, or else of the customer's card.
void ProponerPorcentajes(TDocumentoComercial& documento, const TAlbaranesFacturados& albaranes = {});
