#include "common/Txt.h"
#include "printing/bloque_marco.h"
#include "printing/documents/documento_impreso.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double alto_titulos = 8, sobre_cuerpo = 3;
constexpr double bajo_recuadro = 2;  // free between a box and what it holds

class TMarco
{
public:
  TMarco(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones, const QSizeF& hoja)
      : c(contenido), o(opciones), m_hoja(hoja)
  {
    m_destinatario = {lugar(o.X_CLIENTE, o.Y_CLIENTE), double(o.ANCHURA_CLIENTE), o.INTERLINEADO};
    for (const QString& linea : c.destinatario)
      m_destinatario.Poner(linea, o.FONT.Negrita(o.FONT.negrita || (o.IMPRIMIR_RECUADRO && m_destinatario.Vacio())));
    m_recuadro_cliente =
        alrededor(caja(o.X1_RECUADRO_CLIENTE, o.Y1_RECUADRO_CLIENTE, o.X2_RECUADRO_CLIENTE, o.Y2_RECUADRO_CLIENTE),
                  m_destinatario);
    if (!o.IMPRIMIR_RECUADRO) return;
    poner_datos_fiscales();
    m_fecha = {lugar(o.X_FECHA, o.Y_FECHA), ancho_fecha(), o.INTERLINEADO};
    m_fecha.Poner(c.fecha.Linea(), o.FONT);
    for (const TDatoImpreso& dato : c.referencias) m_fecha.Poner(dato.Linea(), o.FONT);
  }

  void pintar(TLienzo& lienzo, int pagina, int paginas) const
  {
    if (!c.membrete.isNull() && o.ANCHO_MEMBRETE > 0) {
      const double alto = double(o.ANCHO_MEMBRETE) * c.membrete.height() / c.membrete.width();
      lienzo.Imagen({double(o.X_MEMBRETE), double(o.Y_MEMBRETE), double(o.ANCHO_MEMBRETE), alto}, c.membrete);
    }
    if (o.IMPRIMIR_RECUADRO_CLIENTE) recuadro(lienzo, m_recuadro_cliente);
    if (o.IMPRIMIR_RECUADRO_NUMERO)
      recuadro(lienzo,
               alrededor(caja(o.X1_RECUADRO_NUMERO, o.Y1_RECUADRO_NUMERO, o.X2_RECUADRO_NUMERO, o.Y2_RECUADRO_NUMERO),
                         m_fecha));
    m_destinatario.Pintar(lienzo);
    const QString numero = pagina == 1 ? c.titulo : c.titulo + St(10061) + QString::number(pagina) + u')';
    lienzo.Texto(lugar(o.X_NUMERO, o.Y_NUMERO), numero, o.FONT_TITULO);
    if (o.IMPRIMIR_RECUADRO) {
      m_datos_fiscales.Pintar(lienzo);
      m_fecha.Pintar(lienzo);
      return titulos(lienzo);
    }
    lienzo.Texto(lugar(o.X_CIF, o.Y_CIF), c.cif.Linea(), o.FONT);
    lienzo.Texto(lugar(o.X_CLIENTE, o.Y2_RECUADRO_CLIENTE + 15), c.id, o.FONT);
    lienzo.Texto(lugar(o.X_CLIENTE, o.Y2_RECUADRO_CLIENTE + 20), c.fax, o.FONT);
    lienzo.Texto(lugar(o.X_FECHA, o.Y_FECHA), c.fecha.Linea(), o.FONT);
    if (pagina == paginas) PintarEnPreimpreso(lienzo, c, o, m_hoja);
  }

  // The height at which the lines may begin: below whatever stands above them, however long it is.
  double inicio_cuerpo() const
  {
    double y = o.Y_INICIO_CUERPO;
    if (!o.IMPRIMIR_RECUADRO) return y;
    for (const QRectF& arriba : {m_destinatario.Lugar(), m_datos_fiscales.Lugar(), m_fecha.Lugar()})
      if (!arriba.isEmpty() && arriba.top() < o.Y_INICIO_CUERPO)
        y = qMax(y, arriba.bottom() + bajo_recuadro + 1 + alto_titulos + sobre_cuerpo);
    return y;
  }

private:
  static QPointF lugar(double x, double y) { return {x, y}; }
  static QRectF caja(double x1, double y1, double x2, double y2)
  {
    return QRectF(lugar(x1, y1), lugar(x2, y2)).normalized();
  }
  // A box reaches down to the end of what begins in it.
  static QRectF alrededor(QRectF recuadro, const TBloqueMarco& bloque)
  {
    const QRectF dentro = bloque.Lugar();
    if (recuadro.contains(dentro.topLeft()))
      recuadro.setBottom(qMax(recuadro.bottom(), dentro.bottom() + bajo_recuadro));
    return recuadro;
  }
  void recuadro(TLienzo& lienzo, const QRectF& donde) const
  {
    lienzo.Caja(donde, o.GROSOR_RECUADRO, ColorRecuadro(o), Qt::NoBrush, o.RADIO_RECUADRO);
  }

  // One under the other and never over a long address.
  void poner_datos_fiscales()
  {
    m_datos_fiscales = {lugar(o.X_CIF, o.Y_CIF), double(o.ANCHURA_CLIENTE), o.INTERLINEADO};
    for (const QString& linea : {c.cif.Linea(), c.id, c.fax}) m_datos_fiscales.Poner(linea, o.FONT);
    const bool debajo = o.Y_CIF > o.Y_CLIENTE && o.X_CIF >= o.X_CLIENTE && o.X_CIF < o.X_CLIENTE + o.ANCHURA_CLIENTE;
    if (m_datos_fiscales.Vacio() || !debajo) return;
    const bool en_recuadro = m_recuadro_cliente.contains(lugar(o.X_CIF, o.Y_CIF)),
               bajo_recuadro_cliente = o.IMPRIMIR_RECUADRO_CLIENTE && !en_recuadro;
    const double direccion = bajo_recuadro_cliente ? m_recuadro_cliente.bottom() : m_destinatario.Lugar().bottom();
    m_datos_fiscales.Bajar(qMax(double(o.Y_CIF), direccion + 1));
    if (en_recuadro) m_recuadro_cliente = alrededor(m_recuadro_cliente, m_datos_fiscales);
  }

  // Up to the edge of the lines, or to the addressee at the right.
  double ancho_fecha() const
  {
    double derecha = DerechaCuerpo(c, o);
    if (o.X_CLIENTE > o.X_FECHA) derecha = qMin(derecha, o.X_CLIENTE - 3.0);
    if (o.IMPRIMIR_RECUADRO_CLIENTE && o.X1_RECUADRO_CLIENTE > o.X_FECHA)
      derecha = qMin(derecha, o.X1_RECUADRO_CLIENTE - 3.0);
    constexpr double bastante = 35, margen = 6;
    return derecha - o.X_FECHA >= bastante ? derecha - o.X_FECHA : qMax(bastante, m_hoja.width() - margen - o.X_FECHA);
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
    const double base = arriba + (alto_titulos - AltoLetra(letra)) / 2 + SubidaLetra(letra);
    const auto titulo = [&](double x, const QString& texto, double ancho, TAlineacion lado) {
      const TLetra suya = LetraQueCabe(texto, letra, ancho);
      lienzo.Texto({x, base - SubidaLetra(suya)}, texto, suya, lado);
    };
    QList<double> finales{double(o.X_DESCRIPCION + o.ANCHURA_DESCRIPCION), double(o.X_CANTIDAD)};
    if (o.INCLUIR_CONCEPTO) finales << o.X_CONCEPTO + AnchoReferencias(o);
    if (c.valorado && o.INCLUIR_PRECIO_UNITARIO) finales << o.X_PRECIO_UNITARIO;
    // Figures end at their place and have the room from the column before.
    const auto cifras = [&](double x, const QString& texto) {
      double desde = 0;
      for (const double final : finales)
        if (final < x) desde = qMax(desde, final + 2);
      titulo(x, texto, x - desde, TAlineacion::DERECHA);
    };
    if (o.INCLUIR_CONCEPTO) titulo(o.X_CONCEPTO, o.NOMBRE_REFERENCIA, AnchoReferencias(o) - 1, TAlineacion::IZQUIERDA);
    titulo(o.X_DESCRIPCION, o.NOMBRE_DESCRIPCION, o.ANCHURA_DESCRIPCION, TAlineacion::IZQUIERDA);
    cifras(o.X_CANTIDAD, o.NOMBRE_CANTIDAD);
    if (!c.valorado) return;
    if (o.INCLUIR_PRECIO_UNITARIO) cifras(o.X_PRECIO_UNITARIO, o.NOMBRE_PRECIO_UNITARIO);
    cifras(o.X_IMPORTE, o.NOMBRE_IMPORTE);
  }

  const TContenidoDocumento c;
  const topciones_factura_albaran o;
  const QSizeF m_hoja;
  TBloqueMarco m_destinatario, m_datos_fiscales, m_fecha;  // the latter two where there are boxes
  QRectF m_recuadro_cliente;
};
}

TMarcoDocumento MarcoDocumento(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones,
                               const QSizeF& hoja)
{
  return [marco = std::make_shared<const TMarco>(contenido, opciones, hoja)](TLienzo& lienzo, int pagina, int paginas) {
    marco->pintar(lienzo, pagina, paginas);
  };
}

double InicioCuerpo(const TContenidoDocumento& contenido, const topciones_factura_albaran& opciones, const QSizeF& hoja)
{
  return TMarco(contenido, opciones, hoja).inicio_cuerpo();
}
