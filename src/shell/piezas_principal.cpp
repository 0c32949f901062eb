#include "shell/piezas_principal.h"

#include "common/Txt.h"
#include "ui/estilo.h"

using namespace estilo;

namespace
{

void marco_foco(QPainter& pintor, const QRect& donde)
{
  pintor.setPen(QPen(acento(), 1.5));
  pintor.setBrush(Qt::NoBrush);
  pintor.drawRoundedRect(QRectF(donde).adjusted(1, 1, -1, -1), 5, 5);
}

void preparar_abrible(QAbstractButton* boton, bool si)
{
  boton->setCursor(si ? Qt::PointingHandCursor : Qt::ArrowCursor);
  boton->setFocusPolicy(si ? Qt::StrongFocus : Qt::NoFocus);
  boton->setProperty("abrible", si);
}

bool abrible(const QWidget* boton)
{
  return boton->property("abrible").toBool();
}

}

TTarjetaGrupo::TTarjetaGrupo(const QString& nombre, const QString& titulo, const QString& icono)
{
  setObjectName(nombre);
  m_todo = new QHBoxLayout(this);
  m_todo->setContentsMargins(paso(4), paso(3), paso(4), paso(3));
  m_todo->setSpacing(paso(6));
  auto* columna = new QVBoxLayout;
  columna->setSpacing(paso(1));
  m_todo->addLayout(columna, 1);

  m_icono = new QLabel;
  m_icono->setPixmap(estilo::icono(icono, acento()).pixmap(QSize(20, 20), devicePixelRatioF()));
  m_icono->setFixedSize(paso(6), paso(7));
  m_icono->setAlignment(Qt::AlignCenter);
  auto* rotulo = new QLabel(titulo);
  PonerLetra(rotulo, letra::apartado);
  m_insignia = new QLabel;
  PonerLetra(m_insignia, letra::nota);
  m_insignia->hide();

  m_cabecera = new QHBoxLayout;
  m_cabecera->setSpacing(paso(1));
  m_cabecera->addWidget(m_icono);
  m_cabecera->addWidget(rotulo);
  m_cabecera->addStretch();
  m_cabecera->addWidget(m_insignia);
  columna->addLayout(m_cabecera);

  m_contenido = new QVBoxLayout;
  m_contenido->setSpacing(0);
  m_contenido->setContentsMargins(3, 0, 0, 0);  // smaller icons stand below the middle of the heading's
  columna->addLayout(m_contenido, 1);
}

void TTarjetaGrupo::PonerInsignia(const QString& texto)
{
  m_insignia->setText(texto);
  m_insignia->setToolTip(QStringLiteral("Customer last worked with"));
  m_insignia->setVisible(!texto.isEmpty());
}

void TTarjetaGrupo::PonerAlLado(QWidget* control)
{
  m_todo->addWidget(control);
}

void TTarjetaGrupo::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  pintor.setRenderHint(QPainter::Antialiasing);
  pintor.setPen(borde());
  pintor.setBrush(superficie());
  pintor.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 8, 8);
}

TCifra::TCifra(const QString& nombre, const QString& rotulo)
{
  setObjectName(nombre);
  setText(rotulo);
  setAttribute(Qt::WA_Hover);
  preparar_abrible(this, false);
}

void TCifra::PonerCifra(const QString& cifra)
{
  m_cifra = cifra;
  setAccessibleName(text() + ": " + cifra);
  update();
}

void TCifra::PonerAbrible(bool si)
{
  preparar_abrible(this, si);
}

QSize TCifra::sizeHint() const
{
  const QFontMetrics nota(fuente(letra::nota)), cifra(fuente(letra::cifra));
  return {std::max(nota.horizontalAdvance(text()), cifra.horizontalAdvance("200+")) + paso(6),
          nota.height() + cifra.height() + paso(3)};
}

void TCifra::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  pintor.setRenderHint(QPainter::Antialiasing);
  if (abrible(this) && underMouse()) {
    pintor.setPen(Qt::NoPen);
    pintor.setBrush(acento_suave());
    pintor.drawRoundedRect(rect(), 5, 5);
  }
  const QRect dentro = rect().adjusted(paso(2), paso(1), -paso(2), -paso(1));
  const int alto = QFontMetrics(fuente(letra::cifra)).height();
  pintor.setFont(fuente(letra::cifra));
  pintor.setPen(m_cifra == "0" ? texto_secundario() : abrible(this) ? acento() : texto());
  pintor.drawText(QRect(dentro.topLeft(), QSize(dentro.width(), alto)), Qt::AlignLeft | Qt::AlignVCenter, m_cifra);
  pintor.setFont(fuente(letra::nota));
  pintor.setPen(texto_secundario());
  pintor.drawText(dentro.adjusted(0, alto, 0, 0), Qt::AlignLeft | Qt::AlignTop, text());
  if (hasFocus()) marco_foco(pintor, rect());
}

TGraficoMeses::TGraficoMeses(const QString& nombre)
{
  setObjectName(nombre);
  setText(St(12025));
  setAccessibleName(text());
  setAttribute(Qt::WA_Hover);
  preparar_abrible(this, false);
}

void TGraficoMeses::PonerMeses(const QList<tmes_facturado>& meses)
{
  m_meses = meses;
  update();
}

void TGraficoMeses::PonerAbrible(bool si)
{
  preparar_abrible(this, si);
}

QSize TGraficoMeses::sizeHint() const
{
  return {QFontMetrics(fuente(letra::nota)).horizontalAdvance("Mmm") * 15, paso(22)};
}

QRectF TGraficoMeses::Columna(int mes) const
{
  const double ancho = double(width()) / std::max<qsizetype>(1, m_meses.size());
  return {mes * ancho, 0, ancho, double(height())};
}

void TGraficoMeses::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  pintor.setRenderHint(QPainter::Antialiasing);
  QFont pequena = fuente(letra::nota);
  pequena.setPointSizeF(pequena.pointSizeF() * 0.9);
  pintor.setFont(pequena);
  const int alto_rotulo = QFontMetrics(pequena).height(), alto = height() - 2 * alto_rotulo - paso(1);
  double maximo = 0;
  QColor suave = acento();
  suave.setAlpha(110);
  for (const auto& mes : m_meses) maximo = std::max(maximo, mes.importe);

  pintor.setPen(texto_secundario());
  pintor.drawText(QRect(0, 0, width(), alto_rotulo), Qt::AlignLeft | Qt::AlignVCenter, text());
  for (int i = 0; i < m_meses.size(); ++i) {
    const QRectF columna = Columna(i);
    const double parte = maximo > 0 ? std::max(0.0, m_meses[i].importe) / maximo : 0;
    const double barra = std::max(2.0, parte * alto);
    const bool presente = i + 1 == m_meses.size();
    pintor.setPen(Qt::NoPen);
    pintor.setBrush(parte > 0 ? presente ? acento() : suave : borde());
    pintor.drawRoundedRect(
        QRectF(columna.center().x() - columna.width() * 0.3, alto_rotulo + alto - barra, columna.width() * 0.6, barra),
        1.5, 1.5);
    pintor.setPen(texto_secundario());
    pintor.drawText(QRectF(columna.left() - 4, height() - alto_rotulo, columna.width() + 8, alto_rotulo),
                    Qt::AlignCenter, nombres_meses_cortos[size_t(m_meses[i].mes.month())]);
  }
  if (hasFocus()) marco_foco(pintor, rect());
}

bool TGraficoMeses::event(QEvent* evento)
{
  if (evento->type() != QEvent::ToolTip) return QAbstractButton::event(evento);
  const auto* ayuda = static_cast<QHelpEvent*>(evento);
  for (int i = 0; i < m_meses.size(); ++i)
    if (Columna(i).contains(ayuda->pos())) {
      const QDate mes = m_meses[i].mes;
      QToolTip::showText(ayuda->globalPos(),
                         QStringLiteral("%1 %2: %3 %4")
                             .arg(nombres_meses[size_t(mes.month())])
                             .arg(mes.year())
                             .arg(texto_numero_a_puntos(realat_total(m_meses[i].importe)), simbolo_moneda_primaria),
                         this);
    }
  return true;
}

void TFondo::PonerFondo(int fondo)
{
  m_fondo = std::clamp(fondo, 1, numero_fondos);
  update();
}

void TFondo::Mover()
{
  m_angulo += 0.05;
  update();
}

void TFondo::paintEvent(QPaintEvent*)
{
  static constexpr QRgb claros[] = {0xF7FAFB, 0xF8F9FC, 0xFBF9F6, 0xF7F7F7};
  static constexpr QRgb oscuros[] = {0xE9F0F0, 0xE7ECF3, 0xF1ECE4, 0xEAEBEC};
  const QPointF centro(width() * (0.7 + 0.05 * std::cos(m_angulo)), height() * (0.1 + 0.05 * std::sin(m_angulo)));
  QRadialGradient luz(centro, std::hypot(width(), height()) * 0.9);
  luz.setColorAt(0, QColor(claros[m_fondo - 1]));
  luz.setColorAt(1, QColor(oscuros[m_fondo - 1]));
  QPainter(this).fillRect(rect(), luz);
}
