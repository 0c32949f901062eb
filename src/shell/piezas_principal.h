#pragma once
#include <QtWidgets>

#include "shell/estado_empresa.h"

// The parts that only the main window is made of.

// A white card with a heading. Its icon tells the group; the badge beside the title, what was worked with last.
class TTarjetaGrupo : public QFrame
{
  Q_OBJECT
public:
  TTarjetaGrupo(const QString& nombre, const QString& titulo, const QString& icono);
  QVBoxLayout* Contenido() const { return m_contenido; }
  QLabel* Icono() const { return m_icono; }
  QHBoxLayout* Cabecera() const { return m_cabecera; }
  void PonerInsignia(const QString& texto);
  void PonerAlLado(QWidget* control);  // beside heading and content

protected:
  void paintEvent(QPaintEvent* evento) override;

private:
  QHBoxLayout* m_todo;
  QVBoxLayout* m_contenido;
  QHBoxLayout* m_cabecera;
  QLabel *m_icono, *m_insignia;
};

// A number with its caption. It can be clicked when something lies behind it.
class TCifra : public QAbstractButton
{
  Q_OBJECT
public:
  TCifra(const QString& nombre, const QString& rotulo);
  void PonerCifra(const QString& cifra);
  void PonerAbrible(bool si);
  QSize sizeHint() const override;

protected:
  void paintEvent(QPaintEvent* evento) override;

private:
  QString m_cifra;
};

// Billing by month as bars; each tells its amount.
class TGraficoMeses : public QAbstractButton
{
  Q_OBJECT
public:
  explicit TGraficoMeses(const QString& nombre);
  void PonerMeses(const QList<tmes_facturado>& meses);
  void PonerAbrible(bool si);
  QSize sizeHint() const override;

protected:
  void paintEvent(QPaintEvent* evento) override;
  bool event(QEvent* evento) override;

private:
  QRectF Columna(int mes) const;
  QList<tmes_facturado> m_meses;
};

// The ground of the main window: four quiet gradients, one of which the user chooses. Its light wanders slowly.
class TFondo : public QWidget
{
  Q_OBJECT
public:
  static constexpr int numero_fondos = 4;
  using QWidget::QWidget;
  void PonerFondo(int fondo);  // 1 to 4
  int Fondo() const { return m_fondo; }
  void Mover();

protected:
  void paintEvent(QPaintEvent* evento) override;

private:
  int m_fondo = 1;
  double m_angulo = 0;
};
