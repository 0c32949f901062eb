#include "printing/documents/documento_impreso.h"

namespace
{
constexpr double margen = 10;    // left free at the foot of a sheet
constexpr double alto_pie = 57;  // for totals and payment, below the height from which they stand

class TLineas
{
public:
  TLineas(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones)
      : c(contenido), o(opciones), m_renglon(AltoLetra(o.FONT) * o.INTERLINEADO)
  {
  }

  TFlujo componer(const QRectF& cuerpo, const QSizeF& hoja) const
  {
    TFlujo flujo = nuevo();
    for (qsizetype i = 0; i < c.lineas.size(); ++i) {
      TFlujo con_raya = linea(c.lineas[i]);
      const bool ultima = i + 1 == c.lineas.size();
      if (o.IMPRIMIR_RECUADRO && !ultima) subrayar(con_raya);
      flujo.Entero(con_raya);
      if (!ultima) flujo.Espacio(m_renglon / 4);
    }
    if (!c.observaciones.isEmpty()) {
      flujo.Espacio(2 * m_renglon);
      flujo.Celdas({descripcion(c.observaciones, o.FONT)});
    }
    if (!c.valorado) return flujo;
    if (!o.IMPRIMIR_RECUADRO) {
      flujo.Entero(BajoLineasEnPreimpreso(c, o, hoja));
      return flujo;
    }
    flujo.SeguidoDe();  // totals never stand alone on a page
    flujo.Espacio(2 * m_renglon);
    flujo.Flujo(PieDocumento(c, o, cuerpo));
    return flujo;
  }

private:
  TFlujo nuevo() const
  {
    TFlujo flujo;
    flujo.interlineado = o.INTERLINEADO;
    return flujo;
  }

  void subrayar(TFlujo& flujo) const
  {
    flujo.Espacio(m_renglon / 5);
    flujo.Dibujo(0, [x1 = IzquierdaCuerpo(o), x2 = DerechaCuerpo(c, o)](TLienzo& lienzo, const QRectF& lugar) {
      lienzo.Raya({x1, lugar.top()}, {x2, lugar.top()}, 0.1, QColor(0xD8, 0xD8, 0xD8));
    });
  }

  TCeldaTexto descripcion(const QString& texto, const TLetra& letra) const
  {
    return {texto, letra, double(o.X_DESCRIPCION), double(o.ANCHURA_DESCRIPCION)};
  }
  // Ends there, in one line, and leaves the figure that ends before it alone.
  TCeldaTexto cifra(const QString& texto, double x, const TLetra& letra) const
  {
    double desde = 0;
    for (const int final : {o.X_CANTIDAD, o.INCLUIR_PRECIO_UNITARIO ? o.X_PRECIO_UNITARIO : 0})
      if (c.valorado && final < x) desde = qMax(desde, final + 1.0);
    const TLetra suya = LetraQueCabe(texto, letra, x - desde);
    const double ancho = AnchoTexto(texto, suya) + 0.1;
    return {texto, suya, x - ancho, ancho, TAlineacion::DERECHA};
  }

  TFlujo linea(const TLineaImpresa& l) const
  {
    const TLetra cantidades = o.FONT.Negrita(o.FONT.negrita || c.pedido);  // what the supplier's store looks for
    QList<TCeldaTexto> celdas{cifra(l.cantidad, o.X_CANTIDAD, cantidades)};
    if (o.INCLUIR_CONCEPTO) celdas << TCeldaTexto{l.codigo, o.FONT, double(o.X_CONCEPTO), AnchoReferencias(o)};
    if (!l.precio.isEmpty()) celdas << cifra(l.precio, o.X_PRECIO_UNITARIO, o.FONT);
    if (!l.importe.isEmpty()) celdas << cifra(l.importe, o.X_IMPORTE, o.FONT);
    TFlujo flujo = nuevo();
    if (l.su_referencia.isEmpty()) {
      flujo.Celdas(celdas << descripcion(l.descripcion, o.FONT));
      return flujo;
    }
    flujo.Celdas(celdas << descripcion(l.su_referencia, o.FONT.Negrita()));
    flujo.Celdas({descripcion(l.descripcion, o.FONT)});
    return flujo;
  }

  const TContenidoDocumento& c;
  const topciones_factura_albaran& o;
  const double m_renglon;
};

QRectF cuerpo_de(const TContenidoDocumento& c, const topciones_factura_albaran& o, const QSizeF& hoja)
{
  const double arriba = o.Y_INICIO_CUERPO, ultimo = hoja.height() - margen;
  double abajo = o.Y_FINAL_CUERPO + (o.IMPRIMIR_RECUADRO && c.valorado ? alto_pie : 0);
  constexpr double minimo = 20;  // a layout that leaves less has not been finished
  if (abajo > ultimo || abajo < arriba + minimo) abajo = ultimo;
  return {QPointF(0, arriba), QPointF(hoja.width(), qMax(abajo, arriba + minimo))};
}
}

TDocumento DocumentoFacturaAlbaran(const TContenidoDocumento& contenido, const topciones_factura_albaran& pedidas,
                                   const QSizeF& hoja)
{
  topciones_factura_albaran opciones = pedidas;
  opciones.Y_INICIO_CUERPO = int(std::ceil(InicioCuerpo(contenido, pedidas, hoja)));
  TDocumento documento;
  documento.titulo = contenido.titulo;
  documento.hoja = hoja;
  documento.cuerpo = cuerpo_de(contenido, opciones, hoja);
  documento.marco = MarcoDocumento(contenido, opciones, hoja);
  documento.flujo = TLineas(contenido, opciones).componer(documento.cuerpo, hoja);
  return documento;
}

double AnchoReferencias(const topciones_factura_albaran& o)
{
  return o.X_DESCRIPCION > o.X_CONCEPTO ? o.X_DESCRIPCION - o.X_CONCEPTO - 1 : o.ANCHURA_DESCRIPCION;
}

double IzquierdaCuerpo(const topciones_factura_albaran& o)
{
  return qMin(o.INCLUIR_CONCEPTO ? o.X_CONCEPTO : o.X_DESCRIPCION, o.X_CANTIDAD);
}

double DerechaCuerpo(const TContenidoDocumento& c, const topciones_factura_albaran& o)
{
  return c.valorado ? o.X_IMPORTE : o.X_CANTIDAD;
}

QColor ColorRecuadro(const topciones_factura_albaran& o)
{
  return ColorGuardado(o.COLOR_RECUADRO);
}

QColor FondoRecuadro(const topciones_factura_albaran& o)
{
  const QColor color = ColorRecuadro(o);
  const auto claro = [](int tono) { return 255 - (255 - tono) / 8; };
  return {claro(color.red()), claro(color.green()), claro(color.blue())};
}
