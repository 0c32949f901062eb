#include "ui/cubos.h"

#include "common/Txt.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

static constexpr int PUNTOS = 17;

void cuerpo_generar_cubo(tcuerpo& cuerpo, bool con_punta)
{
  static constexpr double CUBO[8][3] = {{0, 0, 0},   {100, 0, 0},   {100, 100, 0},   {0, 100, 0},
                                        {0, 0, 100}, {100, 0, 100}, {100, 100, 100}, {0, 100, 100}};
  for (size_t i = 0; i < 8; i++) cuerpo[i] = {CUBO[i][0], CUBO[i][1], CUBO[i][2]};
  const double x = con_punta ? 35 : 20, arriba = con_punta ? -65 : -100, abajo = con_punta ? -35 : -40;
  constexpr double z[2] = {20, 80};
  for (size_t cara = 0; cara < 2; cara++) {
    const size_t i = 8 + 4 * cara;
    cuerpo[i] = {x, arriba, z[cara]};
    cuerpo[i + 1] = {100 - x, arriba, z[cara]};
    cuerpo[i + 2] = {100, abajo, cara * 100.0};
    cuerpo[i + 3] = {0, abajo, cara * 100.0};
  }
  cuerpo[16] = {50, con_punta ? -115.0 : -40.0, 50};
}

void desplazar_cuerpo(tcuerpo& cuerpo, int puntos, double dx, double dy, double dz)
{
  for (size_t i = 0; i < size_t(std::min(puntos, 40)); i++)
    cuerpo[i] = {cuerpo[i][0] + dx, cuerpo[i][1] + dy, cuerpo[i][2] + dz};
}

void cuerpo_escalar(tcuerpo& cuerpo, int puntos, double fx, double fy, double fz)
{
  for (size_t i = 0; i < size_t(std::min(puntos, 40)); i++)
    cuerpo[i] = {cuerpo[i][0] * fx, cuerpo[i][1] * fy, cuerpo[i][2] * fz};
}

void girar_cuerpo(tcuerpo& cuerpo, int puntos, double a, double b, double c)
{
  const auto girar = [](double& u, double& v, double angulo) {
    const double u0 = u;
    u = u0 * std::cos(angulo) - v * std::sin(angulo);
    v = u0 * std::sin(angulo) + v * std::cos(angulo);
  };
  for (size_t i = 0; i < size_t(std::min(puntos, 40)); i++) {
    girar(cuerpo[i][1], cuerpo[i][2], c);
    girar(cuerpo[i][2], cuerpo[i][0], b);
    girar(cuerpo[i][0], cuerpo[i][1], a);
  }
}

void cuerpo_poner_perspectiva(tcuerpo& cuerpo, int puntos, double distancia)
{
  constexpr double limite = 2147483647;
  for (size_t i = 0; i < size_t(std::min(puntos, 40)); i++) {
    const double f = 1 - cuerpo[i][2] / distancia;
    for (size_t eje = 0; eje < 2; eje++) cuerpo[i][eje] = std::clamp(cuerpo[i][eje] / f, -limite, limite);
  }
}

TCubos::TCubos(QWidget* padre) : QWidget(padre)
{
  cuerpo_generar_cubo(m_base[0], false);
  desplazar_cuerpo(m_base[0], PUNTOS, -50, -50, -50);
  cuerpo_generar_cubo(m_base[1], true);
  desplazar_cuerpo(m_base[1], PUNTOS, -170, -50, -50);
  for (tcuerpo& base : m_base) cuerpo_escalar(base, PUNTOS, 0.5, 0.5, 0.5);
  setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

// The first two showings on a workstation begin with the same, well chosen pose.
void TCubos::showEvent(QShowEvent*)
{
  const int veces = std::max(1, textoae(var_read_local("Splash.cfg", "VECES_ANIMACION_CUBOS")));
  m_fase = veces <= 2 ? 280384 : QRandomGenerator::global()->bounded(1000000000);
  var_write_local("Splash.cfg", "VECES_ANIMACION_CUBOS", QString::number(veces + 1));
  m_reloj.start();
  m_ritmo.start(33, this);
}

void TCubos::timerEvent(QTimerEvent*)
{
  if (!isVisible()) return m_ritmo.stop();
  // The pace holds however rarely the work lets the window be painted, but the figure never leaps.
  m_fase += std::min(8.75, 3.5 * double(m_reloj.restart()) / 33);
  update();
}

void TCubos::paintEvent(QPaintEvent*)
{
  QPainter pintor(this);
  pintor.setRenderHint(QPainter::Antialiasing);
  const double lado = std::min(width(), height());
  pintor.translate(width() / 2.0, height() / 2.0);
  pintor.scale(lado / 200, lado / 200);
  const double t = m_fase;
  tcuerpo cuerpos[2] = {m_base[0], m_base[1]};
  const double dx[2] = {70.54, 50.54}, dy[2] = {120, 150}, dz[2] = {176.66, 156.66};
  double fondo[2] = {};
  for (size_t i = 0; i < 2; i++) {
    girar_cuerpo(cuerpos[i], PUNTOS, t / 103.3223, t / 154.44432, t / 192.344343);
    desplazar_cuerpo(cuerpos[i], PUNTOS, std::sin(t / dx[i]) * 95 / 4, std::sin(t / dy[i]) * 55 / 4,
                     std::sin(t / dz[i]) * 621 / 4);
    for (size_t p = 0; p < 8; p++) fondo[i] += cuerpos[i][p][2] / 8;
  }
  const size_t lejos = fondo[0] < fondo[1] ? 0 : 1;
  for (const size_t i : {lejos, 1 - lejos})
    Dibujar(pintor, cuerpos[i], i == 0 ? estilo::acento() : colores_lista[5], i == 1);
}

void TCubos::Dibujar(QPainter& pintor, const tcuerpo& cuerpo, const QColor& color, bool con_punta) const
{
  static constexpr int ARISTAS[][2] = {{0, 1},   {1, 2},   {2, 3},   {3, 0},   {4, 5},   {5, 6},   {6, 7},
                                       {7, 4},   {0, 4},   {1, 5},   {2, 6},   {3, 7},   {8, 9},   {9, 10},
                                       {10, 11}, {11, 8},  {12, 13}, {13, 14}, {14, 15}, {15, 12}, {8, 12},
                                       {9, 13},  {10, 14}, {11, 15}, {16, 8},  {16, 9},  {16, 12}, {16, 13}};
  const auto punto = [&](int i) {
    const auto& p = cuerpo[size_t(i)];
    const double f = 1 / (1 - std::min(p[2], 250.0) / 260);
    return QPointF(f * p[0] + 18, f * p[1] * 0.75);
  };
  double fondo = 0;
  for (size_t i = 0; i < 8; i++) fondo += cuerpo[i][2] / 8;
  const double cerca = std::clamp((fondo + 200) / 400, 0.0, 1.0);
  pintor.setPen(QPen(color, 1.4 + 2 * cerca, Qt::SolidLine, Qt::RoundCap));
  const int aristas = con_punta ? 28 : 24;
  for (int i = 0; i < aristas; i++) pintor.drawLine(punto(ARISTAS[i][0]), punto(ARISTAS[i][1]));
  pintor.setBrush(estilo::superficie());
  const double radio = 2 + 2.5 * cerca;
  for (int i = 0; i < (con_punta ? 17 : 16); i++) pintor.drawEllipse(punto(i), radio, radio);
}
