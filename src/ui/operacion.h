#pragma once
#include <QtWidgets>

// While the program works, windows are painted and the wait window lives on, but no click or key reaches a window and
// no timer reads tables in the middle of somebody else's pass.

void ProcesarMensajes();  // lets windows repaint; what the user does waits until the operation is over
void DescartarEntrada();  // forgets clicks and keys made meanwhile

// True while the hourglass or the wait window is up or messages are being processed inside an operation.
bool OperacionEnCurso();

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
