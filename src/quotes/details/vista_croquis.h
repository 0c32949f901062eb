#pragma once
#include <QtWidgets>

#include "printing/printing.h"

// A sketch on the screen, drawn for its size. A click opens it larger.
class TVistaCroquis : public QWidget
{
  Q_OBJECT
public:
  explicit TVistaCroquis(const QString& nombre, const QSize& tamano);
  void Poner(const TCroquis& croquis);
  const TCroquis& Croquis() const { return m_croquis; }

Q_SIGNALS:
  void Pulsada();

protected:
  void paintEvent(QPaintEvent* evento) override;
  void mouseReleaseEvent(QMouseEvent* evento) override;

private:
  TCroquis m_croquis;
};
