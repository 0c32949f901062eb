#pragma once
#include "invoicing/wizard/asistente_paginas.h"

// The wizard for a new delivery note or invoice.
class TFormAsistenteNuevaFactura : public TMarcoAsistente
{
public:
  TFormAsistenteNuevaFactura();

  // The codes of the documents that were created.
  QStringList Preguntar(TClaseDocumento clase);
  void reject() override;  // Escape asks before it drops lines that were typed; "Cancel" does not

  // ---- For the pages ----
  bool EsAlbaran() const { return clase == TClaseDocumento::ALBARAN; }
  trelacion Relacion() const { return EsAlbaran() ? ral : rfa; }
  TContenidoNuevo Contenido() const { return eleccion->Contenido(); }
  TNuevoDocumento Respuestas() const;
  double Total() const;  // as the document will have it
  void Crear();          // `creado` tells what has become of it

  TClaseDocumento clase = TClaseDocumento::FACTURA;
  TClientePendiente cliente;
  TDocumentoCreado creado;

  TFormAsistenteNuevaFactura1* eleccion;
  TFormAsistenteNuevaFactura2* trabajos;
  TFormAsistenteNuevaFactura3* cabecera;
  TFormAsistenteNuevaFactura4* cierre;
  TFormAsistenteNuevaFacturaConceptoLibre* conceptos;
  TFormAsistenteNuevaFacturaArticulos* articulos;

protected:
  // Pages 1 to 4 are those of works; 50 and 60 take the place of 2 for free concepts and articles.
  int PaginaSiguiente(int pagina) const override;
  int PaginaAnterior(int pagina) const override;
  void Aceptada(int pagina) override;
  bool SePuedeCancelar() const override { return PaginaActual() != 4 || creado.codigo.isEmpty(); }

private:
  void Empezar();
  int PaginaLineas() const;

  QStringList m_creados;
};
