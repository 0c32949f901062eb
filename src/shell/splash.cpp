#include "shell/splash.h"

#include "admin/configuracion.h"
#include "ui/estilo.h"

using namespace estilo;

namespace
{

constexpr QSize medida(460, 220);
constexpr int milisegundos_entre_pintados = 40;

QPixmap fondo_splash()
{
  const double densidad = qApp->devicePixelRatio();
  QPixmap imagen(medida * densidad);
  imagen.setDevicePixelRatio(densidad);
  imagen.fill(superficie());
  return imagen;
}

}

TSplash::TSplash() : QSplashScreen(fondo_splash())
{
  show();
  Paso(0, {});
}

void TSplash::Paso(double fraccion, const QString& texto)
{
  m_fraccion = fraccion;
  m_texto = texto;
  if (m_pintado.isValid() && m_pintado.elapsed() < milisegundos_entre_pintados) return;
  m_pintado.start();
  repaint();
}

void TSplash::drawContents(QPainter* pintor)
{
  const QRect todo(QPoint(), medida), dentro = todo.adjusted(paso(8), paso(8), -paso(8), -paso(8));
  pintor->setRenderHint(QPainter::Antialiasing);
  pintor->setPen(borde());
  pintor->drawRect(todo.adjusted(0, 0, -1, -1));
  QFont grande = fuente(letra::titulo);
  grande.setPointSizeF(grande.pointSizeF() * 1.5);
  pintor->setFont(grande);
  pintor->setPen(texto());
  pintor->drawText(dentro, Qt::AlignLeft | Qt::AlignTop, titulo_programa);
  pintor->setFont(fuente(letra::nota));
  pintor->setPen(texto_secundario());
  pintor->drawText(dentro.adjusted(0, 0, 0, -paso(4)), Qt::AlignLeft | Qt::AlignBottom, m_texto);

  const QRectF barra(dentro.left(), dentro.bottom() - 3, dentro.width(), 4);
  pintor->setPen(Qt::NoPen);
  pintor->setBrush(borde());
  pintor->drawRoundedRect(barra, 2, 2);
  pintor->setBrush(acento());
  pintor->drawRoundedRect(QRectF(barra.topLeft(), QSizeF(barra.width() * m_fraccion, 4)), 2, 2);
}
