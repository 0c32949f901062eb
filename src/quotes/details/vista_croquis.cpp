#include "quotes/details/vista_croquis.h"

TVistaCroquis::TVistaCroquis(const QString& nombre, const QSize& tamano)
{
  setObjectName(nombre);
  setFixedSize(tamano);
  setCursor(Qt::PointingHandCursor);
}

void TVistaCroquis::Poner(const TCroquis& croquis)
{
  m_croquis = croquis;
  update();
}

void TVistaCroquis::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  const double por_mm = logicalDpiX() / 25.4;
  TLienzo lienzo(pintor, por_mm);
  DibujarCroquisPrecorte(lienzo, {QPointF(), QSizeF(size()) / por_mm}, m_croquis, false);
}

void TVistaCroquis::mouseReleaseEvent(QMouseEvent* evento)
{
  if (rect().contains(evento->position().toPoint())) Q_EMIT Pulsada();
}
