#pragma once
#include "tables/tipos.h"
#include "ui/lienzo.h"

class TRegistro;
struct TDocumentoComercial;

// A delivery note, an invoice or a purchase order on paper or in a PDF file, as it stands in its record. It asks
// nothing and writes no record: the books follow once it is out.
struct TImpresionDocumento {
  trelacion relacion = 0;  // ral, rfa, rpe
  QString codigo;
  QString version;  // empty: the default version of its kind
  int copias = 1;
  TCalidadImagen calidad = TCalidadImagen::MUY_ALTA;
  QString archivo;  // a PDF file; empty: the printer, or the file that the user names when there is none
};
// False: it did not go out. The user has been told why, or has given up himself.
bool ImprimirFacturaAlbaran(const TImpresionDocumento& impresion);
// The customer's or supplier's card: by its code or, where that has gone or is another's by now, by his name.
TRegistro FichaSocio(const TDocumentoComercial& documento);
// "Invoice 1-00000012", proposed for its file.
QString NombreDocumento(trelacion r, const QString& codigo);

// ---- Versions ----
// The kind of the document, with or without prices, leads to its versions: LeerVersionesImpreso(tipo),
// VersionImpresoPorDefecto(tipo).
int TipoImpresoDocumento(const TDocumentoComercial& documento);
// Its title in a version, "Invoice No. 00123": for subjects and the names of files.
QString TituloDocumento(const TDocumentoComercial& documento, const QString& version);

// The text of the e-mail that brings the document; empty when there is none. False: it cannot be read, and must not be
// written over.
bool LeerMensajeDocumento(int tipo, const QString& version, QString& texto);
bool EscribirMensajeDocumento(int tipo, const QString& version, const QString& texto);
