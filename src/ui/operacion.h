#pragma once
#include <QtWidgets>

// While the program works, windows are painted and the wait window lives on, but no click or key reaches a window and
// no timer reads tables in the middle of somebody else's pass.

void ProcesarMensajes();  // lets windows repaint; what the user does waits until the operation is over
void DescartarEntrada();  // forgets clicks and keys made meanwhile

// True inside those two. What runs then was brought by a timer or a posted event in the middle of somebody's work: a
// window opened there would let no input through, so TVentana::MostrarModal refuses it.
bool ProcesandoMensajes();

// True while the hourglass or the wait window is up or messages are being processed inside an operation.
bool OperacionEnCurso();

// In place of posted events and single shots that read tables or open windows: done after the present event, once no
// operation runs. Forgotten when its context goes.
void AlTerminarOperacion(QObject* contexto, std::function<void()> accion);
// The same, and not while another window, such as a question, is in front of this one. A question that opens between
// the press and the release of a button takes its click away: it waits for the end of it.
void AlQuedarDelante(QWidget* ventana, std::function<void()> accion, bool pregunta = false);
// For tips: once the user has done nothing for a moment, or the tip would swallow his figures and clicks.
void AlHaberCalma(QWidget* ventana, std::function<void()> accion);
// The same, once the user sees the window.
void AlVerse(QDialog* ventana, std::function<void()> accion);

// Whether a window may read its tables anew by itself: no other modal window, no operation, and nothing done by the
// user for that many hundredths of a second.
bool PuedeRefrescar(const QWidget* ventana, int calma);

// A timer whose work never runs inside an operation: it is put off until the program is idle.
class TTemporizador : public QObject
{
  Q_OBJECT
public:
  TTemporizador(int milisegundos, std::function<void()> accion, QObject* padre = nullptr);
  void Empezar();
  void Parar();

private:
  void Toca();
  QTimer m_reloj;
  int m_intervalo;
  std::function<void()> m_accion;
};
