#include "common/Txt.h"
#include "printing/documents/documento_impreso.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double alto_titulos = 8, sobre_cuerpo = 3;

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

TMarcoDocumento MarcoDocumento(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                               const QSizeF& hoja)
{
  return [marco = std::make_shared<const TMarco>(contenido, opciones, hoja)](TLienzo& lienzo, int pagina, int paginas) {
    marco->pintar(lienzo, pagina, paginas);
  };
}
