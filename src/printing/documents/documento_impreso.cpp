#include "printing/documents/documento_impreso.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double margen = 10;    // left free at the foot of a sheet
constexpr double alto_pie = 57;  // for totals and payment, below the height from which they stand
constexpr double alto_titulos = 8, sobre_cuerpo = 3;

// ---- What stands on every page ----

class TMarco
{
public:
  TMarco(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones, const QSizeF& hoja)
      : c(contenido), o(opciones), m_hoja(hoja)
  {
    m_destinatario.interlineado = o.INTERLINEADO;
    for (const QString& linea : c.destinatario)
      m_destinatario.Texto(linea, o.FONT.Negrita(o.FONT.negrita || (o.IMPRIMIR_RECUADRO && m_destinatario.Vacio())));
  }

  void pintar(TLienzo& lienzo, int pagina, int paginas) const
  {
    if (!c.membrete.isNull() && o.ANCHO_MEMBRETE > 0) {
      const double alto = double(o.ANCHO_MEMBRETE) * c.membrete.height() / c.membrete.width();
      lienzo.Imagen({double(o.X_MEMBRETE), double(o.Y_MEMBRETE), double(o.ANCHO_MEMBRETE), alto}, c.membrete);
    }
    if (o.IMPRIMIR_RECUADRO_CLIENTE)
      recuadro(lienzo, o.X1_RECUADRO_CLIENTE, o.Y1_RECUADRO_CLIENTE, o.X2_RECUADRO_CLIENTE, o.Y2_RECUADRO_CLIENTE);
    if (o.IMPRIMIR_RECUADRO_NUMERO)
      recuadro(lienzo, o.X1_RECUADRO_NUMERO, o.Y1_RECUADRO_NUMERO, o.X2_RECUADRO_NUMERO, o.Y2_RECUADRO_NUMERO);
    m_destinatario.Pintar(lienzo, lugar(o.X_CLIENTE, o.Y_CLIENTE), o.ANCHURA_CLIENTE);
    datos_fiscales(lienzo);
    const QString numero = pagina == 1 ? c.titulo : c.titulo + St(10061) + QString::number(pagina) + u')';
    lienzo.Texto(lugar(o.X_NUMERO, o.Y_NUMERO), numero, o.FONT_TITULO);
    fecha_y_referencias(lienzo);
    if (o.IMPRIMIR_RECUADRO)
      titulos(lienzo);
    else if (pagina == paginas)
      PintarEnPreimpreso(lienzo, c, o, m_hoja);
  }

private:
  static QPointF lugar(double x, double y) { return {x, y}; }

  void recuadro(TLienzo& lienzo, double x1, double y1, double x2, double y2) const
  {
    const QRectF caja = QRectF(lugar(x1, y1), lugar(x2, y2)).normalized();
    lienzo.Caja(caja, o.GROSOR_RECUADRO, ColorRecuadro(o), Qt::NoBrush, o.RADIO_RECUADRO);
  }

  // Where there are boxes, one under the other and never over a long address.
  void datos_fiscales(TLienzo& lienzo) const
  {
    if (!o.IMPRIMIR_RECUADRO) {
      lienzo.Texto(lugar(o.X_CIF, o.Y_CIF), c.cif.Linea(), o.FONT);
      lienzo.Texto(lugar(o.X_CLIENTE, o.Y2_RECUADRO_CLIENTE + 15), c.id, o.FONT);
      lienzo.Texto(lugar(o.X_CLIENTE, o.Y2_RECUADRO_CLIENTE + 20), c.fax, o.FONT);
      return;
    }
    QPointF donde = lugar(o.X_CIF, o.Y_CIF);
    const double bajo_direccion = o.Y_CLIENTE + m_destinatario.Alto(o.ANCHURA_CLIENTE) + 1;
    if (o.Y_CIF > o.Y_CLIENTE && o.X_CIF < o.X_CLIENTE + o.ANCHURA_CLIENTE && o.X_CIF >= o.X_CLIENTE)
      donde.setY(qMax(donde.y(), bajo_direccion));
    for (const QString& linea : {c.cif.Linea(), c.id, c.fax}) {
      if (linea.isEmpty()) continue;
      lienzo.Texto(donde, linea, o.FONT);
      donde.ry() += AltoLetra(o.FONT) * o.INTERLINEADO;
    }
  }

  void fecha_y_referencias(TLienzo& lienzo) const
  {
    QPointF donde = lugar(o.X_FECHA, o.Y_FECHA);
    lienzo.Texto(donde, c.fecha.Linea(), o.FONT);
    if (!o.IMPRIMIR_RECUADRO) return;
    for (const TDatoImpreso& dato : c.referencias) {
      donde.ry() += AltoLetra(o.FONT) * o.INTERLINEADO;
      lienzo.Texto(donde, dato.Linea(), o.FONT);
    }
  }

  // Above the lines, on every page.
  void titulos(TLienzo& lienzo) const
  {
    const double abajo = o.Y_INICIO_CUERPO - sobre_cuerpo, arriba = abajo - alto_titulos;
    const QRectF banda(QPointF(IzquierdaCuerpo(o) - saliente_recuadro, arriba),
                       QPointF(DerechaCuerpo(c, o) + saliente_recuadro, abajo));
    lienzo.Caja(banda, o.GROSOR_RECUADRO, ColorRecuadro(o), FondoRecuadro(o),
                qMin(double(o.RADIO_RECUADRO), alto_titulos / 2));
    const TLetra letra = o.FONT.Negrita();
    const double y = arriba + (alto_titulos - AltoLetra(letra)) / 2;
    const auto titulo = [&](double x, const QString& texto, TAlineacion lado) {
      lienzo.Texto({x, y}, texto, letra, lado);
    };
    if (o.INCLUIR_CONCEPTO) titulo(o.X_CONCEPTO, o.NOMBRE_REFERENCIA, TAlineacion::IZQUIERDA);
    titulo(o.X_DESCRIPCION, o.NOMBRE_DESCRIPCION, TAlineacion::IZQUIERDA);
    titulo(o.X_CANTIDAD, o.NOMBRE_CANTIDAD, TAlineacion::DERECHA);
    if (!c.valorado) return;
    if (o.INCLUIR_PRECIO_UNITARIO) titulo(o.X_PRECIO_UNITARIO, o.NOMBRE_PRECIO_UNITARIO, TAlineacion::DERECHA);
    titulo(o.X_IMPORTE, o.NOMBRE_IMPORTE, TAlineacion::DERECHA);
  }

  const TContenidoDocumento c;
  const topciones_factura_albaran o;
  const QSizeF m_hoja;
  TFlujo m_destinatario;
};
}

namespace
{
// ---- Lines ----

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
    flujo.ConSiguiente();  // totals never stand alone on a page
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
  // Ends there, in one line.
  static TCeldaTexto cifra(const QString& texto, double x, const TLetra& letra)
  {
    const double ancho = AnchoTexto(texto, letra) + 0.1;
    return {texto, letra, x - ancho, ancho, TAlineacion::DERECHA};
  }

  TFlujo linea(const TLineaImpresa& l) const
  {
    const TLetra cantidades = o.FONT.Negrita(o.FONT.negrita || c.pedido);  // what the supplier's store looks for
    QList<TCeldaTexto> celdas{cifra(l.cantidad, o.X_CANTIDAD, cantidades)};
    if (o.INCLUIR_CONCEPTO) {
      const double ancho = o.X_DESCRIPCION > o.X_CONCEPTO ? o.X_DESCRIPCION - o.X_CONCEPTO - 1 : o.ANCHURA_DESCRIPCION;
      celdas << TCeldaTexto{l.codigo, o.FONT, double(o.X_CONCEPTO), ancho};
    }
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

TDocumento DocumentoFacturaAlbaran(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                                   const QSizeF& hoja)
{
  const auto marco = std::make_shared<const TMarco>(contenido, opciones, hoja);
  TDocumento documento;
  documento.titulo = contenido.titulo;
  documento.hoja = hoja;
  documento.cuerpo = cuerpo_de(contenido, opciones, hoja);
  documento.marco = [marco](TLienzo& lienzo, int pagina, int paginas) { marco->pintar(lienzo, pagina, paginas); };
  documento.flujo = TLineas(contenido, opciones).componer(documento.cuerpo, hoja);
  return documento;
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
