/*
 * Replaces parts of a Qt style: some overrides give sizes and places, others paint. Widgets lay
 * themselves out and find the part under the mouse by the former, so measures and painting must
 * change together.
 */
#pragma once
#include <QtWidgets>

// How controls are drawn: flat, light, rounded, with a visible focus.
class TEstilo : public QProxyStyle
{
  Q_OBJECT
public:
  TEstilo();

  int pixelMetric(PixelMetric medida, const QStyleOption* opcion, const QWidget* control) const override;
  int styleHint(StyleHint consejo, const QStyleOption* opcion, const QWidget* control,
                QStyleHintReturn* datos) const override;
  QSize sizeFromContents(ContentsType tipo, const QStyleOption* opcion, const QSize& contenido,
                         const QWidget* control) const override;
  QRect subControlRect(ComplexControl cual, const QStyleOptionComplex* opcion, SubControl parte,
                       const QWidget* control) const override;
  QRect subElementRect(SubElement parte, const QStyleOption* opcion, const QWidget* control) const override;
  void drawPrimitive(PrimitiveElement cual, const QStyleOption* opcion, QPainter* pintor,
                     const QWidget* control) const override;
  void drawControl(ControlElement cual, const QStyleOption* opcion, QPainter* pintor,
                   const QWidget* control) const override;
  void drawComplexControl(ComplexControl cual, const QStyleOptionComplex* opcion, QPainter* pintor,
                          const QWidget* control) const override;
  // Qt calls this for a widget when the style takes it on, normally before it is first shown.
  // Overriding one overload hides the others of that name, so the using declaration keeps those
  // for palette and application callable.
  void polish(QWidget* control) override;
  using QProxyStyle::polish;
};
