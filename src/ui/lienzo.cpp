/*
 * Draws texts, lines, boxes, paths and pictures placed in millimetres on a painter borrowed from
 * the caller. The constructor scales the painter to twentieths of a point, the unit that the fonts
 * are sized in, and the drawing methods multiply their millimetres by u to match. Pictures are
 * first reduced to the dots that the output needs, and the reduced ones are kept for the next use.
 * The destructor gives the painter back its former state.
 */
#include "ui/lienzo.h"

namespace
{
constexpr double u = unidades_por_mm;

double por_pulgada(TCalidadImagen calidad)
{
  switch (calidad) {
    case TCalidadImagen::ALTA:
      return 300;
    case TCalidadImagen::MEDIA:
      return 200;
    case TCalidadImagen::BAJA:
      return 150;
    // Without loss: 0 dots make the wanted size empty, and Reducida then returns the picture
    // itself.
    default:
      return 0;
  }
}

QPointF en_unidades(const QPointF& p)
{
  return p * u;
}
QRectF en_unidades(const QRectF& r)
{
  return {r.topLeft() * u, r.size() * u};
}
}

TLienzo::TLienzo(QPainter& pintor, double puntos_por_mm, TCalidadImagen calidad)
    : m_pintor(pintor), m_por_pulgada(por_pulgada(calidad))
{
  // A window shows no more than its own dots, and shows them better so.
  const int salida = pintor.device()->devType();
  // Here the quality asked for gives way to the screen: 4 dots per millimetre at a pixel ratio of
  // 2 give 4 * 25.4 * 2 = 203.2 dots an inch.
  if (salida == QInternal::Widget || salida == QInternal::Pixmap || salida == QInternal::Image)
    m_por_pulgada = puntos_por_mm * 25.4 * pintor.device()->devicePixelRatioF();
  m_pintor.save();
  // From here on u units are one millimetre, which covers puntos_por_mm dots of the device.
  m_pintor.scale(puntos_por_mm / u, puntos_por_mm / u);
  m_pintor.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing | QPainter::SmoothPixmapTransform);
  m_pintor.setRenderHint(QPainter::LosslessImageRendering, calidad == TCalidadImagen::MUY_ALTA);
}

TLienzo::~TLienzo()
{
  // The caller may have ended the painter already; then there is no state to restore.
  if (m_pintor.isActive()) m_pintor.restore();
}

void TLienzo::Texto(const QPointF& lugar, const QString& texto, const TLetra& letra, TAlineacion alineacion)
{
  if (texto.isEmpty()) return;
  const double ancho = alineacion == TAlineacion::IZQUIERDA ? 0 : AnchoTexto(texto, letra);
  const double x = lugar.x() - (alineacion == TAlineacion::CENTRO ? ancho / 2 : ancho);
  m_pintor.setFont(FuenteImpresa(letra));
  m_pintor.setPen(letra.color);
  // Qt places text by its baseline, while lugar is the top, so the ascent is added.
  m_pintor.drawText(en_unidades(QPointF(x, lugar.y() + SubidaLetra(letra))), texto);
}

void TLienzo::Raya(const QPointF& desde, const QPointF& hasta, double grosor, const QColor& color)
{
  m_pintor.setPen(QPen(color, grosor * u, Qt::SolidLine, Qt::FlatCap));
  m_pintor.drawLine(en_unidades(desde), en_unidades(hasta));
}

void TLienzo::Caja(const QRectF& lugar, double grosor, const QColor& color, const QBrush& relleno, double radio)
{
  QPainterPath caja;
  caja.addRoundedRect(lugar, radio, radio);
  // Qt draws a pen of width 0 as a line one dot wide, so no border needs NoPen.
  Trazado(caja, grosor > 0 ? QPen(color, grosor) : QPen(Qt::NoPen), relleno);
}

void TLienzo::Trazado(const QPainterPath& trazado, const QPen& pluma, const QBrush& relleno)
{
  QPen en_papel = pluma;
  en_papel.setWidthF(pluma.widthF() * u);
  m_pintor.setPen(en_papel);
  m_pintor.setBrush(relleno);
  m_pintor.drawPath(QTransform::fromScale(u, u).map(trazado));
}

void TLienzo::Imagen(const QRectF& lugar, const QImage& imagen)
{
  if (!imagen.isNull()) m_pintor.drawImage(en_unidades(lugar), Reducida(imagen, lugar.size()));
}

const QImage& TLienzo::Reducida(const QImage& imagen, const QSizeF& tamano)
{
  const QSize bastante = (tamano * m_por_pulgada / 25.4).toSize();
  // Pictures are never enlarged. One 1000 dots wide, shown 50 mm wide at 200 dots an inch, needs
  // only 394.
  if (bastante.width() >= imagen.width() || bastante.isEmpty()) return imagen;
  // The reference points into the hash and may not outlive the next insertion; Imagen draws from
  // it at once.
  QImage& reducida = m_reducidas[QStringLiteral("%1/%2").arg(imagen.cacheKey()).arg(bastante.width())];
  if (!reducida.isNull()) return reducida;
  // With a palette, its in-between colours would become dots.
  const auto formato = imagen.hasAlphaChannel() ? QImage::Format_ARGB32 : QImage::Format_RGB32;
  reducida = imagen.convertToFormat(formato).scaled(bastante, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  return reducida;
}
