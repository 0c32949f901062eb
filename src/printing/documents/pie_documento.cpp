#include "printing/documents/documento_impreso.h"

namespace
{
constexpr double ancho_totales = 72, ancho_importes = 32, hueco = 10, sobre_pie = 4;

class TPie
{
public:
  TPie(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones, const QRectF& cuerpo)
      : c(contenido),
        o(opciones),
        m_cuerpo(cuerpo),
        m_izquierda(IzquierdaCuerpo(o)),
        m_ancho(DerechaCuerpo(c, o) - m_izquierda),
        m_rotulos(o.FONT.Color(QColor(0x60, 0x60, 0x60)))
  {
  }

  TFlujo componer() const
  {
    const double ancho_pago = m_ancho - ancho_totales - hueco;
    const TFlujo importes = totales();
    TFlujo pago = forma_pago(), vencimientos = plazos(ancho_pago, importes.Alto(ancho_totales) - pago.Alto(ancho_pago));
    const double alto_pago = pago.Alto(ancho_pago) + vencimientos.Alto(ancho_pago);
    const bool caben = alto_pago <= m_cuerpo.height();
    if (caben) pago.Flujo(vencimientos);
    const double alto = sobre_pie + qMax(importes.Alto(ancho_totales), pago.Alto(ancho_pago));
    TFlujo pie = nuevo();
    pie.BajarHasta(qMin(double(o.Y_FINAL_CUERPO), m_cuerpo.bottom() - alto));
    pie.Dibujo(alto, [=, x = m_izquierda, ancho = m_ancho, grosor = o.GROSOR_RECUADRO, color = ColorRecuadro(o)](
                         TLienzo& lienzo, const QRectF& lugar) {
      lienzo.Raya({x - saliente_recuadro, lugar.top()}, {x + ancho + saliente_recuadro, lugar.top()}, grosor, color);
      const double y = lugar.top() + sobre_pie;
      pago.Pintar(lienzo, {x, y}, ancho_pago);
      importes.Pintar(lienzo, {x + ancho - ancho_totales, y}, ancho_totales);
    });
    if (!caben) {
      pie.sangria = m_izquierda;
      pie.Flujo(plazos(m_ancho, 0));
    }
    return pie;
  }

private:
  TFlujo nuevo() const
  {
    TFlujo flujo;
    flujo.interlineado = o.INTERLINEADO;
    return flujo;
  }

  // ---- Totals: one under the other, all ending where the amounts of the lines end ----

  void importe(TFlujo& flujo, const TDatoImpreso& dato, bool negrita = false) const
  {
    if (dato.valor.isEmpty()) return;
    flujo.Dato(dato.rotulo, negrita ? o.FONT.Negrita() : m_rotulos, ancho_totales - ancho_importes, dato.valor,
               o.FONT.Negrita(negrita), TAlineacion::DERECHA);
    flujo.Espacio(0.8);
  }

  TFlujo totales() const
  {
    TFlujo flujo = nuevo();
    for (const TDatoImpreso* dato : {&c.suma, &c.descuento, &c.base, &c.iva, &c.irpf}) importe(flujo, *dato);
    flujo.Espacio(1);
    const TLetra letra = o.FONT.Negrita().De(o.FONT.puntos + 3);
    const double alto = AltoLetra(letra) + 3.6;
    flujo.Dibujo(alto, [letra, total = c.total, fondo = FondoRecuadro(o), color = ColorRecuadro(o),
                        grosor = o.GROSOR_RECUADRO, radio = double(o.RADIO_RECUADRO)](TLienzo& l, const QRectF& lugar) {
      const QRectF caja = lugar.adjusted(-saliente_recuadro, 0, saliente_recuadro, 0);
      l.Caja(caja, grosor, color, fondo, qMin(radio, caja.height() / 2));
      const double y = lugar.top() + 1.8;
      l.Texto({lugar.left(), y}, total.rotulo, letra);
      l.Texto({lugar.right(), y}, total.valor, letra, TAlineacion::DERECHA);
    });
    if (!c.anticipo.valor.isEmpty()) {
      flujo.Espacio(2);
      importe(flujo, c.anticipo);
      importe(flujo, c.restante, true);
    }
    return flujo;
  }

  // ---- Payment ----

  TFlujo forma_pago() const
  {
    TFlujo flujo = nuevo();
    if (!c.con_pago || (c.forma_pago.isEmpty() && c.cuenta.valor.isEmpty())) return flujo;
    flujo.Texto(o.NOMBRE_FORMA_PAGO, o.FONT.Negrita());
    flujo.Espacio(0.8);
    if (!c.forma_pago.isEmpty()) flujo.Texto(c.forma_pago, o.FONT);
    if (!c.cuenta.valor.isEmpty()) flujo.Texto(c.cuenta.Linea(), o.FONT);
    flujo.Espacio(2.5);
    return flujo;
  }

  // Date and amount, one under the other; in columns when they would grow higher than that and there is room.
  TFlujo plazos(double ancho, double alto_bastante) const
  {
    TFlujo flujo = nuevo();
    if (c.vencimientos.isEmpty()) return flujo;
    double ancho_fecha = 0, ancho_importe = 0;
    for (const TDatoImpreso& plazo : c.vencimientos) {
      ancho_fecha = qMax(ancho_fecha, AnchoTexto(plazo.rotulo, o.FONT));
      ancho_importe = qMax(ancho_importe, AnchoTexto(plazo.valor, o.FONT));
    }
    constexpr double entre = 3, entre_columnas = 7;
    const double columna = ancho_fecha + entre + ancho_importe + 0.2;
    const int cuantos = int(c.vencimientos.size()),
              caben = qMax(1, int((ancho + entre_columnas) / (columna + entre_columnas)));
    const double renglon = AltoLetra(o.FONT) * o.INTERLINEADO;
    const int columnas = (cuantos + 1) * renglon <= qMax(alto_bastante, 5 * renglon) ? 1 : caben;
    const int filas = (cuantos + columnas - 1) / columnas;
    flujo.Texto(c.rotulo_vencimientos, o.FONT.Negrita());
    flujo.ConSiguiente();
    for (int fila = 0; fila < filas; ++fila) {
      QList<TCeldaTexto> celdas;
      for (int n = fila, i = 0; n < cuantos; n += filas, ++i) {
        const double x = i * (columna + entre_columnas);
        celdas << TCeldaTexto{c.vencimientos[n].rotulo, o.FONT, x, ancho_fecha + 0.1}
               << TCeldaTexto{c.vencimientos[n].valor, o.FONT, x + ancho_fecha + entre, ancho_importe + 0.1,
                              TAlineacion::DERECHA};
      }
      flujo.Celdas(celdas);
    }
    return flujo;
  }

  const TContenidoDocumento& c;
  const topciones_factura_albaran& o;
  const QRectF m_cuerpo;
  const double m_izquierda, m_ancho;
  const TLetra m_rotulos;
};
}

TFlujo PieDocumento(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                    const QRectF& cuerpo)
{
  return TPie(contenido, opciones, cuerpo).componer();
}
