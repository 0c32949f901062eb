#pragma once
#include "documents/vencimientos.h"
#include "ui/ficha.h"

// What the windows of receipts and of payments say and show differently.
struct TClaseCobrosPagos {
  const TVencimientos& vencimientos;
  int area;
  const char *ventana, *socio, *codigo_socio;  // parts: the partner's name and code
  QString letras;                              // its states in their order
  QString (*estado)(const QString& letra);
  int titulo, nombre;                                         // the list
  int ficha, rotulo_socio, rotulo_documento, rotulo_abonado;  // the card
};
extern const TClaseCobrosPagos clase_recibos, clase_pagos;

// The card of one receipt or one payment. It corrects dates and amounts and never the state.
class TFormCobrosPagos : public TFicha
{
  Q_OBJECT
public:
  explicit TFormCobrosPagos(const TClaseCobrosPagos& clase);
  void Editar(const TClaveVencimiento& clave);

protected:
  bool Reencontrar() const override;
  QString Rotulo() const override;
  void ValorLeido() override;
  bool Comprobar() override;
  void ActualizarLista() override;
  void FormShow() override;

private:
  bool ConfirmarImporte();
  void FormaPagoCambiada();
  void VerSocio();

  const TClaseCobrosPagos& m_clase;
  TClaveVencimiento m_clave;
  QString m_importe;  // last accepted
};

// Its row, and that of its document, in every list on the screen.
void VencimientoCambiado(const TVencimientos& clase, const TClaveVencimiento& clave);
