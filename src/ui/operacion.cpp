/*
 * Keeps user input and running operations out of each other's way. While an operation pumps
 * events, a shared counter marks the program as busy and event filters hold back or swallow input.
 * Work that must wait is given to a polling timer, which tests a condition and runs the action
 * once it holds: no operation running, no foreign modal window, or a user who has been quiet for a
 * while. The repeating timer at the end obeys the same busy test.
 */
#include "ui/operacion.h"

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/interfaz.h"

namespace
{
// A count and not a flag, because an event handled while pumping may pump again.
int procesando = 0;
constexpr int MILISEGUNDOS_CALMA = 800;

// When the user last did something with keys or mouse, in whatever window.
class TOidoUsuario : public QObject
{
public:
  TOidoUsuario() : QObject(qApp) { qApp->installEventFilter(this); }
  // Without any input so far it reports a very long quiet, so nothing waits for a first key press.
  qint64 desde_lo_ultimo() const { return m_ultima.isValid() ? m_ultima.elapsed() : std::numeric_limits<int>::max(); }

private:
  bool eventFilter(QObject*, QEvent* evento) override
  {
    switch (evento->type()) {
      case QEvent::KeyPress:
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonRelease:
      case QEvent::MouseMove:  // on its way to the next click
        m_ultima.start();
        break;
      default:
        break;
    }
    return false;
  }
  QElapsedTimer m_ultima;
};

qint64 desde_lo_ultimo()
{
  // The listener belongs to qApp and dies with it; the QPointer then turns null instead of
  // dangling.
  static QPointer<TOidoUsuario> oido;
  if (!oido) oido = new TOidoUsuario;
  return oido->desde_lo_ultimo();
}

bool hay_calma()
{
  const bool pulsando = QGuiApplication::mouseButtons() != Qt::NoButton;
  return !OperacionEnCurso() && !pulsando && desde_lo_ultimo() > MILISEGUNDOS_CALMA;
}

void esperar_a(const std::function<bool()>& momento, QObject* contexto, const std::function<void()>& accion, int espera)
{
  // Even if the moment has already come, the action runs from the event loop and not inside this
  // call. The timer is tied to contexto, so destroying that object also drops the action.
  QTimer::singleShot(espera, contexto, [=] {
    if (momento()) return accion();
    esperar_a(momento, contexto, accion, 100);
  });
}

class TFiltroEntrada : public QObject
{
  bool eventFilter(QObject* objeto, QEvent* evento) override
  {
    switch (evento->type()) {
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick:
        m_pulsado = true;
        return true;
      // m_pulsado tells two releases apart: one whose press was swallowed here is swallowed too,
      // one without such a press is copied and sent later. The copy is needed because the event
      // does not outlive this call.
      case QEvent::MouseButtonRelease:
        // The end of a click that began before the operation: it counts, once that is over.
        if (!std::exchange(m_pulsado, false))
          AlTerminarOperacion(objeto, [objeto, fin = std::shared_ptr<QEvent>(evento->clone())] {
            QCoreApplication::sendEvent(objeto, fin.get());
          });
        return true;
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
  bool m_pulsado = false;
};

// Closing a window is no input to Qt, yet it must wait as well.
class TFiltroCierre : public QObject
{
  bool eventFilter(QObject*, QEvent* evento) override
  {
    // Only closing requests from the window system are refused; close() called by the program
    // still works.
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
  // Input is not lost: Qt keeps it queued until events are processed without this flag.
  QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
  procesando--;
}

void DescartarEntrada()
{
  // Being local, the filter stops working when the function returns. Input queued during
  // ProcesarMensajes is delivered to it here and discarded.
  TFiltroEntrada filtro;
  qApp->installEventFilter(&filtro);
  // Also keeps the releases put off by the filter waiting until this call is over.
  procesando++;
  QCoreApplication::processEvents();
  procesando--;
}

bool ProcesandoMensajes()
{
  return procesando > 0;
}

bool OperacionEnCurso()
{
  return procesando || inicio_espera || ventana_espera_visible || espere_en_curso;
}

void AlTerminarOperacion(QObject* contexto, std::function<void()> accion)
{
  esperar_a([] { return !OperacionEnCurso(); }, contexto, accion, 0);
}

void AlQuedarDelante(QWidget* ventana, std::function<void()> accion, bool pregunta)
{
  const auto momento = [ventana, pregunta] {
    const QWidget* modal = QApplication::activeModalWidget();
    const bool pulsando = pregunta && QGuiApplication::mouseButtons() != Qt::NoButton;
    // A modal window blocks the action unless it is the window's own; a question also waits until
    // no mouse button is down.
    return !OperacionEnCurso() && (!modal || modal == ventana->window()) && !pulsando;
  };
  esperar_a(momento, ventana, accion, 0);
}

static bool en_calma(const QWidget* ventana)
{
  return ventana->isActiveWindow() && hay_calma();
}

void AlHaberCalma(QWidget* ventana, std::function<void()> accion)
{
  desde_lo_ultimo();  // listens from now on
  esperar_a([ventana] { return en_calma(ventana); }, ventana, accion, 0);
}

void AlVerse(QDialog* ventana, std::function<void()> accion)
{
  desde_lo_ultimo();  // listens from now on
  // Stands for the wait itself: as the context of both connection and timer, its deletion when the
  // dialog finishes cancels whatever is still pending.
  auto* espera = new QObject(ventana);
  QObject::connect(ventana, &QDialog::finished, espera, &QObject::deleteLater);
  QObject::connect(qApp, &QGuiApplication::focusWindowChanged, espera,
                   [ventana, espera, accion](const QWindow* activa) {
                     if (!activa || activa != ventana->windowHandle()) return;
                     // Later focus changes must not start a second wait for the same action.
                     QObject::disconnect(qApp, nullptr, espera, nullptr);
                     const auto momento = [ventana] { return en_calma(ventana); };
                     const auto una_vez = [=] {
                       espera->deleteLater();
                       accion();
                     };
                     esperar_a(momento, espera, una_vez, 0);
                   });
}

bool PuedeRefrescar(const QWidget* ventana, int calma)
{
  const QWidget* modal = QApplication::activeModalWidget();
  const int ahora = tiempo_sistema_n();  // begins anew at midnight
  // The absolute value matters after midnight, when the difference turns negative and would
  // otherwise block refreshing. The last test is in milliseconds, so a calma of 50 asks for more
  // than 500 ms without input.
  return (!modal || modal == ventana) && !OperacionEnCurso() && std::abs(ahora - tiempo_ultimo_paso) > calma &&
         std::abs(ahora - momento_ultimo_over) > calma && desde_lo_ultimo() > calma * 10;
}

TTemporizador::TTemporizador(int milisegundos, std::function<void()> accion, QObject* padre)
    : QObject(padre), m_intervalo(milisegundos), m_accion(std::move(accion))
{
  // Started again only after each action, so the interval counts from its end and slow actions do
  // not pile up.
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
  // While busy it asks again after at most 500 ms: an interval of 60000 is not waited out once
  // more, one of 200 stays 200.
  if (OperacionEnCurso()) return m_reloj.start(std::min(m_intervalo, 500));
  const auto otra_vez = qScopeGuard([this] { m_reloj.start(m_intervalo); });  // also after a failure of the disk
  m_accion();
}
