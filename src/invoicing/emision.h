#pragma once
#include "invoicing/libros.h"
#include "invoicing/ventanas.h"
#include "printing/printing.h"

// How a document leaves the house: questions, then paper, file or mail, then the books. Whatever goes wrong, or is
// answered with No, before it is out leaves it as it was.
class TEmision
{
public:
  // The user is told when the document is gone.
  TEmision(trelacion r, const QString& codigo);
  explicit operator bool() const { return m_esta; }

  // Whether it may leave, as it is by now. `mandato` is the word for what the user wants, "Print" or "Send".
  bool Preguntar(const QString& mandato);
  bool PreguntarSocio() const;  // only the one about a partner without card
  bool PuedeSalir() const;      // whether the user may issue it; he is told
  // It is out. False: this could not be recorded, and the user knows why.
  bool Anotar(TPasoDocumento paso) const;

  TImpresionDocumento Impresion(const QString& version) const;
  // A copy to look at, which asks and records nothing.
  void MostrarVistaPrevia(const QString& version) const;

  const TDocumentoComercial& documento() const { return m_documento; }
  int Tipo() const { return TipoImpresoDocumento(m_documento); }
  TRegistro Socio() const;                                       // customer or supplier; none without a card
  QString PorClase(int albaran, int factura, int pedido) const;  // the text for its kind

private:
  void Leer();
  QString PreguntaRecibos() const;

  const trelacion m_relacion;
  const QString m_codigo;
  TDocumentoComercial m_documento;
  bool m_esta = false;
};
