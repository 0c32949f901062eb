#pragma once
#include "printing/documents/datos_documento.h"
#include "printing/documents/opciones_factura_albaran.h"

// What a document tells, in the words and numbers of its version. What is empty is not printed.

struct TDatoImpreso {
  QString rotulo, valor;
  QString Linea() const { return (rotulo + u' ' + valor).trimmed(); }
};

struct TLineaImpresa {
  QString codigo, descripcion, cantidad, precio, importe;
  QString su_referencia;  // the supplier's own, with its label
};

struct TContenidoDocumento {
  bool valorado = true, pedido = false;
  QString titulo;  // "Invoice No. 00123"
  QStringList destinatario;
  TDatoImpreso cif;
  QString id, fax;
  TDatoImpreso fecha;
  QList<TDatoImpreso> referencias;  // the partner's, and who carries it
  QList<TLineaImpresa> lineas;
  QString observaciones;
  TDatoImpreso suma, ajuste;  // what stands between lines and base: the discount, the expenses of an order
  TDatoImpreso base, iva, irpf, total;
  QString p_iva, p_irpf;  // percentages without their sign
  QString en_letras;
  bool con_pago = false;
  QString forma_pago;
  TDatoImpreso cuenta, anticipo, restante;
  QString rotulo_vencimientos;
  QList<TDatoImpreso> vencimientos;  // date and amount
  QImage membrete;
};

TContenidoDocumento ComponerContenido(const TDatosDocumento& datos, int tipo,
                                      const topciones_factura_albaran& opciones);
QString ConDosPuntos(const QString& rotulo);  // unless it ends in one
QString TituloDocumento(const TDocumentoComercial& documento, const topciones_factura_albaran& opciones);
