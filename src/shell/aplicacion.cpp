#include "shell/aplicacion.h"

#include "shell/UnitPrincipal.h"

bool TAplicacion::notify(QObject* receptor, QEvent* evento)
{
  try {
    return QApplication::notify(receptor, evento);
  } catch (...) {
    TFormPrincipal::MyExceptionHandler(std::current_exception());
    return true;
  }
}
