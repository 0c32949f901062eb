#include "printing/documents/opciones_factura_albaran.h"

#include "admin/versiones_impreso.h"
#include "common/Txt.h"
#include "printing/opciones_oferta.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;
using namespace impreso;

namespace
{
using T = topciones_factura_albaran;

QString titulo(int tipo, bool espanol)
{
  if (EsAlbaran(tipo)) return espanol ? u"ALBARÁN Nº"_s : u"Delivery note No."_s;
  if (EsPedido(tipo)) return espanol ? u"PEDIDO Nº"_s : u"Order No."_s;
  return espanol ? u"FACTURA Nº"_s : u"Invoice No."_s;
}

QString fecha(int tipo, bool espanol)
{
  if (EsAlbaran(tipo)) return espanol ? u"Fecha:"_s : u"Date:"_s;
  if (EsPedido(tipo)) return espanol ? u"Fecha del pedido:"_s : u"Order date:"_s;
  return espanol ? u"Fecha de emisión:"_s : u"Date of issue:"_s;
}

// Without prices the description takes their room.
QString anchura_descripcion(int tipo)
{
  return !EsValorado(tipo) ? u"105"_s : tipo == PEDIDO_VALORADO ? u"55"_s : u"80"_s;
}
QString x_cantidad(int tipo)
{
  return !EsValorado(tipo) ? u"185"_s : tipo == PEDIDO_VALORADO ? u"130"_s : u"154"_s;
}

QList<TOpcionImpreso<T>> tabla_de(int tipo)
{
  const bool espanol = IdiomaEjecutable() == IDIOMA_ESPANOL, con_precio = tipo == PEDIDO_VALORADO;
#define OPCION(clave, defecto)                                 \
  {                                                            \
    QStringLiteral(#clave), &T::clave, QStringLiteral(defecto) \
  }
#define TEXTO(clave, defecto)                  \
  {                                            \
    QStringLiteral(#clave), &T::clave, defecto \
  }
  return {
      {u""_s, &T::FONT, u"Arial/9/0/N/N"_s},
      {u"_TITULO"_s, &T::FONT_TITULO, u"Arial/12/0/S/N"_s},
      OPCION(INTERLINEADO, "1,15"),
      OPCION(FORMATO_PAGINA, "A4 297x210"),
      TEXTO(ARCHIVO_MEMBRETE, MembreteDeEjemplo()),
      OPCION(ANCHO_MEMBRETE, "175"),
      OPCION(X_MEMBRETE, "20"),
      OPCION(Y_MEMBRETE, "20"),
      OPCION(X_CLIENTE, "115"),
      OPCION(Y_CLIENTE, "45"),
      OPCION(ANCHURA_CLIENTE, "70"),
      OPCION(IMPRIMIR_RECUADRO_CLIENTE, "S"),
      OPCION(X1_RECUADRO_CLIENTE, "110"),
      OPCION(Y1_RECUADRO_CLIENTE, "40"),
      OPCION(X2_RECUADRO_CLIENTE, "188"),
      OPCION(Y2_RECUADRO_CLIENTE, "75"),
      TEXTO(NOMBRE_CIF, espanol ? u"CIF:"_s : u"TIN:"_s),
      OPCION(X_CIF, "115"),
      OPCION(Y_CIF, "82"),
      OPCION(IMPRIMIR_ID, "N"),
      OPCION(IMPRIMIR_FAX, "N"),
      TEXTO(NOMBRE_FACTURA_ALBARAN, titulo(tipo, espanol)),
      OPCION(X_NUMERO, "25"),
      OPCION(Y_NUMERO, "65"),
      OPCION(CEROS_NUMERO, "5"),
      TEXTO(NOMBRE_FECHA, fecha(tipo, espanol)),
      OPCION(X_FECHA, "25"),
      OPCION(Y_FECHA, "73"),
      TEXTO(NOMBRE_SU_REFERENCIA, St(10091).trimmed()),
      TEXTO(NOMBRE_TRANSPORTISTA, St(10092).trimmed()),
      OPCION(IMPRIMIR_RECUADRO_NUMERO, "N"),
      OPCION(X1_RECUADRO_NUMERO, "22"),
      OPCION(Y1_RECUADRO_NUMERO, "62"),
      OPCION(X2_RECUADRO_NUMERO, "95"),
      OPCION(Y2_RECUADRO_NUMERO, "90"),
      OPCION(IMPRIMIR_RECUADRO, "S"),
      OPCION(RADIO_RECUADRO, "5"),
      OPCION(COLOR_RECUADRO, "8421504"),
      OPCION(GROSOR_RECUADRO, "0,2"),
      OPCION(Y_INICIO_CUERPO, "120"),
      OPCION(Y_FINAL_CUERPO, "210"),
      OPCION(INCLUIR_CONCEPTO, "S"),
      TEXTO(NOMBRE_REFERENCIA, St(10086)),
      TEXTO(NOMBRE_DESCRIPCION, St(10087)),
      TEXTO(NOMBRE_CANTIDAD, St(10088)),
      TEXTO(NOMBRE_PRECIO_UNITARIO, St(762)),
      TEXTO(NOMBRE_IMPORTE, St(10089)),
      OPCION(X_CONCEPTO, "25"),
      OPCION(X_DESCRIPCION, "50"),
      TEXTO(ANCHURA_DESCRIPCION, anchura_descripcion(tipo)),
      TEXTO(X_CANTIDAD, x_cantidad(tipo)),
      TEXTO(X_PRECIO_UNITARIO, con_precio ? u"155"_s : u"10"_s),
      OPCION(X_IMPORTE, "185"),
      TEXTO(INCLUIR_PRECIO_UNITARIO, con_precio ? u"S"_s : u"N"_s),
      OPCION(PRECIO_UNITARIO_CON_IVA, "N"),
      OPCION(INCLUIR_UNIDAD, "S"),
      OPCION(INCLUIR_RESMAS, "S"),
      TEXTO(NOMBRE_DESCUENTO, St(992)),
      TEXTO(NOMBRE_BASE_IMPONIBLE, St(209)),
      TEXTO(NOMBRE_IVA, St(763)),
      TEXTO(NOMBRE_IRPF, espanol ? u"IRPF"_s : u"Withholding"_s),
      TEXTO(NOMBRE_TOTAL_NETO, St(210)),
      OPCION(X_BASE_IMPONIBLE, "25"),
      OPCION(Y_BASE_IMPONIBLE, "235"),
      OPCION(X_PORCENTAJE_IVA, "115"),
      OPCION(Y_PORCENTAJE_IVA, "225"),
      OPCION(X_IVA, "115"),
      OPCION(Y_IVA, "235"),
      OPCION(X_IRPF, "155"),
      OPCION(Y_IRPF, "235"),
      OPCION(X_TOTAL_NETO, "185"),
      OPCION(Y_TOTAL_NETO, "235"),
      OPCION(ALINEACION_DERECHA_BASE_IMPONIBLE, "N"),
      OPCION(ALINEACION_DERECHA_IVA, "S"),
      OPCION(ALINEACION_DERECHA_IRPF, "S"),
      OPCION(ALINEACION_DERECHA_TOTAL_NETO, "S"),
      OPCION(PORCENTAJE_IRPF, ""),
      OPCION(TOTAL_NETO_EN_LETRAS, "N"),
      OPCION(X_TOTAL_NETO_EN_LETRAS, "105"),
      OPCION(Y_TOTAL_NETO_EN_LETRAS, "245"),
      OPCION(INCLUIR_FORMA_PAGO, "S"),
      TEXTO(NOMBRE_FORMA_PAGO, St(10616)),
      TEXTO(NOMBRE_VENCIMIENTOS, St(764)),
      TEXTO(NOMBRE_CUENTA, St(765)),
      TEXTO(NOMBRE_ANTICIPO, St(10095)),
      TEXTO(NOMBRE_RESTANTE, St(212)),
      OPCION(X_FORMA_PAGO, "25"),
      OPCION(Y_FORMA_PAGO, "255"),
      OPCION(ANCHURA_FORMA_PAGO, "100"),
      OPCION(X_IMPORTE_VENCIMIENTO, "185"),
      OPCION(Y_IMPORTE_VENCIMIENTO, "255"),
  };
#undef TEXTO
#undef OPCION
}

// Width, X and Y of a section differ from all that the program has ever brought, for A4 and letter sheets.
bool colocado_por_el_usuario(const QString& seccion)
{
  static const QStringList traidos{u"160/25/8"_s, u"166/25/8"_s, u"160/25/12"_s, u"166/25/12"_s, u"175/20/20"_s};
  QStringList lugar;
  for (const QString& clave : ClavesMembrete().mid(1)) {
    if (!ExisteVariableConfiguracion(seccion, clave)) return false;
    lugar << LeerVariableConfiguracion(seccion, clave, {});
  }
  return !traidos.contains(lugar.join(u'/'));
}
}

const QList<TOpcionImpreso<T>>& TablaOpcionesFacturaAlbaran(int tipo)
{
  static const std::array<QList<TOpcionImpreso<T>>, 5> tablas = {
      tabla_de(ALBARAN_VALORADO), tabla_de(ALBARAN_NO_VALORADO), tabla_de(PEDIDO_VALORADO),
      tabla_de(PEDIDO_NO_VALORADO), tabla_de(FACTURA)};
  return tablas.at(size_t(tipo - ALBARAN_VALORADO));
}

const QStringList& ClavesMembrete()
{
  static const QStringList claves{u"ARCHIVO_MEMBRETE"_s, u"ANCHO_MEMBRETE"_s, u"X_MEMBRETE"_s, u"Y_MEMBRETE"_s};
  return claves;
}

QString MembreteDeOfertas(const QString& clave)
{
  static const auto defectos = ClavesConDefecto(TablaOpcionesOferta());
  const auto suyo = std::ranges::find(defectos, clave, &std::pair<QString, QString>::first);
  return LeerOpcionOferta(SeccionOferta(VersionImpresoPorDefecto(OFERTA)), clave, suyo->second);
}

bool TieneMembretePropio(const QString& seccion)
{
  const QString archivo = ClavesMembrete().first(), ninguno = u"?"_s;
  if (LeerOpcionImpreso(seccion, archivo, ninguno) != ninguno) return true;
  return !ExisteVariableConfiguracion(seccion, archivo) && colocado_por_el_usuario(seccion);
}

void SeguirMembreteDeOfertas(const QString& seccion)
{
  QuitarMembretePuesto(seccion);
  for (const QString& clave : ClavesMembrete()) BorrarVariableConfiguracion(seccion, clave);
}

QString LeerOpcionFacturaAlbaran(const QString& seccion, const QString& clave, const QString& defecto)
{
  if (!ClavesMembrete().contains(clave)) return LeerOpcionImpreso(seccion, clave, defecto);
  if (!TieneMembretePropio(seccion)) return MembreteDeOfertas(clave);
  const bool archivo = clave == ClavesMembrete().first();
  return LeerOpcionImpreso(seccion, clave, archivo ? MembreteDeOfertas(clave) : defecto);
}

QString SeccionFacturaAlbaran(int tipo, const QString& version)
{
  const QString nombre = TipoImpresoANombre(tipo);
  return version.isEmpty() ? nombre : nombre + u'_' + version;
}

QString SeccionLeidaFacturaAlbaran(int tipo, const QString& version)
{
  const QString seccion = SeccionFacturaAlbaran(tipo, version);
  return ExisteSeccionConfiguracion(seccion) ? seccion : SeccionFacturaAlbaran(tipo, {});
}

void LeerOpcionesFacturaAlbaran(int tipo, const QString& version, T& opciones)
{
  const TBloqueo bloqueo(rcf);
  const QString seccion = SeccionLeidaFacturaAlbaran(tipo, version);
  LeerOpcionesImpreso(TablaOpcionesFacturaAlbaran(tipo), opciones, [&](const QString& clave, const QString& defecto) {
    return LeerOpcionFacturaAlbaran(seccion, clave, defecto);
  });
  AjustarOpcionesFacturaAlbaran(tipo, opciones);
}

void AjustarOpcionesFacturaAlbaran(int tipo, T& opciones)
{
  if (!EsPedido(tipo)) opciones.INCLUIR_UNIDAD = opciones.INCLUIR_RESMAS = false;
  if (opciones.INTERLINEADO < 0.5) opciones.INTERLINEADO = 1.15;                    // lines must not cover each other
  if (IdiomaEjecutable() != IDIOMA_ESPANOL) opciones.TOTAL_NETO_EN_LETRAS = false;  // it is spelled in Spanish
}
