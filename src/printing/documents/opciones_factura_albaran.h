#pragma once
#include "printing/opciones_impreso.h"

// What shapes delivery notes, orders and invoices in one version, such as "ENGLISH". Each field bears the name of its
// key in the section of the version; positions and widths are millimetres from the sheet's corner.
struct topciones_factura_albaran {
  TLetra FONT, FONT_TITULO;
  double INTERLINEADO;

  // Sheet and letterhead
  QString FORMATO_PAGINA;    // height x width
  QString ARCHIVO_MEMBRETE;  // empty: none
  int ANCHO_MEMBRETE, X_MEMBRETE, Y_MEMBRETE;

  // Customer or supplier
  int X_CLIENTE, Y_CLIENTE, ANCHURA_CLIENTE;
  bool IMPRIMIR_RECUADRO_CLIENTE;
  int X1_RECUADRO_CLIENTE, Y1_RECUADRO_CLIENTE, X2_RECUADRO_CLIENTE, Y2_RECUADRO_CLIENTE;
  QString NOMBRE_CIF;
  int X_CIF, Y_CIF;
  bool IMPRIMIR_ID, IMPRIMIR_FAX;

  // Number and date
  QString NOMBRE_FACTURA_ALBARAN;  // the title, before the number
  int X_NUMERO, Y_NUMERO, CEROS_NUMERO;
  QString NOMBRE_FECHA;
  int X_FECHA, Y_FECHA;
  QString NOMBRE_SU_REFERENCIA, NOMBRE_TRANSPORTISTA;
  bool IMPRIMIR_RECUADRO_NUMERO;
  int X1_RECUADRO_NUMERO, Y1_RECUADRO_NUMERO, X2_RECUADRO_NUMERO, Y2_RECUADRO_NUMERO;

  // Boxes and headings; without them the values go to their places on a preprinted sheet
  bool IMPRIMIR_RECUADRO;
  int RADIO_RECUADRO, COLOR_RECUADRO;
  double GROSOR_RECUADRO;

  // Lines: X is where codes and descriptions begin, and where figures end
  int Y_INICIO_CUERPO, Y_FINAL_CUERPO;
  bool INCLUIR_CONCEPTO;
  QString NOMBRE_REFERENCIA, NOMBRE_DESCRIPCION, NOMBRE_CANTIDAD, NOMBRE_PRECIO_UNITARIO, NOMBRE_IMPORTE;
  int X_CONCEPTO, X_DESCRIPCION, ANCHURA_DESCRIPCION, X_CANTIDAD, X_PRECIO_UNITARIO, X_IMPORTE;
  bool INCLUIR_PRECIO_UNITARIO, PRECIO_UNITARIO_CON_IVA;
  bool INCLUIR_UNIDAD, INCLUIR_RESMAS;  // of purchase orders

  // Totals
  QString NOMBRE_DESCUENTO, NOMBRE_BASE_IMPONIBLE, NOMBRE_IVA, NOMBRE_IRPF, NOMBRE_TOTAL_NETO;
  int X_BASE_IMPONIBLE, Y_BASE_IMPONIBLE, X_PORCENTAJE_IVA, Y_PORCENTAJE_IVA, X_IVA, Y_IVA, X_IRPF, Y_IRPF,
      X_TOTAL_NETO, Y_TOTAL_NETO;
  bool ALINEACION_DERECHA_BASE_IMPONIBLE, ALINEACION_DERECHA_IVA, ALINEACION_DERECHA_IRPF,
      ALINEACION_DERECHA_TOTAL_NETO;
  int PORCENTAJE_IRPF;  // proposed for new invoices: 0 or negative
  bool TOTAL_NETO_EN_LETRAS;
  int X_TOTAL_NETO_EN_LETRAS, Y_TOTAL_NETO_EN_LETRAS;

  // Payment
  bool INCLUIR_FORMA_PAGO;
  QString NOMBRE_FORMA_PAGO, NOMBRE_VENCIMIENTOS, NOMBRE_CUENTA, NOMBRE_ANTICIPO, NOMBRE_RESTANTE;
  int X_FORMA_PAGO, Y_FORMA_PAGO, ANCHURA_FORMA_PAGO, X_IMPORTE_VENCIMIENTO, Y_IMPORTE_VENCIMIENTO;
};

const QList<TOpcionImpreso<topciones_factura_albaran>>& TablaOpcionesFacturaAlbaran(int tipo);
// Where config.cfg keeps a version, and where it is read: until it has been stored, it is as the settings from before
// there were versions. Those are meant by an empty version too.
QString SeccionFacturaAlbaran(int tipo, const QString& version);
QString SeccionLeidaFacturaAlbaran(int tipo, const QString& version);
void LeerOpcionesFacturaAlbaran(int tipo, const QString& version, topciones_factura_albaran& opciones);
// One stored value. Letterhead, width and place come together from the default version of the company's offers, until
// one of them is chosen for the layout itself.
QString LeerOpcionFacturaAlbaran(const QString& seccion, const QString& clave, const QString& defecto);
const QStringList& ClavesMembrete();
bool TieneMembretePropio(const QString& seccion);
QString MembreteDeOfertas(const QString& clave);       // one of them
void SeguirMembreteDeOfertas(const QString& seccion);  // from now on, instead of its own
// What no stored value changes. The window that sets the layout paints by it too.
void AjustarOpcionesFacturaAlbaran(int tipo, topciones_factura_albaran& opciones);
