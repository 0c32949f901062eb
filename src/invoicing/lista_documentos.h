#pragma once
#include "admin/lista_registros.h"
#include "documents/resultado.h"

// What the lists of delivery notes, invoices and purchase orders share: one row a document, known by its code. The list
// keeps its own columns, states and commands.
class TListaDocumentos : public TVentanaRegistros
{
  Q_OBJECT
public:
  using TVentanaRegistros::TVentanaRegistros;

protected:
  bool Apuntar(const QString& codigo) const override;
  QString Totales(const TCifrasRegistro& suma, int filas, int elegidas) const override;
  // por_fecha: equal values begin with the newest. estados: the letters in their order.
  void OrdenarDocumentos(const QStringList& por_fecha, const QString& estados);

  QChar EstadoElegido() const;  // the letter of the one selected document; null: none, or several
  void Entregar(bool (*entrega)(trelacion r, const QString& codigo));  // on paper, as a file or by e-mail
  // The row shows what has become of the document, done or not: it may be that a colleague was faster.
  void Avisar(TResultadoDocumento resultado, const QString& codigo);
};
