#include "printing/documents/documento_impreso.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double margen = 5;

double renglon(const topciones_factura_albaran& o)
{
  return AltoLetra(o.FONT) * o.INTERLINEADO;
}

// Due dates stand one under the other down to the sheet's edge.
bool caben_plazos(const TContenidoDocumento& c, const topciones_factura_albaran& o, const QSizeF& hoja)
{
  return o.Y_IMPORTE_VENCIMIENTO + double(c.vencimientos.size()) * renglon(o) <= hoja.height() - margen;
}

void totales(TLienzo& lienzo, const TContenidoDocumento& c, const topciones_factura_albaran& o)
{
  const auto valor = [&](int x, int y, const QString& texto, bool a_la_derecha, const TLetra& letra) {
    lienzo.Texto({double(x), double(y)}, texto, letra, a_la_derecha ? TAlineacion::DERECHA : TAlineacion::IZQUIERDA);
  };
  const QString irpf = c.irpf.valor.isEmpty() ? QString() : c.irpf.valor + u" ("_s + c.p_irpf + u"%)"_s;
  valor(o.X_BASE_IMPONIBLE, o.Y_BASE_IMPONIBLE, c.base.valor, o.ALINEACION_DERECHA_BASE_IMPONIBLE, o.FONT);
  valor(o.X_PORCENTAJE_IVA, o.Y_PORCENTAJE_IVA, c.p_iva + u" %"_s, false, o.FONT);
  valor(o.X_IVA, o.Y_IVA, c.iva.valor, o.ALINEACION_DERECHA_IVA, o.FONT);
  valor(o.X_IRPF, o.Y_IRPF, irpf, o.ALINEACION_DERECHA_IRPF, o.FONT);
  valor(o.X_TOTAL_NETO, o.Y_TOTAL_NETO, c.total.valor, o.ALINEACION_DERECHA_TOTAL_NETO, o.FONT.Negrita());
  lienzo.Texto({double(o.X_TOTAL_NETO_EN_LETRAS), double(o.Y_TOTAL_NETO_EN_LETRAS)}, c.en_letras, o.FONT,
               TAlineacion::CENTRO);
}

void pago(TLienzo& lienzo, const TContenidoDocumento& c, const topciones_factura_albaran& o)
{
  TFlujo metodo;
  metodo.interlineado = o.INTERLINEADO;
  if (!c.forma_pago.isEmpty()) metodo.Texto(c.forma_pago, o.FONT);
  QPointF lugar(o.X_FORMA_PAGO, o.Y_FORMA_PAGO);
  metodo.Pintar(lienzo, lugar, o.ANCHURA_FORMA_PAGO);
  lugar.ry() += metodo.Alto(o.ANCHURA_FORMA_PAGO);
  if (!c.cuenta.valor.isEmpty()) {
    lienzo.Texto(lugar, c.cuenta.Linea(), o.FONT);
    lugar.ry() += renglon(o);
  }
  if (c.anticipo.valor.isEmpty()) return;
  const QString anticipo =
      ConDosPuntos(c.anticipo.rotulo) + u' ' + c.anticipo.valor + u". "_s + ConDosPuntos(c.restante.rotulo) + u' ';
  lienzo.Texto(lugar, anticipo, o.FONT);
  lienzo.Texto(lugar + QPointF(AnchoTexto(anticipo, o.FONT), 0), c.restante.valor, o.FONT.Negrita());
}
}

void PintarEnPreimpreso(TLienzo& lienzo, const TContenidoDocumento& c, const topciones_factura_albaran& o,
                        const QSizeF& hoja)
{
  if (!c.valorado) return;
  totales(lienzo, c, o);
  if (!c.con_pago) return;
  pago(lienzo, c, o);
  if (!caben_plazos(c, o, hoja)) return;
  QPointF lugar(o.X_IMPORTE_VENCIMIENTO, o.Y_IMPORTE_VENCIMIENTO);
  for (const TDatoImpreso& plazo : c.vencimientos) {
    lienzo.Texto(lugar, plazo.rotulo + u" - "_s + plazo.valor, o.FONT, TAlineacion::DERECHA);
    lugar.ry() += renglon(o);
  }
}

TFlujo BajoLineasEnPreimpreso(const TContenidoDocumento& c, const topciones_factura_albaran& o, const QSizeF& hoja)
{
  TFlujo flujo;
  flujo.interlineado = o.INTERLINEADO;
  const auto linea = [&](const QString& texto, const QString& valor, const TLetra& letra) {
    flujo.Celdas({{texto, letra, double(o.X_DESCRIPCION), double(o.ANCHURA_DESCRIPCION)},
                  {valor, letra, 0, double(o.X_IMPORTE), TAlineacion::DERECHA}});
  };
  if (!c.ajuste.valor.isEmpty()) {
    flujo.Espacio(renglon(o));
    if (!c.suma.valor.isEmpty()) linea(ConDosPuntos(c.suma.rotulo), c.suma.valor, o.FONT.Negrita());
    linea(ConDosPuntos(c.ajuste.rotulo), c.ajuste.valor, o.FONT.Negrita());
  }
  if (c.con_pago && !caben_plazos(c, o, hoja)) {
    flujo.Espacio(renglon(o));
    linea(ConDosPuntos(c.rotulo_vencimientos), {}, o.FONT.Negrita());
    flujo.ConSiguiente();
    for (const TDatoImpreso& plazo : c.vencimientos) linea(plazo.rotulo, plazo.valor, o.FONT);
  }
  return flujo;
}
