#pragma once
#include "printing/opciones_impreso.h"

// What shapes the job sheets of one version, such as "ENGLISH". Each field bears the name of its key in the section of
// the version; positions and widths are millimetres from the sheet's corner.
struct topciones_orden_trabajo {
  int ANCHO_MEMBRETE, X_MEMBRETE, Y_MEMBRETE;
  int MARGEN_SUPERIOR, MARGEN_INFERIOR, MARGEN_IZQUIERDO, MARGEN_DERECHO;
  QString NOMBRE;            // what stands before the number
  QString ARCHIVO_MEMBRETE;  // empty: none
  QString FORMATO_PAGINA;    // height x width, of the layout window's page: a job sheet takes the printer's
  bool INCLUIR_CONTACTO, INCLUIR_TELEFONO, INCLUIR_EMAIL, INCLUIR_FAX, INCLUIR_PRESUPUESTO, INCLUIR_AGENTE;
  bool INCLUIR_CASILLAS;                // to note actual times and quantities
  bool MOSTRAR_TIEMPOS;                 // that are expected
  bool MOSTRAR_OPERACIONES_UNITARIAS;   // the units of operations that cost 1 each
  bool IMPRIMIR_IMAGEN, IMAGEN_GRANDE;  // of the work
  bool AVISAR_FALTA_IMAGEN;
};

const QList<TOpcionImpreso<topciones_orden_trabajo>>& TablaOpcionesOrdenTrabajo();
QString SeccionOrdenTrabajo(const QString& version);  // of config.cfg
void LeerOpcionesOrdenTrabajo(const QString& version, topciones_orden_trabajo& opciones);
