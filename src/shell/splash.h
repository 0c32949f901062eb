#pragma once
#include <QtWidgets>

// What is seen while the data are opened.
class TSplash : public QSplashScreen
{
  Q_OBJECT
public:
  TSplash();
  void Paso(double fraccion, const QString& texto);

protected:
  void drawContents(QPainter* pintor) override;

private:
  double m_fraccion = 0;
  QString m_texto;
  QElapsedTimer m_pintado;
};
