#pragma once
#include <QHash>
#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include "ui/letra.h"

enum class TAlineacion { IZQUIERDA, CENTRO, DERECHA };  // stored as 0, 1, 2

// How finely pictures go into a file: without loss, or reduced to 300, 200 or 150 dots an inch.
enum class TCalidadImagen { MUY_ALTA, ALTA, MEDIA, BAJA };

// Where documents, sketches and charts are drawn, always in millimetres: paper, PDF file or window. It takes the
// painter over while it lives, from the painter's present origin.
class TLienzo
{
public:
  TLienzo(QPainter& pintor, double puntos_por_mm, TCalidadImagen calidad = TCalidadImagen::MUY_ALTA);
  ~TLienzo();
  TLienzo(const TLienzo&) = delete;
  TLienzo& operator=(const TLienzo&) = delete;

  // One line of text. The place is the top of its first character, of its middle or of its end.
  void Texto(const QPointF& lugar, const QString& texto, const TLetra& letra,
             TAlineacion alineacion = TAlineacion::IZQUIERDA);
  void Raya(const QPointF& desde, const QPointF& hasta, double grosor, const QColor& color = Qt::black);
  void Caja(const QRectF& lugar, double grosor, const QColor& color = Qt::black, const QBrush& relleno = Qt::NoBrush,
            double radio = 0);
  void Trazado(const QPainterPath& trazado, const QPen& pluma, const QBrush& relleno = Qt::NoBrush);
  void Imagen(const QRectF& lugar, const QImage& imagen);

private:
  const QImage& Reducida(const QImage& imagen, const QSizeF& tamano);

  QPainter& m_pintor;
  double m_por_pulgada;                // dots that a picture needs; 0: all that it has
  QHash<QString, QImage> m_reducidas;  // a picture on every page is one picture in the file
};
