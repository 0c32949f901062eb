#include "printing/documents/contenido_documento.h"

#include "admin/configuracion.h"
#include "common/Txt.h"
#include "estimation/medidas.h"
#include "printing/versiones_iniciales.h"
#include "ui/campos.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int maximo_cifras = 14;  // of a document's code

QString numero(const QString& texto)
{
  return texto_numero_a_puntos(texto);
}

QString sin_dos_puntos(const QString& rotulo)
{
  const QString texto = rotulo.trimmed();
  return texto.endsWith(u':') ? texto.chopped(1) : texto;
}

// People type it with its sign, too.
QString porciento(const QString& porcentaje)
{
  return numero(como::porcentaje.a_disco(porcentaje));
}

QString con_porcentaje(const QString& rotulo, const QString& porcentaje)
{
  return textoan(porcentaje) == 0 ? rotulo : rotulo + u" ("_s + porciento(porcentaje) + u"%)"_s;
}

class TCompositor
{
public:
  TCompositor(const TDatosDocumento& datos, int tipo, const topciones_factura_albaran& opciones)
      : m_datos(datos), d(datos.documento), o(opciones)
  {
    c.pedido = impreso::EsPedido(tipo);
    c.valorado = impreso::EsValorado(tipo);
    c.con_pago = c.valorado && (tipo == impreso::FACTURA || o.INCLUIR_FORMA_PAGO);
  }

  TContenidoDocumento componer()
  {
    c.titulo = TituloDocumento(d, o);
    c.membrete = m_datos.membrete;
    socio();
    c.fecha = {o.NOMBRE_FECHA, FechaAInterfaz(texto_fecha_a_ddmmaaaa_con_ceros(d.fecha))};
    referencia(o.NOMBRE_SU_REFERENCIA, d.referencia);
    if (!d.EsFactura()) referencia(o.NOMBRE_TRANSPORTISTA, d.transportista);
    for (const TLineaDocumento& linea : d.lineas) c.lineas << (c.pedido ? linea_pedido(linea) : linea_venta(linea));
    igualar_precios();
    c.observaciones = d.observaciones.trimmed();
    if (c.valorado) totales();
    if (c.con_pago) pago();
    return c;
  }

private:
  // With a long symbol only the totals bear it, and what stands above them; without one they name the currency.
  static QString importe(double x, bool es_total = false)
  {
    const QString texto = numero(realat_total(x));
    if (es_total && simbolo_moneda_primaria.isEmpty()) return PonerMoneda(texto);
    return es_total || simbolo_moneda_primaria.size() == 1 ? PonerSimboloMoneda(texto) : texto;
  }

  void socio()
  {
    const TSocioImpreso& s = m_datos.socio;
    c.destinatario << s.nombre;
    if (!misma_clave(s.razon_social, s.nombre)) c.destinatario << s.razon_social;
    c.destinatario << s.direccion << s.poblacion;
    if (mayusculas(s.provincia) != mayusculas(QuitarCodigoPostal(s.poblacion))) c.destinatario << s.provincia;
    c.destinatario.removeAll(QString());
    if (!c.pedido && !s.cif.isEmpty()) c.cif = {o.NOMBRE_CIF, s.cif};
    if (o.IMPRIMIR_ID && !s.id.isEmpty()) c.id = St(884) + s.id;
    if (o.IMPRIMIR_FAX && !s.fax.isEmpty()) c.fax = St(10090) + s.fax;
  }

  void referencia(const QString& rotulo, const QString& valor)
  {
    if (!valor.isEmpty()) c.referencias.append({ConDosPuntos(rotulo), valor});
  }

  // ---- Lines ----

  QString precio(const QString& texto) const
  {
    if (!o.INCLUIR_PRECIO_UNITARIO || texto.isEmpty()) return {};
    return realat_precio_unitario(textoan(texto) * (o.PRECIO_UNITARIO_CON_IVA ? 1 + textoan(d.p_iva) / 100 : 1));
  }

  // All with as many decimals as the finest of them needs.
  void igualar_precios()
  {
    int decimales = decimales_totales;
    for (const TLineaImpresa& l : c.lineas)
      if (const qsizetype coma = l.precio.indexOf(separador_decimal); coma >= 0)
        decimales = qMax(decimales, int(l.precio.size() - coma - 1));
    for (TLineaImpresa& l : c.lineas) {
      if (l.precio.isEmpty()) continue;
      l.precio = numero(realat_ceros(0, decimales, textoan(l.precio)));
      if (simbolo_moneda_primaria.size() == 1) l.precio = PonerSimboloMoneda(l.precio);
    }
  }

  TLineaImpresa linea_venta(const TLineaDocumento& linea) const
  {
    TLineaImpresa l{.codigo = linea.codigo, .descripcion = linea.descripcion, .cantidad = numero(linea.cantidad)};
    if (!c.valorado) return l;
    l.precio = precio(linea.precio);
    if (!linea.importe.isEmpty()) l.importe = importe(textoan(linea.importe));  // else a remark
    return l;
  }

  // Orders hold kilograms and metres; the supplier reads the units of the house. With prices, lines say what the base
  // holds of them.
  TLineaImpresa linea_pedido(const TLineaDocumento& linea) const
  {
    const TArticuloImpreso a = m_datos.articulos.value(linea.codigo);
    const QString suya = c.valorado ? d.CantidadValorada(linea) : linea.cantidad,
                  cantidad = UnidadesAInterfaz(suya, a.unidad);
    TLineaImpresa l{.codigo = linea.codigo, .descripcion = linea.descripcion, .cantidad = numero(cantidad)};
    if (const QString cuantas = resmas(a, textoan(suya)); !cuantas.isEmpty())
      l.descripcion += (l.descripcion.endsWith(u'.') ? u" "_s : u". "_s) + cuantas;
    if (o.INCLUIR_UNIDAD && !a.unidad.isEmpty()) l.cantidad += unidad(a.unidad, textoan(cantidad));
    if (!a.su_referencia.isEmpty()) l.su_referencia = ConDosPuntos(o.NOMBRE_SU_REFERENCIA) + u' ' + a.su_referencia;
    if (!c.valorado) return l;
    l.precio = precio(CosteAInterfaz(linea.precio, a.unidad));
    l.importe = importe(textoan(suya) * textoan(linea.precio));
    return l;
  }

  static QString unidad(const QString& guardada, double cantidad)
  {
    const QString palabra = a_texto_unidad_medida_a_texto_interfaz(guardada);
    if (misma_clave(palabra, St(207))) return {};
    return u' ' + (cantidad == 1 ? palabra : plural(palabra));
  }

  // What papers bought by weight come to.
  QString resmas(const TArticuloImpreso& a, double kilos) const
  {
    if (!o.INCLUIR_RESMAS || a.kgs_resma == 0) return {};
    double cuantas = kilos / a.kgs_resma;
    if (std::abs(cuantas - 1) < 0.01) cuantas = 1;
    if (cuantas == 0) return {};
    return numero(realat(0, 2, cuantas)) + u' ' + texto_con_numero(St(804), cuantas) + u", "_s +
           numero(realat(0, 0, cuantas * 500)) + u' ' + minusculas(St(861)) + u'.';
  }

  // ---- Totals and payment ----

  void totales()
  {
    const TImportesDocumento& i = d.importes;
    if (!c.pedido && i.descuento != 0) {
      if (d.lineas.size() > 1) c.suma = {sin_dos_puntos(St(10349)), importe(i.suma, o.IMPRIMIR_RECUADRO)};
      c.ajuste = {con_porcentaje(o.NOMBRE_DESCUENTO, d.p_descuento), importe(-i.descuento, o.IMPRIMIR_RECUADRO)};
    }
    if (const double gastos = textoan(d.gastos); c.pedido && gastos != 0)
      c.ajuste = {u"Expenses"_s, importe(gastos, o.IMPRIMIR_RECUADRO)};
    c.base = {o.NOMBRE_BASE_IMPONIBLE, importe(i.base, true)};
    c.p_iva = porciento(d.p_iva);
    c.p_irpf = porciento(d.p_irpf);
    c.iva = {con_porcentaje(o.NOMBRE_IVA, d.p_iva), importe(i.iva, true)};
    if (!c.pedido && i.irpf != 0) c.irpf = {con_porcentaje(o.NOMBRE_IRPF, d.p_irpf), importe(i.irpf, true)};
    c.total = {o.NOMBRE_TOTAL_NETO, importe(i.total, true)};
    if (o.TOTAL_NETO_EN_LETRAS)
      c.en_letras = u"# "_s + mayusculas(importe_a_letras(1, moneda_primaria, nombre_centimos, i.total)) + u" #"_s;
  }

  void pago()
  {
    if (!m_datos.cuenta.isEmpty())
      c.cuenta = {ConDosPuntos(o.NOMBRE_CUENTA), m_datos.cuenta};
    else if (!d.numero_cuenta.isEmpty())
      c.cuenta = {ConDosPuntos(o.NOMBRE_CUENTA), SemiocultarNumeroCuenta(d.numero_cuenta)};
    if (const double anticipo = textoan(quitar_blancos(d.anticipo)); anticipo != 0) {
      c.anticipo = {o.NOMBRE_ANTICIPO, importe(anticipo, true)};
      c.restante = {o.NOMBRE_RESTANTE, importe(d.importes.total - anticipo, true)};
    }
    const std::vector<TPlazoPago> plazos = d.Plazos().value_or(std::vector<TPlazoPago>());
    for (const TPlazoPago& plazo : plazos)
      c.vencimientos.append({FechaAInterfaz(plazo.fecha.toString(u"dd/MM/yyyy"_s)), importe(plazo.importe)});
    if (!plazos.empty()) c.rotulo_vencimientos = rotulo_vencimientos(plazos.size() > 1);
    c.forma_pago = forma_pago();
  }

  // The user's own label stands as he typed it, in his language.
  QString rotulo_vencimientos(bool varios) const
  {
    const QString seccion = SeccionFacturaAlbaran(impreso::FACTURA, version_inicial),
                  traido = ValorInicialImpreso(seccion, u"NOMBRE_VENCIMIENTOS"_s, {});
    return varios && o.NOMBRE_VENCIMIENTOS == traido ? plural(traido) : o.NOMBRE_VENCIMIENTOS;
  }

  QString forma_pago() const
  {
    const QString descripcion = d.descripcion_pago.trimmed();
    if (descripcion.isEmpty()) return {};
    const auto seguido = [&](const QString& entre, const QString& texto) {
      if (texto.isEmpty()) return QString();
      return entre + (es_minusculas(descripcion.back()) ? minusculas(texto) : texto);
    };
    return descripcion + seguido(u" "_s, d.vencimiento) + seguido(u", "_s, d.dias_pago);
  }

  const TDatosDocumento& m_datos;
  const TDocumentoComercial& d;
  const topciones_factura_albaran& o;
  TContenidoDocumento c;
};
}

TContenidoDocumento ComponerContenido(const TDatosDocumento& datos, int tipo, const topciones_factura_albaran& opciones)
{
  return TCompositor(datos, tipo, opciones).componer();
}

QString TituloDocumento(const TDocumentoComercial& documento, const topciones_factura_albaran& opciones)
{
  const QString codigo =
      documento.clase == TClaseDocumento::PEDIDO ? documento.codigo : NumeroDocumento(documento.codigo);
  bool es_numero = false;
  const qlonglong valor = codigo.toLongLong(&es_numero);
  return opciones.NOMBRE_FACTURA_ALBARAN + u' ' +
         (es_numero ? QString::number(valor).rightJustified(qMin(opciones.CEROS_NUMERO, maximo_cifras), u'0') : codigo);
}

QString ConDosPuntos(const QString& rotulo)
{
  return rotulo.isEmpty() || rotulo.endsWith(u':') ? rotulo : rotulo + u':';
}
