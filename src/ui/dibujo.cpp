/*
 * Draws the program's widgets in one flat look, as a proxy around Qt's Fusion style. Qt asks the
 * class for distances, sizes and rectangles and calls its draw methods; these choose shapes and
 * colours by state and leave much of the painting to the small functions at the top, while what
 * they do not handle goes on to the base style. The rectangles from subControlRect serve both
 * painting and the mouse, so a change of geometry there moves both. Nothing is stored between
 * calls: the look comes from the option, the widget and the colours, fonts and steps of estilo.
 */
#include "ui/dibujo.h"

#include "ui/controles.h"
#include "ui/estilo.h"

using namespace estilo;

namespace
{
constexpr double RADIO = 4;
constexpr int hueco_enlace = 8;  // between the icon of a link and its text

// A border of one pixel lies on pixel centres.
void caja(QPainter* p, const QRect& r, const QColor& relleno, const QColor& linea, double radio = RADIO,
          double grosor = 1)
{
  p->save();
  p->setRenderHint(QPainter::Antialiasing);
  // An invalid QColor means no fill here and no line below; callers pass QColor() for that.
  p->setBrush(relleno.isValid() ? QBrush(relleno) : QBrush(Qt::NoBrush));
  p->setPen(linea.isValid() ? QPen(linea, grosor) : QPen(Qt::NoPen));
  // Half the pen width inside on each side, so the whole line stays in r: with a width of 1, a box
  // 10 pixels wide is drawn from 0.5 to 9.5.
  const double m = linea.isValid() ? grosor / 2 : 0;
  p->drawRoundedRect(QRectF(r).adjusted(m, m, -m, -m), radio, radio);
  p->restore();
}

void flecha(QPainter* p, const QRect& r, const QColor& color, bool arriba = false)
{
  p->save();
  p->setRenderHint(QPainter::Antialiasing);
  p->setPen(QPen(color, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  const QPointF c = QRectF(r).center();
  // y grows downwards, so with s = 1 the middle point is the lowest and the arrow points down; -1
  // turns it over. It measures 7 by 3.5 pixels around the centre, whatever the size of r.
  const double s = arriba ? -1 : 1;
  p->drawPolyline(QPolygonF{c + QPointF(-3.5, -1.75 * s), c + QPointF(0, 1.75 * s), c + QPointF(3.5, -1.75 * s)});
  p->restore();
}

bool activo(const QStyleOption* o)
{
  return o->state & QStyle::State_Enabled;
}
bool enfocado(const QStyleOption* o)
{
  return (o->state & QStyle::State_HasFocus) && activo(o);
}
bool encima(const QStyleOption* o)
{
  return (o->state & QStyle::State_MouseOver) && activo(o);
}
// A dynamic property marks the main button; without the property, or without a widget, the answer
// is false.
bool principal(const QWidget* w)
{
  return w && w->property("principal").toBool();
}

void campo(QPainter* p, const QStyleOption* o, bool solo_leer)
{
  const QColor linea = enfocado(o) ? acento() : encima(o) && !solo_leer ? texto_desactivado() : borde();
  caja(p, o->rect, activo(o) && !solo_leer ? superficie() : fondo(), linea, RADIO, enfocado(o) ? 1.6 : 1);
}

void marca(QPainter* p, const QStyleOption* o, bool redonda)
{
  // A half-checked box is filled like a checked one; only the sign inside differs, a tick for
  // State_On and a dash for State_NoChange.
  const bool puesta = o->state & (QStyle::State_On | QStyle::State_NoChange);
  const double radio = redonda ? o->rect.width() / 2.0 : 3;
  const QColor color = activo(o) ? acento() : texto_desactivado();
  caja(p, o->rect,
       puesta      ? color
       : activo(o) ? superficie()
                   : fondo(),
       puesta      ? color
       : encima(o) ? acento()
                   : texto_desactivado(),
       radio);
  if (!puesta) return;
  p->save();
  p->setRenderHint(QPainter::Antialiasing);
  const QRectF r = o->rect;
  if (redonda) {
    p->setPen(Qt::NoPen);
    p->setBrush(Qt::white);
    p->drawEllipse(r.center(), r.width() * 0.2, r.width() * 0.2);
  } else {
    p->setPen(QPen(Qt::white, r.width() * 0.13, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    // Places are fractions of the box, so the sign grows with it: at 16 pixels the tick runs from
    // (4, 8.3) through (6.9, 11.2) to (12.2, 5.1).
    const auto punto = [&](double x, double y) { return r.topLeft() + QPointF(r.width() * x, r.height() * y); };
    if (o->state & QStyle::State_On)
      p->drawPolyline(QPolygonF{punto(0.25, 0.52), punto(0.43, 0.7), punto(0.76, 0.32)});
    else
      p->drawLine(punto(0.27, 0.5), punto(0.73, 0.5));
  }
  p->restore();
}

void boton(QPainter* p, const QStyleOption* o, const QWidget* w)
{
  const bool hundido = o->state & (QStyle::State_Sunken | QStyle::State_On);
  if (principal(w) && activo(o)) {
    const QColor color = hundido ? acento().darker(118) : encima(o) ? acento().darker(108) : acento();
    caja(p, o->rect, color, color);
  } else {
    caja(p, o->rect,
         !activo(o)  ? fondo()
         : hundido   ? acento_suave()
         : encima(o) ? fondo()
                     : superficie(),
         !activo(o)             ? borde()
         : hundido || encima(o) ? acento()
                                : borde());
  }
  // The ring lies two pixels inside. On a main button it is white, because there it lies on the
  // accent colour: enfocado implies enabled, hence the first branch above.
  if (enfocado(o)) caja(p, o->rect.adjusted(2, 2, -2, -2), QColor(), principal(w) ? QColor(Qt::white) : acento(), 2.5);
}

void barra_desplazamiento(QPainter* p, const QStyleOptionSlider* o, const QStyle* s, const QWidget* w)
{
  // Lists and texts are white, whole windows are not.
  const QWidget* area = w && w->parentWidget() ? w->parentWidget()->parentWidget() : nullptr;
  // A scroll area puts its bars in a container of their own, so the area is two parents up. Views
  // and text editors descend from QAbstractScrollArea but not from QScrollArea, which is how the
  // two backgrounds are told apart.
  p->fillRect(o->rect, qobject_cast<const QScrollArea*>(area) ? fondo() : superficie());
  QRect asa = s->subControlRect(QStyle::CC_ScrollBar, o, QStyle::SC_ScrollBarSlider, w);
  if (o->minimum == o->maximum) return;
  // The margin across the bar leaves a handle 6 pixels wide of the 12 from PM_ScrollBarExtent;
  // half of that as radius gives round ends.
  asa = o->orientation == Qt::Vertical ? asa.adjusted(3, 2, -3, -2) : asa.adjusted(2, 3, -2, -3);
  const bool viva = encima(o) || (o->state & QStyle::State_Sunken);
  caja(p, asa, viva ? texto_desactivado() : borde(), QColor(), std::min(asa.width(), asa.height()) / 2.0);
}
}

TEstilo::TEstilo() : QProxyStyle(QStringLiteral("Fusion")) {}

void TEstilo::polish(QWidget* w)
{
  QProxyStyle::polish(w);
  // Tips show names and paths as they are: Qt would take "<b>" in them for its own.
  if (auto* consejo = qobject_cast<QLabel*>(w); consejo && w->inherits("QTipLabel"))
    consejo->setTextFormat(Qt::PlainText);
  // With WA_Hover Qt repaints the widget when the mouse enters or leaves it; without it the looks
  // for State_MouseOver could appear late or stay behind.
  if (qobject_cast<QAbstractButton*>(w) || qobject_cast<QComboBox*>(w) || qobject_cast<QLineEdit*>(w) ||
      qobject_cast<QAbstractSpinBox*>(w) || qobject_cast<QScrollBar*>(w) || qobject_cast<QTabBar*>(w))
    w->setAttribute(Qt::WA_Hover);
}

int TEstilo::pixelMetric(PixelMetric medida, const QStyleOption* o, const QWidget* w) const
{
  switch (medida) {
    case PM_LayoutHorizontalSpacing:
    case PM_LayoutVerticalSpacing:
      return paso(2);
    case PM_LayoutLeftMargin:
    case PM_LayoutRightMargin:
    case PM_LayoutTopMargin:
    case PM_LayoutBottomMargin:
      return paso(3);
    case PM_ScrollBarExtent:
      return 12;
    // The same minimum as in subControlRect, which has the 32 written out; change both together.
    case PM_ScrollBarSliderMin:
      return 32;
    case PM_TabBarTabHSpace:
      return paso(6);
    case PM_TabBarTabVSpace:
      return paso(3);
    case PM_TabBarBaseHeight:
    case PM_TabBarBaseOverlap:
      return 0;
    case PM_TabBarTabShiftVertical:
      return 0;
    // subControlRect counts on these 16 pixels for the check box of a group box.
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
      return 16;
    case PM_CheckBoxLabelSpacing:
    case PM_RadioButtonLabelSpacing:
      return 7;
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
      return 0;
    case PM_SmallIconSize:
    case PM_ButtonIconSize:
      return 16;
    case PM_HeaderMargin:
    case PM_FocusFrameHMargin:
      return paso(2) - 1;  // room beside the text of a cell
    case PM_ToolTipLabelFrameWidth:
      return 5;
    default:
      return QProxyStyle::pixelMetric(medida, o, w);
  }
}

int TEstilo::styleHint(StyleHint consejo, const QStyleOption* o, const QWidget* w, QStyleHintReturn* datos) const
{
  switch (consejo) {
    case SH_ComboBox_Popup:
      return 0;  // a list below the box
    case SH_EtchDisabledText:
      return 0;
    // A click in the track moves by pages and does not throw the handle to the pointer.
    case SH_ScrollBar_LeftClickAbsolutePosition:
      return 0;
    case SH_ItemView_ArrowKeysNavigateIntoChildren:
      return 0;
    case SH_DialogButtonBox_ButtonsHaveIcons:
      return 0;
    case SH_FormLayoutLabelAlignment:
      return Qt::AlignLeft | Qt::AlignVCenter;
    default:
      return QProxyStyle::styleHint(consejo, o, w, datos);
  }
}

// Fields, choices and buttons of a row have one height.
QSize TEstilo::sizeFromContents(ContentsType tipo, const QStyleOption* o, const QSize& contenido,
                                const QWidget* w) const
{
  QSize s = QProxyStyle::sizeFromContents(tipo, o, contenido, w);
  // Fields are set to exactly this height, while buttons, items and headers take a height near it
  // as a minimum, so that taller contents still fit. Without an option, 16 stands in for the font
  // height.
  const int alto = (o ? o->fontMetrics.height() : 16) + paso(2) + 1;
  switch (tipo) {
    case CT_LineEdit:
    case CT_ComboBox:
    case CT_SpinBox:
      s.setHeight(alto);
      break;
    case CT_PushButton:
      s.setHeight(std::max(alto + 2, s.height()));
      s.rwidth() += paso(3);
      break;
    case CT_ToolButton:
      // Only links with an icon, the case that drawControl lays out by itself with hueco_enlace;
      // width and drawing have to agree, or the text loses its end.
      if (const auto* b = qstyleoption_cast<const QStyleOptionToolButton*>(o);
          b && !b->icon.isNull() && qobject_cast<const TEnlace*>(w))
        s.rwidth() += hueco_enlace - 4;  // that much there is already
      break;
    case CT_ItemViewItem:
      s.setHeight(std::max(s.height(), alto - 2));
      break;
    case CT_HeaderSection:
      s.setHeight(std::max(s.height(), alto + 2));
      break;
    default:
      break;
  }
  return s;
}

QRect TEstilo::subControlRect(ComplexControl cual, const QStyleOptionComplex* o, SubControl parte,
                              const QWidget* w) const
{
  if (cual == CC_ComboBox) {
    const QRect r = o->rect;
    const int flecha_ancho = 22;
    QRect lugar;
    // In a box 100 pixels wide at x = 0 the arrow gets x 77 to 98. Other parts, and a text field
    // with no room left, leave lugar invalid and go to the base style.
    if (parte == SC_ComboBoxArrow) lugar = QRect(r.right() - flecha_ancho, r.top(), flecha_ancho, r.height());
    if (parte == SC_ComboBoxEditField) lugar = r.adjusted(4, 2, -flecha_ancho, -2);
    if (lugar.isValid()) return visualRect(o->direction, r, lugar);
  }
  // The title stands inside the card.
  if (const auto* g = qstyleoption_cast<const QStyleOptionGroupBox*>(o); cual == CC_GroupBox && g) {
    const bool con_marca = g->subControls & SC_GroupBoxCheckBox;
    // With neither title nor check box the strip has no height and the contents get the whole
    // card. The font has to be the one that drawComplexControl sets for the title, or the measured
    // height does not fit it.
    const int alto = g->text.isEmpty() && !con_marca ? 0 : QFontMetrics(fuente(letra::destacada)).height() + paso(2);
    const int sangria = con_marca ? 16 + paso(2) : 0;
    switch (parte) {
      case SC_GroupBoxFrame:
        return g->rect;
      case SC_GroupBoxContents:
        return g->rect.adjusted(0, alto, 0, 0);
      case SC_GroupBoxCheckBox:
        return QRect(g->rect.left() + paso(3), g->rect.top() + alto / 2 - 5, 16, 16);
      case SC_GroupBoxLabel:
        return QRect(g->rect.left() + paso(3) + sangria, g->rect.top() + paso(2), g->rect.width() - paso(6) - sangria,
                     std::max(0, alto - paso(1)));
      default:
        break;
    }
  }
  if (const auto* b = qstyleoption_cast<const QStyleOptionSlider*>(o); cual == CC_ScrollBar && b) {
    const bool vertical = b->orientation == Qt::Vertical;
    const int largo = vertical ? b->rect.height() : b->rect.width();
    // In 64 bits, as the span from a very low minimum to a very high maximum does not fit an int.
    const qint64 recorrido = qint64(b->maximum) - b->minimum;
    int asa = largo;
    // The handle takes the page's share of the whole: on a track of 300, with values 0 to 900 and
    // a page of 300, 300 * 300 / 1200 = 75. It is at least 32, but not longer than the track;
    // without a range it fills the track.
    if (recorrido > 0)
      asa = std::min(largo, std::max(32, int(qint64(largo) * b->pageStep / (recorrido + b->pageStep))));
    // The handle can travel largo - asa. In that example value 300 gives 300 / 900 of 225, so the
    // handle lies from 75 to 150; upsideDown counts from the other end.
    const int inicio = sliderPositionFromValue(b->minimum, b->maximum, b->sliderPosition, largo - asa, b->upsideDown);
    // hasta is exclusive, so the part before the handle, the handle and the part after it meet
    // without gap or overlap.
    const auto tramo = [&](int desde, int hasta) {
      return vertical ? QRect(b->rect.left(), b->rect.top() + desde, b->rect.width(), hasta - desde)
                      : QRect(b->rect.left() + desde, b->rect.top(), hasta - desde, b->rect.height());
    };
    switch (parte) {
      case SC_ScrollBarSlider:
        return tramo(inicio, inicio + asa);
      case SC_ScrollBarSubPage:
        return tramo(0, inicio);
      case SC_ScrollBarAddPage:
        return tramo(inicio + asa, largo);
      case SC_ScrollBarGroove:
        return b->rect;
      default:
        return {};
    }
  }
  return QProxyStyle::subControlRect(cual, o, parte, w);
}

QRect TEstilo::subElementRect(SubElement parte, const QStyleOption* o, const QWidget* w) const
{
  QRect r = QProxyStyle::subElementRect(parte, o, w);
  if (parte == SE_LineEditContents && qstyleoption_cast<const QStyleOptionFrame*>(o) &&
      qstyleoption_cast<const QStyleOptionFrame*>(o)->lineWidth > 0)
    r.adjust(3, 0, -3, 0);
  return r;
}

void TEstilo::drawPrimitive(PrimitiveElement cual, const QStyleOption* o, QPainter* p, const QWidget* w) const
{
  switch (cual) {
    case PE_PanelLineEdit: {
      const auto* marco = qstyleoption_cast<const QStyleOptionFrame*>(o);
      // Without a frame nothing is painted, so the background of what holds the field shows
      // through.
      if (marco && marco->lineWidth > 0) campo(p, o, o->state & State_ReadOnly);
      return;
    }
    // campo has already drawn the border with the panel; passing this on to Fusion would put a
    // second one on top.
    case PE_FrameLineEdit:
      return;
    case PE_PanelButtonCommand:
      return boton(p, o, w);
    case PE_FrameDefaultButton:
      return;
    // Item views get no focus rectangle, and tab bars have theirs drawn with the tab.
    case PE_FrameFocusRect:
      if (!qobject_cast<const QAbstractItemView*>(w) && !qobject_cast<const QTabBar*>(w))
        caja(p, o->rect, QColor(), acento(), 3);
      return;
    case PE_IndicatorCheckBox:
    case PE_IndicatorItemViewItemCheck:
      return marca(p, o, false);
    case PE_IndicatorRadioButton:
      return marca(p, o, true);
    case PE_FrameGroupBox:
      return caja(p, o->rect, superficie(), borde(), 6);
    case PE_FrameTabWidget:
      return caja(p, o->rect, superficie(), borde(), 6);
    case PE_IndicatorHeaderArrow:
      // QHeaderView gives SortDown for ascending order, so ascending points up.
      if (const auto* h = qstyleoption_cast<const QStyleOptionHeader*>(o))
        flecha(p, o->rect, acento(), h->sortIndicator == QStyleOptionHeader::SortDown);
      return;
    case PE_FrameTabBarBase:
      return;
    case PE_Frame:
      if (qobject_cast<const QAbstractScrollArea*>(w)) {
        const bool foco = w->hasFocus() && !qobject_cast<const QAbstractItemView*>(w);
        return caja(p, o->rect, QColor(), foco ? acento() : borde(), 3);
      }
      break;
    case PE_PanelButtonTool:
      if (w && w->parentWidget() && w->parentWidget()->objectName() == QLatin1String("qt_calendar_navigationbar")) {
        if (encima(o)) caja(p, o->rect, QColor(0xFF, 0xFF, 0xFF, 0x30), QColor());  // white on the calendar's heading
      } else if (o->state & (State_Sunken | State_On))
        caja(p, o->rect, acento_suave(), QColor());
      else if (encima(o))
        caja(p, o->rect, QColor(0xE9, 0xED, 0xEF), QColor());
      return;
    case PE_PanelScrollAreaCorner:
      return p->fillRect(o->rect, qobject_cast<const QScrollArea*>(w) ? fondo() : superficie());
    case PE_PanelTipLabel:
      return p->fillRect(o->rect, texto());
    default:
      break;
  }
  QProxyStyle::drawPrimitive(cual, o, p, w);
}

void TEstilo::drawControl(ControlElement cual, const QStyleOption* o, QPainter* p, const QWidget* w) const
{
  switch (cual) {
    case CE_PushButtonLabel:
      if (const auto* b = qstyleoption_cast<const QStyleOptionButton*>(o); b && principal(w) && activo(o)) {
        // The option is const and belongs to the caller, so a copy gets the white text.
        QStyleOptionButton blanco = *b;
        blanco.palette.setColor(QPalette::ButtonText, Qt::white);
        return QProxyStyle::drawControl(cual, &blanco, p, w);
      }
      break;
    case CE_ToolButtonLabel:
      if (const auto* b = qstyleoption_cast<const QStyleOptionToolButton*>(o); b && qobject_cast<const TEnlace*>(w)) {
        QStyleOptionToolButton enlace = *b;
        if (activo(o)) enlace.palette.setColor(QPalette::ButtonText, acento());
        if (!b->icon.isNull()) {  // drawn apart: the text stands clear of the icon
          QRect icono(QPoint(), b->iconSize);
          icono.moveCenter(o->rect.center());
          icono.moveLeft(o->rect.left());
          b->icon.paint(p, icono, Qt::AlignCenter, activo(o) ? QIcon::Normal : QIcon::Disabled);
          enlace.icon = QIcon();
          // right() is the last pixel inside, hence the + 1: an icon of 16 at x = 0 ends at 15 and
          // the text begins at 24.
          enlace.rect.setLeft(icono.right() + 1 + hueco_enlace);
          drawItemText(p, enlace.rect, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextShowMnemonic, enlace.palette,
                       activo(o), b->text, QPalette::ButtonText);
          return;
        }
        return QProxyStyle::drawControl(cual, &enlace, p, w);
      }
      break;
    case CE_TabBarTabShape:
      if (const auto* t = qstyleoption_cast<const QStyleOptionTab*>(o)) {
        const bool elegida = t->state & State_Selected;
        if (encima(o) && !elegida) caja(p, t->rect.adjusted(2, 3, -2, -4), QColor(0xE9, 0xED, 0xEF), QColor());
        if (elegida) p->fillRect(QRect(t->rect.left() + 6, t->rect.bottom() - 2, t->rect.width() - 12, 3), acento());
        if (enfocado(o) && elegida) caja(p, t->rect.adjusted(2, 3, -2, -5), QColor(), acento(), 3);
        return;
      }
      break;
    case CE_TabBarTabLabel:
      if (const auto* t = qstyleoption_cast<const QStyleOptionTab*>(o)) {
        QStyleOptionTab rotulo = *t;
        // The focus frame came with the tab shape; with the flag left, Fusion would add its own.
        rotulo.state &= ~State_HasFocus;
        if (activo(o))
          rotulo.palette.setColor(QPalette::WindowText, t->state & State_Selected ? acento() : texto_secundario());
        return QProxyStyle::drawControl(cual, &rotulo, p, w);
      }
      break;
    case CE_Header:
      // The arrow stands above the title, which keeps the whole width of a narrow column.
      if (const auto* h = qstyleoption_cast<const QStyleOptionHeader*>(o); h && h->sortIndicator) {
        drawControl(CE_HeaderSection, h, p, w);
        QStyleOptionHeader titulo = *h;
        // Without a sort mark the base style keeps no room for the arrow beside the text. The mark
        // is put back afterwards, because CE_HeaderLabel takes its colour and the arrow its
        // direction from it.
        titulo.sortIndicator = QStyleOptionHeader::None;
        titulo.rect = subElementRect(SE_HeaderLabel, &titulo, w);
        titulo.sortIndicator = h->sortIndicator;
        drawControl(CE_HeaderLabel, &titulo, p, w);
        titulo.rect = {h->rect.center().x() - 5, h->rect.top() + 1, 10, 7};
        return drawPrimitive(PE_IndicatorHeaderArrow, &titulo, p, w);
      }
      break;
    case CE_HeaderSection:
    case CE_HeaderEmptyArea:
      p->fillRect(o->rect, encima(o) ? fondo() : superficie());
      p->fillRect(QRect(o->rect.left(), o->rect.bottom(), o->rect.width(), 1), borde());
      // The line between columns stops 7 pixels short at both ends, so it is 16 high in a header
      // of 30. The empty area after the last column has none.
      if (cual == CE_HeaderSection)
        p->fillRect(QRect(o->rect.right(), o->rect.top() + 7, 1, o->rect.height() - 14), borde());
      return;
    case CE_HeaderLabel:
      if (const auto* h = qstyleoption_cast<const QStyleOptionHeader*>(o)) {
        QStyleOptionHeader rotulo = *h;
        rotulo.palette.setColor(QPalette::ButtonText, h->sortIndicator ? acento() : texto_secundario());
        return QProxyStyle::drawControl(cual, &rotulo, p, w);
      }
      break;
    case CE_ProgressBarGroove:
      return caja(p, o->rect, borde(), QColor(), o->rect.height() / 2.0);
    case CE_ProgressBarContents:
      if (const auto* b = qstyleoption_cast<const QStyleOptionProgressBar*>(o)) {
        QRect r = b->rect;
        // Equal ends are Qt's sign for a bar without a known length. Otherwise 50 out of 0 to 200
        // fills a quarter; clamp turns a progress below the minimum, as after reset(), into no
        // width, and then nothing is drawn below.
        if (b->maximum > b->minimum) {
          const double hecho = double(b->progress - b->minimum) / (b->maximum - b->minimum);
          r.setWidth(int(r.width() * std::clamp(hecho, 0.0, 1.0)));
        } else {  // how long it takes is not known: a piece that wanders
          const int ancho = r.width() / 4;
          // The phase runs from 0 to 1 every 1.6 seconds by the clock, so no position is stored,
          // but the piece moves only when something repaints the bar. The cosine slows it at both
          // ends: in a bar 200 wide, a piece of 50 is at 0, then at 75 for phase 0.25 and at 150
          // for 0.5.
          const double fase = std::fmod(QDateTime::currentMSecsSinceEpoch() / 1600.0, 1.0);
          r = QRect(r.left() + int((r.width() - ancho) * (0.5 - 0.5 * std::cos(fase * 2 * M_PI))), r.top(), ancho,
                    r.height());
        }
        if (r.width() > 0) caja(p, r, acento(), QColor(), std::min(r.width(), r.height()) / 2.0);
        return;
      }
      break;
    default:
      break;
  }
  QProxyStyle::drawControl(cual, o, p, w);
}

void TEstilo::drawComplexControl(ComplexControl cual, const QStyleOptionComplex* o, QPainter* p, const QWidget* w) const
{
  if (const auto* c = qstyleoption_cast<const QStyleOptionComboBox*>(o); cual == CC_ComboBox && c) {
    if (c->frame) campo(p, o, false);
    // Asked through proxy(), so a style wrapped around this one can still move the arrow.
    flecha(p, proxy()->subControlRect(cual, o, SC_ComboBoxArrow, w), activo(o) ? texto_secundario() : borde());
    return;
  }
  if (const auto* g = qstyleoption_cast<const QStyleOptionGroupBox*>(o); cual == CC_GroupBox && g) {
    caja(p, g->rect, superficie(), borde(), 6);
    p->save();
    p->setFont(fuente(letra::destacada));
    drawItemText(p, proxy()->subControlRect(cual, o, SC_GroupBoxLabel, w),
                 Qt::AlignLeft | Qt::AlignVCenter | Qt::TextShowMnemonic, g->palette, activo(o), g->text,
                 QPalette::WindowText);
    p->restore();
    if (g->subControls & SC_GroupBoxCheckBox) {
      QStyleOptionButton caja_marca;
      // Copies just the common part of the option, where marca finds the state; the rectangle is
      // replaced next by that of the check box.
      caja_marca.QStyleOption::operator=(*o);
      caja_marca.rect = proxy()->subControlRect(cual, o, SC_GroupBoxCheckBox, w);
      marca(p, &caja_marca, false);
    }
    return;
  }
  if (const auto* b = qstyleoption_cast<const QStyleOptionSlider*>(o); cual == CC_ScrollBar && b)
    return barra_desplazamiento(p, b, proxy(), w);
  QProxyStyle::drawComplexControl(cual, o, p, w);
}
