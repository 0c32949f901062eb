#include "printing/documents/documento_impreso.h"

namespace
{
constexpr double ancho_totales = 72, hueco = 10, sobre_pie = 4, minimo_pago = 40;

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
    if (ancho_pago < minimo_pago) return apilado(importes);
    TFlujo pago = forma_pago(), letras = nuevo();
    pago.Flujo(plazos(ancho_pago, importes.Alto(ancho_totales) - pago.Alto(ancho_pago)));
    if (!c.en_letras.isEmpty()) {
      letras.Espacio(3);
      letras.Texto(c.en_letras, o.FONT, TAlineacion::CENTRO);
    }
    const double alto_partes = qMax(importes.Alto(ancho_totales), pago.Alto(ancho_pago));
    const double alto = sobre_pie + alto_partes + letras.Alto(m_ancho);
    if (alto > m_cuerpo.height()) return apilado(importes);
    TFlujo pie = nuevo();
    pie.BajarHasta(qMin(double(o.Y_FINAL_CUERPO), m_cuerpo.bottom() - alto));
    pie.Dibujo(alto, [=, x = m_izquierda, ancho = m_ancho, grosor = o.GROSOR_RECUADRO, color = ColorRecuadro(o)](
                         TLienzo& lienzo, const QRectF& lugar) {
      lienzo.Raya({x - saliente_recuadro, lugar.top()}, {x + ancho + saliente_recuadro, lugar.top()}, grosor, color);
      const double y = lugar.top() + sobre_pie;
      pago.Pintar(lienzo, {x, y}, ancho_pago);
      importes.Pintar(lienzo, {x + ancho - ancho_totales, y}, ancho_totales);
      letras.Pintar(lienzo, {x, y + alto_partes}, ancho);
    });
    return pie;
  }

private:
  TFlujo nuevo() const
  {
    TFlujo flujo;
    flujo.interlineado = o.INTERLINEADO;
    return flujo;
  }

  // On a small sheet: one below the other, and the payment on as many pages as it takes.
  TFlujo apilado(const TFlujo& importes) const
  {
    TFlujo pie = nuevo();
    const double derecha = m_izquierda + m_ancho;
    pie.sangria_derecha = m_cuerpo.width() - derecha;
    pie.sangria = qMax(0.0, derecha - ancho_totales);
    pie.Entero(importes);
    pie.sangria = m_izquierda;
    pie.Espacio(3);
    if (!c.en_letras.isEmpty()) pie.Texto(c.en_letras, o.FONT);
    pie.Flujo(forma_pago());
    pie.Flujo(plazos(m_ancho, 0));
    return pie;
  }

  // ---- Totals: one under the other, all ending where the amounts of the lines end ----

  void importe(TFlujo& flujo, const TDatoImpreso& dato, bool negrita = false) const
  {
    if (dato.valor.isEmpty()) return;
    const TLetra letra = o.FONT.Negrita(negrita || o.FONT.negrita);
    const double ancho = AnchoTexto(dato.valor, letra) + 0.1;
    flujo.Celdas({{dato.rotulo, negrita ? letra : m_rotulos, 0, ancho_totales - ancho - 2},
                  {dato.valor, letra, ancho_totales - ancho, ancho, TAlineacion::DERECHA}});
    flujo.Espacio(0.8);
  }

  TFlujo totales() const
  {
    TFlujo flujo = nuevo();
    for (const TDatoImpreso* dato : {&c.suma, &c.ajuste, &c.base, &c.iva, &c.irpf}) importe(flujo, *dato);
    flujo.Espacio(1);
    const TLetra letra = o.FONT.Negrita().De(o.FONT.puntos + 3);
    const double alto = AltoLetra(letra) + 3.6;
    flujo.Dibujo(alto, [letra, total = c.total, fondo = FondoRecuadro(o), color = ColorRecuadro(o),
                        grosor = o.GROSOR_RECUADRO, radio = double(o.RADIO_RECUADRO)](TLienzo& l, const QRectF& lugar) {
      const QRectF caja = lugar.adjusted(-saliente_recuadro, 0, saliente_recuadro, 0);
      l.Caja(caja, grosor, color, fondo, qMin(radio, caja.height() / 2));
      const double y = lugar.top() + 1.8;
      const TLetra rotulo = LetraQueCabe(total.rotulo, letra, lugar.width() - AnchoTexto(total.valor, letra) - 2);
      l.Texto({lugar.left(), y + SubidaLetra(letra) - SubidaLetra(rotulo)}, total.rotulo, rotulo);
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
