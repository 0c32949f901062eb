/*
 * Computes the program's colours, fonts and icons and hands them to Qt. The role functions keep
 * nothing: the accent is read from colores_lista at each call, so it follows a change of scheme. A
 * QPalette holds copies of those colours, however, so AplicarEstilo has to run again to carry a
 * change to the widgets. Icons keep their drawing as SVG text and get their colour when they are
 * painted. Fonts are derived from QApplication::font().
 */
#include "ui/estilo.h"

#include <QSvgRenderer>

#include "common/Txt.h"
#include "ui/dibujo.h"
#include "ui/interfaz.h"

namespace estilo
{
// Weighted mean of each channel; parte_a runs from 0 (only b) to 1 (only a). A channel of 0 mixed
// into white with 0.14 gives 0 * 0.14 + 255 * 0.86 = 219.3, so 219. Alpha is not carried over: the
// result is opaque.
QColor mezcla(const QColor& a, const QColor& b, double parte_a)
{
  const auto canal = [&](int x, int y) { return int(std::lround(x * parte_a + y * (1 - parte_a))); };
  return QColor(canal(a.red(), b.red()), canal(a.green(), b.green()), canal(a.blue(), b.blue()));
}

namespace
{
// Draws the SVG anew for every size and screen density, so that it is never scaled.
class TMotorIcono : public QIconEngine
{
public:
  TMotorIcono(const QByteArray& dibujo, const QColor& color) : m_dibujo(dibujo), m_color(color) {}
  QIconEngine* clone() const override { return new TMotorIcono(m_dibujo, m_color); }

  void paint(QPainter* pintor, const QRect& lugar, QIcon::Mode modo, QIcon::State) override
  {
    // An invalid colour stands for "follow the text" and is resolved at each painting, not when
    // the icon is made. Disabled wins even over a colour that was asked for.
    QColor color = m_color.isValid() ? m_color : texto_secundario();
    if (modo == QIcon::Disabled) color = texto_desactivado();
    QByteArray svg = m_dibujo;
    svg.replace("currentColor", color.name().toLatin1());
    QSvgRenderer(svg).render(pintor, lugar);
  }
  QPixmap pixmap(const QSize& tamano, QIcon::Mode modo, QIcon::State estado) override
  {
    QPixmap imagen(tamano);
    // A new QPixmap has undefined content, which would show through around the drawing.
    imagen.fill(Qt::transparent);
    QPainter pintor(&imagen);
    paint(&pintor, QRect(QPoint(), tamano), modo, estado);
    return imagen;
  }

private:
  QByteArray m_dibujo;
  QColor m_color;
};
}

QColor acento()
{
  return colores_lista[1];
}
QColor acento_suave()
{
  return mezcla(acento(), Qt::white, 0.14);
}
QColor seleccion()
{
  return mezcla(acento(), Qt::white, 0.3);
}
QColor fondo()
{
  return QColor(0xF4, 0xF6, 0xF7);
}
QColor superficie()
{
  return Qt::white;
}
QColor borde()
{
  return QColor(0xCF, 0xD6, 0xDA);
}
QColor texto()
{
  return QColor(0x1F, 0x29, 0x2E);
}
QColor texto_secundario()
{
  return QColor(0x5A, 0x67, 0x6E);
}
QColor texto_desactivado()
{
  return QColor(0x9C, 0xA6, 0xAB);
}
QColor aviso()
{
  return QColor(0xB4, 0x38, 0x2B);
}
QColor atencion()
{
  return QColor(0xA3, 0x60, 0x0C);
}
QColor exito()
{
  return QColor(0x2B, 0x7D, 0x4F);
}

QColor serie(int n)
{
  static const QColor colores[] = {QColor(0x2E, 0x76, 0x40), QColor(0xE8, 0xB0, 0x4A), QColor(0x8A, 0x3B, 0x5E),
                                   QColor(0x8F, 0xC7, 0xCE), QColor(0x2F, 0x5F, 0xA8), QColor(0xC4, 0xC9, 0xCC)};
  // Starts again after the last one: n = 6 gives the first colour. n counts from 0.
  return colores[n % std::size(colores)];
}

QFont fuente(letra cual)
{
  QFont f = QApplication::font();
  // pointSizeF is -1 for a font sized in pixels; 10 then serves as the base. From 10 points a note
  // gets 9.2, a title 15 and a figure 19.
  const double puntos = f.pointSizeF() > 0 ? f.pointSizeF() : 10;
  switch (cual) {
    case letra::normal:
      break;
    case letra::nota:
      f.setPointSizeF(puntos * 0.92);
      break;
    case letra::destacada:
      f.setWeight(QFont::DemiBold);
      break;
    case letra::apartado:
      f.setPointSizeF(puntos * 1.1);
      f.setWeight(QFont::DemiBold);
      break;
    case letra::titulo:
      f.setPointSizeF(puntos * 1.5);
      f.setWeight(QFont::DemiBold);
      break;
    case letra::cifra:
      f.setPointSizeF(puntos * 1.9);
      break;
  }
  return f;
}

void Ampliar(QWidget* ventana)
{
  constexpr double factor = 1.25;
  // All sizes first: a control that has none of its own follows the one around it.
  QList<std::pair<QWidget*, QFont>> letras;
  // Descendants at any depth, but not the window itself. A second call would enlarge them again:
  // 1.25 * 1.25 = 1.5625.
  for (QWidget* control : ventana->findChildren<QWidget*>()) {
    QFont grande = control->font();
    // A font is sized in pixels or in points, and pixelSize reads -1 for the latter, so the
    // measure in use is the one enlarged: 16 pixels become 20.
    if (grande.pixelSize() > 0)
      grande.setPixelSize(int(grande.pixelSize() * factor));
    else
      grande.setPointSizeF(grande.pointSizeF() * factor);
    letras << std::pair(control, grande);
  }
  for (const auto& [control, grande] : letras) {
    control->setFont(grande);
    if (control->minimumWidth() > 0) control->setMinimumWidth(int(control->minimumWidth() * factor));
    if (control->maximumWidth() < QWIDGETSIZE_MAX) control->setMaximumWidth(int(control->maximumWidth() * factor));
  }
}

void PonerLetra(QWidget* control, letra cual)
{
  control->setFont(fuente(cual));
  if (cual != letra::nota) return;
  QPalette paleta = control->palette();
  paleta.setColor(QPalette::WindowText, texto_secundario());
  control->setPalette(paleta);
}

QIcon icono(const QString& nombre, const QColor& color)
{
  static QHash<QString, QByteArray> dibujos;
  auto dibujo = dibujos.find(nombre);
  if (dibujo == dibujos.end()) {
    QFile archivo(carpeta_recursos() + "/iconos/" + nombre + ".svg");
    // A failed reading is kept as an empty drawing too, so a missing file is tried and traced
    // once, not at each request.
    dibujo = dibujos.insert(nombre, archivo.open(QIODevice::ReadOnly) ? archivo.readAll() : QByteArray());
    if (dibujo->isEmpty()) d_track("Eve icono " + nombre);
  }
  return dibujo->isEmpty() ? QIcon() : QIcon(new TMotorIcono(*dibujo, color));
}

int ancho_letras(int n)
{
  const QFontMetrics medidas(QApplication::font());
  return n * medidas.horizontalAdvance(u'0');
}
}

void AplicarEstilo(QApplication& aplicacion)
{
  using namespace estilo;
  QPalette p;
  p.setColor(QPalette::Window, fondo());
  p.setColor(QPalette::WindowText, texto());
  p.setColor(QPalette::Base, superficie());
  p.setColor(QPalette::AlternateBase, colores_lista[6]);
  p.setColor(QPalette::Text, texto());
  p.setColor(QPalette::PlaceholderText, texto_desactivado());
  p.setColor(QPalette::Button, superficie());
  p.setColor(QPalette::ButtonText, texto());
  p.setColor(QPalette::BrightText, aviso());
  p.setColor(QPalette::Highlight, acento());
  p.setColor(QPalette::HighlightedText, Qt::white);
  p.setColor(QPalette::Link, acento());
  p.setColor(QPalette::LinkVisited, acento());
  p.setColor(QPalette::ToolTipBase, texto());
  p.setColor(QPalette::ToolTipText, Qt::white);
  p.setColor(QPalette::Light, Qt::white);
  p.setColor(QPalette::Midlight, fondo());
  p.setColor(QPalette::Mid, borde());
  p.setColor(QPalette::Dark, texto_secundario());
  // setColor without a group sets all the groups, so the disabled shades must come after the
  // general ones or they would be overwritten.
  for (const auto papel : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
    p.setColor(QPalette::Disabled, papel, texto_desactivado());
  p.setColor(QPalette::Disabled, QPalette::Base, fondo());
  p.setColor(QPalette::Disabled, QPalette::Highlight, borde());

  // Rows stay readable when selected: a pale ground instead of white letters.
  QPalette listas = p;
  listas.setColor(QPalette::Highlight, seleccion());
  listas.setColor(QPalette::HighlightedText, texto());
  listas.setColor(QPalette::Disabled, QPalette::Base, superficie());

  // The application owns the style it is given. On a second call it is already there and is kept.
  if (!qobject_cast<TEstilo*>(aplicacion.style())) aplicacion.setStyle(new TEstilo);
  aplicacion.setPalette(p);
  // After the general palette, never before: setting that one discards the palettes of single
  // classes.
  aplicacion.setPalette(listas, "QAbstractItemView");
  for (QWidget* ventana : aplicacion.topLevelWidgets()) ventana->update();
}
