#pragma once
#include "invoicing/pendientes.h"

// What holds documents and works together: a document marks its work orders, an invoice the lines of the delivery notes
// that it bills, and a delivery note of which everything is billed is closed. Goods that were out with one of the two
// stay out with the other when it still holds them. All within the operation of the document.
class TVinculos
{
public:
  // Whose operation it is, and the document as it stands or will stand, with its code.
  TVinculos(TOperacion& operacion, const TDocumentoComercial& documento)
      : m_operacion(operacion), m_documento(documento)
  {
  }

  // False: it is not there, or another document has taken it meanwhile. The works that could not be completed are told.
  bool Tomar(const TPendiente& pendiente, TLineaDocumento& linea, QStringList& sin_completar);
  // A work order joins the document. One that is still in production is completed first: its materials leave, its real
  // cost is settled.
  void IncluirOT(const QString& ot, QStringList& sin_completar);

  void Soltar(const TLineaDocumento& linea);
  void SoltarTodo();
  // The user has taken "Billed" off a line of the delivery note: its goods belong to that again.
  void QuitarFacturada(const TLineaDocumento& linea);

  // Once all is marked: closes and opens the delivery notes that this concerns. `otros` are those that
  // AlbaranesCerradosCon has found before.
  void RevisarAlbaranes(const QStringList& otros = {});

private:
  bool tomar_ot(const TPendiente& pendiente, TLineaDocumento& linea, QStringList& sin_completar);
  bool tomar_linea(const TPendiente& pendiente, TLineaDocumento& linea);
  std::vector<TLineaDocumento> enlazadas(const TDocumentoComercial& otro, const TLineaDocumento* solo) const;
  void soltar_lineas(const QString& otro_documento, const TLineaDocumento* solo);
  void anotar_ot(const TRegistro& ot);
  void revisar(TRegistro& albaran);

  TOperacion& m_operacion;
  const TDocumentoComercial& m_documento;
  QSet<QString> m_ots, m_albaranes;  // touched
  bool m_devuelto = false;           // something is to be billed again
};

// The lines of `lineas` that `otras` does not hold: works by their number; others by the delivery note they came from,
// and first by their place, since several may have come from there.
std::vector<TLineaDocumento> LineasQueNoTiene(std::vector<TLineaDocumento> lineas, std::vector<TLineaDocumento> otras);

bool TodoFacturado(const TDocumentoComercial& albaran);
// What one was before it was closed.
void AnotarCierreAlbaran(TRegistro& albaran, const QString& estado);
// Closed, and open again once something of it is to be billed: listed when its goods have been let out, else issued.
void CerrarAlbaran(TOperacion& operacion, TRegistro& albaran);
void ReabrirAlbaran(TOperacion& operacion, TRegistro& albaran);

// A work delivered in parts stands on several delivery notes. Open ones of the customer that hold one of these works:
QStringList AlbaranesAbiertosCon(const TClientePendiente& cliente, const QSet<QString>& ots);
// Closed ones that hold one of the documents' works. It reads the whole table, so it is asked before the operation.
QStringList AlbaranesCerradosCon(const std::vector<TDocumentoComercial>& documentos);
