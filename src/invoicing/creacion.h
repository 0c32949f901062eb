#pragma once
#include "invoicing/pendientes.h"
#include "documents/resultado.h"

// A new delivery note or invoice from plain answers. It takes its works and delivery-note lines, closes the delivery
// notes that are billed, and moves the company's counter, all together or not at all.
struct TNuevoDocumento {
  TDocumentoComercial documento;  // header; `lineas` are the articles and free concepts that were typed
  QString empresa, numero;        // without number: the company's next
  std::vector<TPendiente> pendientes;
  QStringList albaranes;              // that hold them
  double anticipo_pendiente = 0;      // what was left of their deposits when the user saw it
  bool descripcion_ampliada = false;  // adds the works' extended descriptions
  QString rotulo_albaran;             // stands before the delivery note's number in each line; empty: without it
};
struct TDocumentoCreado {
  TResultadoDocumento resultado = TResultadoDocumento::HECHO;
  QString codigo;
  QString falta;              // YA_INCLUIDO: which one
  QStringList sin_completar;  // work orders that are billed although they could not be completed
};
TDocumentoCreado CrearDocumento(const TNuevoDocumento& nuevo);
QString TextoSinCompletar(const QStringList& ots);

// The next number of the company's counter that no document bears; empty: there is no such company.
QString ProponerNumeroDocumento(TClaseDocumento clase, const QString& empresa);
// For the box of the number, before anything is created.
TResultadoDocumento ComprobarNumeroDocumento(TClaseDocumento clase, const QString& empresa, const QString& numero);
