#pragma once
#include <QtWidgets>

// Two wireframe bodies that turn and drift about each other: the drawing of the wait window and the splash.

using tcuerpo = std::array<std::array<double, 3>, 40>;  // points: x, y, z

void cuerpo_generar_cubo(tcuerpo& cuerpo, bool con_punta);
void desplazar_cuerpo(tcuerpo& cuerpo, int puntos, double dx, double dy, double dz);
void cuerpo_escalar(tcuerpo& cuerpo, int puntos, double fx, double fy, double fz);
void girar_cuerpo(tcuerpo& cuerpo, int puntos, double a, double b, double c);  // radians, about z, y and x
void cuerpo_poner_perspectiva(tcuerpo& cuerpo, int puntos, double distancia);

class TCubos : public QWidget
{
public:
  explicit TCubos(QWidget* padre = nullptr);
  QSize sizeHint() const override { return QSize(112, 112); }

protected:
  void paintEvent(QPaintEvent* evento) override;
  void showEvent(QShowEvent* evento) override;
  void timerEvent(QTimerEvent* evento) override;

private:
  void Dibujar(QPainter& pintor, const tcuerpo& cuerpo, const QColor& color, bool con_punta) const;

  tcuerpo m_base[2]{};
  double m_fase = 0;
  QElapsedTimer m_reloj;
  QBasicTimer m_ritmo;
};
