/*
 * Lists the options of the job sheets, each with its key, the field it fills and its default as
 * text, and reads them from the section of one version. The table drives the reading: a field of
 * the struct without a row here would stay unset, as the numbers and flags have no initial values.
 */
#include "printing/jobsheet/opciones_orden_trabajo.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

const QList<TOpcionImpreso<topciones_orden_trabajo>>& TablaOpcionesOrdenTrabajo()
{
  using T = topciones_orden_trabajo;
// Key and field come from the same word, so renaming a field also renames its key, and values
// stored under the old one are no longer found.
#define OPCION(clave, defecto)                                 \
  {                                                            \
    QStringLiteral(#clave), &T::clave, QStringLiteral(defecto) \
  }
  // Built once, at the first call; the default of NOMBRE keeps the text that St gave then.
  static const QList<TOpcionImpreso<T>> tabla = {
      OPCION(ANCHO_MEMBRETE, "175"),
      OPCION(X_MEMBRETE, "0"),
      OPCION(Y_MEMBRETE, "0"),
      OPCION(MARGEN_SUPERIOR, "15"),
      OPCION(MARGEN_INFERIOR, "15"),
      OPCION(MARGEN_IZQUIERDO, "15"),
      OPCION(MARGEN_DERECHO, "15"),
      {u"NOMBRE"_s, &T::NOMBRE, St(726)},
      OPCION(ARCHIVO_MEMBRETE, ""),
      OPCION(FORMATO_PAGINA, "A4 297x210"),
      OPCION(INCLUIR_CONTACTO, "S"),
      OPCION(INCLUIR_TELEFONO, "S"),
      OPCION(INCLUIR_EMAIL, "N"),
      OPCION(INCLUIR_FAX, "S"),
      OPCION(INCLUIR_PRESUPUESTO, "S"),
      OPCION(INCLUIR_AGENTE, "N"),
      OPCION(INCLUIR_CASILLAS, "S"),
      OPCION(MOSTRAR_TIEMPOS, "S"),
      OPCION(MOSTRAR_OPERACIONES_UNITARIAS, "N"),
      OPCION(IMPRIMIR_IMAGEN, "S"),
      OPCION(IMAGEN_GRANDE, "S"),
      OPCION(AVISAR_FALTA_IMAGEN, "N"),
  };
#undef OPCION
  return tabla;
}

QString SeccionOrdenTrabajo(const QString& version)
{
  // "ENGLISH" gives "ORDEN_TRABAJO_ENGLISH".
  return u"ORDEN_TRABAJO_"_s + version;
}

void LeerOpcionesOrdenTrabajo(const QString& version, topciones_orden_trabajo& opciones)
{
  const QString seccion = SeccionOrdenTrabajo(version);
  // Held until the last option is read.
  const TBloqueo bloqueo(rcf);
  LeerOpcionesImpreso(TablaOpcionesOrdenTrabajo(), opciones, [&](const QString& clave, const QString& defecto) {
    return LeerOpcionImpreso(seccion, clave, defecto);
  });
}
