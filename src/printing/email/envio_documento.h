#pragma once
#include <QStringList>
#include <functional>
#include <optional>

#include "tables/operations/registro.h"
#include "ui/lienzo.h"

// Documents by e-mail: one window for offers, invoices, delivery notes, orders. Whoever sends one hands over what the
// window proposes, and functions that make the letter of what the user has chosen there.

struct TCartaElegida {
  QString version;
  int contacto = 0;  // number of the address chosen; 0: another one was typed
  bool con_iva = false, con_suma = false;
  QString porcentaje_iva;
  TCalidadImagen calidad = TCalidadImagen::ALTA;
};

struct TMensajeDocumento {
  QString asunto;
  QStringList cuerpo;
  QString nombre_pdf;  // without folder and ending; what cannot stand in a file's name becomes "-"
};

struct TEnvioDocumento {
  struct TDireccion {
    QString correo;
    int contacto = 1;  // its number on the partner's card
  };
  QList<TDireccion> destinatarios;  // the first is proposed
  QString sugerencia;               // below them; empty: none

  QStringList versiones;
  QString version;    // the one proposed
  QString que_pdf;    // "Attach the quote in a PDF file."
  QString en_asunto;  // "Include the customer in Subject field"

  struct TOpciones {
    std::function<bool(const QString& version)> con_iva;  // until the user ticks it himself
    bool puede_sumar = false;
    QString porcentaje_iva;
  };
  std::optional<TOpciones> opciones;  // none: the document has no such choices

  std::function<bool()> preguntar;  // when the user sends it as PDF; false: not now. None: nothing to ask
  // Each tells the user himself why it fails.
  std::function<bool(const TCartaElegida& carta, const QString& archivo)> crear_pdf;
  std::function<bool(const TCartaElegida& carta, bool con_cliente, TMensajeDocumento& mensaje)> redactar;
  // The whole letter as lines of text, for the user's own mail program; none: it always leaves as PDF.
  std::function<bool(const TCartaElegida& carta, QStringList& lineas)> como_texto;
  std::function<void(const QString& version)> configurar;  // the layout window; none: not offered
  std::function<void()> enviado;                           // the server has taken the message
};

// True when the server has taken the message. A message that did not leave can be corrected and sent again.
bool EnviarDocumento(const TEnvioDocumento& envio);

// Opens the user's mail program with the message in it. False: none answered.
bool AbrirProgramaCorreo(const QString& destinatarios, const QString& asunto, const QStringList& cuerpo);
// The bare addresses of "Acme Printing, Inc. <ann@acme.com>, bob@acme.com".
QStringList DireccionesSinNombres(const QString& destinatarios);

// The addresses on the card of a customer or supplier; none without a card.
QList<TEnvioDocumento::TDireccion> DireccionesSocio(const TRegistro& socio);
