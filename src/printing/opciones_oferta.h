#pragma once
#include "printing/opciones_impreso.h"

// What shapes the printed offer of one version, such as "ENGLISH". Each field bears the name of its key in the section
// of the version; positions and widths are millimetres from the sheet's corner, alignments are those of TAlineacion.
struct topciones_oferta {
  TLetra FONT, FONT_NOMBRE_CLIENTE, FONT_DIRECCION_CLIENTE, FONT_ID_CLIENTE, FONT_TELEFONO, FONT_FAX, FONT_CONTACTO,
      FONT_NUMERO, FONT_FECHA, FONT_POST_DATA, FONT_DESCRIPCION, FONT_NOMBRES, FONT_DATOS;

  // Sheet and letterhead
  QString FORMATO_PAGINA;    // height x width
  QString ARCHIVO_MEMBRETE;  // empty: none
  int ANCHO_MEMBRETE, X_MEMBRETE, Y_MEMBRETE;

  // Customer
  int POSICION_CLIENTE_X, POSICION_CLIENTE_Y, ALINEACION_CLIENTE;
  bool INCLUIR_ID_CLIENTE;
  int POSICION_ID_CLIENTE_X, POSICION_ID_CLIENTE_Y, ALINEACION_ID_CLIENTE;
  bool INCLUIR_TELEFONO;
  int POSICION_TELEFONO_X, POSICION_TELEFONO_Y, ALINEACION_TELEFONO;
  bool INCLUIR_FAX;
  int POSICION_FAX_X, POSICION_FAX_Y, ALINEACION_FAX;
  bool INCLUIR_CONTACTO;
  int POSICION_CONTACTO_X, POSICION_CONTACTO_Y, ALINEACION_CONTACTO;

  int INCLUIR_IVA;  // 0 with VAT, 1 without, 2 as the customer's card says

  // Number, date, body and footer
  int POSICION_NUMERO_PRESUPUESTO_X, POSICION_NUMERO_PRESUPUESTO_Y;
  int FORMATO_FECHA, POSICION_FECHA_X, POSICION_FECHA_Y;
  int COMIENZO_CUERPO_X, COMIENZO_CUERPO_Y, POSICION_POSTDATA_Y;
  int POSICION_DATOS_X, ANCHURA_MAXIMA_NOMBRES;

  // Words
  QString NOMBRE_PRESUPUESTO, TEXTO_EJEMPLARES, TEXTO_IMPORTE, TEXTO_PRECIO_UNITARIO, TEXTO_IVA, TEXTO_IMPORTE_CON_IVA,
      TEXTO_MONEDA_SECUNDARIA_EN, TEXTO_MONEDA_SECUNDARIA_CAMBIO, TEXTO_PAGINAS, TEXTO_JUEGOS_DE, TEXTO_HOJAS,
      TEXTO_DIMENSIONES, TEXTO_TIPO_PAPEL, TEXTO_GRAMAJE, TEXTO_TINTAS, TEXTO_ACABADO, TEXTO_ACABADOS, TEXTO_DETALLAR,
      TEXTO_ASUNTO, TEXTO_CONTACTO, TEXTO_ID_CLIENTE, TEXTO_TELEFONO, TEXTO_FAX;
  QString SEPARADOR_DECIMAL, SEPARADOR_MILLARES;

  // What is told of a quote
  bool LISTAR_DIMENSIONES, LISTAR_TIPO_SOPORTE, LISTAR_GRAMAJE, LISTAR_TINTAS, LISTAR_ACABADOS, LISTAR_PRECIO_UNITARIO,
      LISTAR_PRECIO_UNITARIO_ESCALADO, LISTAR_DATOS_COMPONENTES, LISTAR_DATOS_COMPONENTES_COPIATIVOS;
};

const QList<TOpcionImpreso<topciones_oferta>>& TablaOpcionesOferta();
QString SeccionOferta(const QString& version);  // of config.cfg
// One stored value. Sections from before there was an alignment hold the left edge of the customer. Empty separators
// are the company's.
QString LeerOpcionOferta(const QString& seccion, const QString& clave, const QString& defecto);
void LeerOpcionesOferta(const QString& version, topciones_oferta& opciones);
