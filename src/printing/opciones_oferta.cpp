#include "printing/opciones_oferta.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

const QList<TOpcionImpreso<topciones_oferta>>& TablaOpcionesOferta()
{
  using T = topciones_oferta;
#define OPCION(clave, defecto)                                 \
  {                                                            \
    QStringLiteral(#clave), &T::clave, QStringLiteral(defecto) \
  }
#define LETRA(bloque, defecto)                                         \
  {                                                                    \
    QStringLiteral(#bloque), &T::FONT##bloque, QStringLiteral(defecto) \
  }
  static const QList<TOpcionImpreso<T>> tabla = {
      LETRA(, "Arial/9/0"),
      LETRA(_NOMBRE_CLIENTE, "Arial/9/0/S/N"),
      LETRA(_DIRECCION_CLIENTE, "Arial/9/0/N/N"),
      LETRA(_ID_CLIENTE, "Arial/9/0/N/S"),
      LETRA(_TELEFONO, "Arial/9/0/N/S"),
      LETRA(_FAX, "Arial/9/0/N/S"),
      LETRA(_CONTACTO, "Arial/10/0/S/S"),
      LETRA(_NUMERO, "Arial/12/0/S/S"),
      LETRA(_FECHA, "Arial/9/0/N/S"),
      LETRA(_POST_DATA, "Verdana/9/0/N/S"),
      LETRA(_DESCRIPCION, "Arial/9/32768/S/N"),
      LETRA(_NOMBRES, "Arial/9/0/S/N"),
      LETRA(_DATOS, "Arial/9/0/N/N"),
      OPCION(FORMATO_PAGINA, "A4 297x210"),
      {u"ARCHIVO_MEMBRETE"_s, &T::ARCHIVO_MEMBRETE, MembreteDeEjemplo()},
      OPCION(ANCHO_MEMBRETE, "175"),
      OPCION(X_MEMBRETE, "20"),
      OPCION(Y_MEMBRETE, "20"),
      OPCION(POSICION_CLIENTE_X, "180"),
      OPCION(POSICION_CLIENTE_Y, "45"),
      OPCION(ALINEACION_CLIENTE, "2"),
      OPCION(INCLUIR_ID_CLIENTE, "S"),
      OPCION(POSICION_ID_CLIENTE_X, "180"),
      OPCION(POSICION_ID_CLIENTE_Y, "70"),
      OPCION(ALINEACION_ID_CLIENTE, "2"),
      OPCION(INCLUIR_TELEFONO, "S"),
      OPCION(POSICION_TELEFONO_X, "180"),
      OPCION(POSICION_TELEFONO_Y, "75"),
      OPCION(ALINEACION_TELEFONO, "2"),
      OPCION(INCLUIR_FAX, "S"),
      OPCION(POSICION_FAX_X, "30"),
      OPCION(POSICION_FAX_Y, "70"),
      OPCION(ALINEACION_FAX, "0"),
      OPCION(INCLUIR_CONTACTO, "S"),
      OPCION(POSICION_CONTACTO_X, "30"),
      OPCION(POSICION_CONTACTO_Y, "75"),
      OPCION(ALINEACION_CONTACTO, "0"),
      OPCION(INCLUIR_IVA, "2"),
      OPCION(POSICION_NUMERO_PRESUPUESTO_X, "30"),
      OPCION(POSICION_NUMERO_PRESUPUESTO_Y, "100"),
      OPCION(FORMATO_FECHA, "0"),
      OPCION(POSICION_FECHA_X, "180"),
      OPCION(POSICION_FECHA_Y, "100"),
      OPCION(COMIENZO_CUERPO_X, "30"),
      OPCION(COMIENZO_CUERPO_Y, "115"),
      OPCION(POSICION_POSTDATA_Y, "260"),
      OPCION(POSICION_DATOS_X, "40"),
      OPCION(ANCHURA_MAXIMA_NOMBRES, "45"),
      OPCION(NOMBRE_PRESUPUESTO, "Presupuesto nº"),
      OPCION(TEXTO_EJEMPLARES, "Ejemplares"),
      OPCION(TEXTO_IMPORTE, "Importe"),
      OPCION(TEXTO_PRECIO_UNITARIO, "Precio unitario"),
      OPCION(TEXTO_IVA, "IVA"),
      OPCION(TEXTO_IMPORTE_CON_IVA, "Importe total"),
      OPCION(TEXTO_MONEDA_SECUNDARIA_EN, "En"),
      OPCION(TEXTO_MONEDA_SECUNDARIA_CAMBIO, "Cambio"),
      OPCION(TEXTO_PAGINAS, "Págs."),
      OPCION(TEXTO_JUEGOS_DE, "Juegos de"),
      OPCION(TEXTO_HOJAS, "Hojas"),
      OPCION(TEXTO_DIMENSIONES, "Formato"),
      OPCION(TEXTO_TIPO_PAPEL, "Tipo de papel o soporte"),
      OPCION(TEXTO_GRAMAJE, "Gramaje"),
      OPCION(TEXTO_TINTAS, "Tintas"),
      OPCION(TEXTO_ACABADO, "Acabado"),
      OPCION(TEXTO_ACABADOS, "Acabados"),
      OPCION(TEXTO_DETALLAR, ""),
      OPCION(TEXTO_ASUNTO, "Presupuesto para"),
      OPCION(TEXTO_CONTACTO, "Att."),
      OPCION(TEXTO_ID_CLIENTE, "ID Cliente:"),
      OPCION(TEXTO_TELEFONO, "Teléfono:"),
      OPCION(TEXTO_FAX, "Fax."),
      OPCION(SEPARADOR_DECIMAL, ","),
      OPCION(SEPARADOR_MILLARES, "."),
      OPCION(LISTAR_DIMENSIONES, "S"),
      OPCION(LISTAR_TIPO_SOPORTE, "S"),
      OPCION(LISTAR_GRAMAJE, "S"),
      OPCION(LISTAR_TINTAS, "S"),
      OPCION(LISTAR_ACABADOS, "N"),
      OPCION(LISTAR_PRECIO_UNITARIO, "S"),
      OPCION(LISTAR_PRECIO_UNITARIO_ESCALADO, "S"),
      OPCION(LISTAR_DATOS_COMPONENTES, "S"),
      OPCION(LISTAR_DATOS_COMPONENTES_COPIATIVOS, "N"),
  };
#undef OPCION
#undef LETRA
  return tabla;
}

QString SeccionOferta(const QString& version)
{
  return version.isEmpty() ? u"OFERTA"_s : u"OFERTA_"_s + version;
}

namespace
{
// The letterhead of the first version that has one; "" is a choice too. One without bears that, never the sample.
QString membrete_elegido(const QString& clave, const QString& defecto)
{
  const QString ninguno = u"?"_s;  // no file is called so
  for (const QString& version : LeerVersionesImpreso(impreso::OFERTA))
    if (const QString suyo = LeerOpcionImpreso(SeccionOferta(version), clave, ninguno); suyo != ninguno) return suyo;
  return defecto;
}
}

QString LeerOpcionOferta(const QString& seccion, const QString& clave, const QString& defecto)
{
  if (clave == u"ARCHIVO_MEMBRETE"_s) return LeerOpcionImpreso(seccion, clave, membrete_elegido(clave, defecto));
  const bool antigua =
      clave == u"ALINEACION_CLIENTE"_s && ExisteVariableConfiguracion(seccion, u"POSICION_CLIENTE_X"_s);
  const QString valor = LeerOpcionImpreso(seccion, clave, antigua ? u"0"_s : defecto);
  if (!valor.isEmpty()) return valor;
  return clave == u"SEPARADOR_DECIMAL"_s    ? separador_decimal
         : clave == u"SEPARADOR_MILLARES"_s ? separador_millares
                                            : valor;
}

void LeerOpcionesOferta(const QString& version, topciones_oferta& opciones)
{
  const QString seccion = SeccionOferta(version);
  const TBloqueo bloqueo(rcf);
  LeerOpcionesImpreso(TablaOpcionesOferta(), opciones, [&](const QString& clave, const QString& defecto) {
    return LeerOpcionOferta(seccion, clave, defecto);
  });
}
