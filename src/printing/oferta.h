#pragma once
#include <QStringList>

#include "printing/carta_oferta.h"

// An offer to print, to write into a PDF file or to send.
struct TOferta {
  QStringList presupuestos;  // their keys, "1500/2"; those of a set by any of its components
  QString version;
  TIvaOferta iva;
  bool con_suma = false;  // of all quotes
  int contacto = 1;       // 1 to 9: which of the customer's contacts it is for
  QString archivo;        // the PDF file to write; empty: the chosen printer
  TCalidadImagen calidad = TCalidadImagen::MUY_ALTA;
  bool vista_previa = false;  // the quotes keep their state; also for mails, until they have left
};

// The quotes that were issued become listed once printer or file took the letter. False: nothing was printed and no
// quote has changed; the user has been told why, unless he gave up himself. nombrados: what the letter says of each
// quote.
bool a_imprimir_oferta_cliente(const TOferta& oferta, QList<TTrabajoOferta>* nombrados = nullptr);
// Whether the user may let them leave, which changes them; he is told.
bool PuedeOfrecer(const QStringList& presupuestos);
QString NombreOferta(const QStringList& presupuestos);  // "Quote 1500, 1501", proposed for its file
// False: a colleague has one of them open, so it could not become listed. The user has been told.
bool OfertaLibre(const QStringList& presupuestos);
// What follows when the letter has left: the quotes are listed, and keep the amounts that it names for several
// quantities.
bool MarcarPresupuestosListados(const QList<TTrabajoOferta>& nombrados);

// The letter's texts without laying it out. False: the user has been told why.
bool LeerCartaOferta(const TOferta& oferta, const topciones_oferta& opciones, TCartaOferta& carta);
// A letter that shows a version at work, while it is being set up; its letterhead is the caller's.
TCartaOferta CartaDeMuestra(const QString& version, const topciones_oferta& opciones);

// The free texts of a version: greeting, farewell, footer, body of the e-mail. A missing file is an empty text; false:
// it cannot be read, and must not be written over.
namespace texto_oferta
{
inline const QString SALUDO = QStringLiteral("Presenta"), DESPEDIDA = QStringLiteral("Despedid"),
                     PIE = QStringLiteral("Posdata"), CUERPO = QStringLiteral("Cuerpo");
}
bool LeerTextoVersion(const QString& cual, const QString& version, QString& texto);
bool EscribirTextoVersion(const QString& cual, const QString& version, const QString& texto);
