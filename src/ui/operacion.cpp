#include "ui/operacion.h"

#include "common/Txt.h"
#include "tables/dialogos.h"

namespace
{
int procesando = 0;

class TFiltroEntrada : public QObject
{
  bool eventFilter(QObject*, QEvent* evento) override
  {
    switch (evento->type()) {
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick:
      case QEvent::KeyPress:
      case QEvent::Shortcut:
      case QEvent::ShortcutOverride:
      case QEvent::Wheel:
      case QEvent::TouchBegin:
        return true;
      default:
        return false;
    }
  }
};

// Closing a window is no input to Qt, yet it must wait as well.
class TFiltroCierre : public QObject
{
  bool eventFilter(QObject*, QEvent* evento) override
  {
    if (!procesando || !evento->spontaneous() || evento->type() != QEvent::Close) return false;
    evento->ignore();
    return true;
  }
};
}

void ProcesarMensajes()
{
  static auto* filtro = new TFiltroCierre;
  qApp->installEventFilter(filtro);  // once more does no harm
  procesando++;
  QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
  procesando--;
}

void DescartarEntrada()
{
  TFiltroEntrada filtro;
  qApp->installEventFilter(&filtro);
  procesando++;
  QCoreApplication::processEvents();
  procesando--;
}

bool OperacionEnCurso()
{
  return procesando || inicio_espera || ventana_espera_visible || espere_en_curso;
}

TTemporizador::TTemporizador(int milisegundos, std::function<void()> accion, QObject* padre)
    : QObject(padre), m_intervalo(milisegundos), m_accion(std::move(accion))
{
  m_reloj.setSingleShot(true);
  connect(&m_reloj, &QTimer::timeout, this, &TTemporizador::Toca);
}

void TTemporizador::Empezar()
{
  m_reloj.start(m_intervalo);
}
void TTemporizador::Parar()
{
  m_reloj.stop();
}

void TTemporizador::Toca()
{
  if (OperacionEnCurso()) return m_reloj.start(std::min(m_intervalo, 500));
  m_accion();
  m_reloj.start(m_intervalo);
}
