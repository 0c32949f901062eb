#include "shell/aplicacion.h"

#include "shell/UnitPrincipal.h"
#include "tables/sharing/bloqueos.h"

bool TAplicacion::notify(QObject* receptor, QEvent* evento)
{
  try {
    const TBloqueosDeSuceso bloqueos;
    const bool tratado = QApplication::notify(receptor, evento);
    bloqueos.terminar();
    return tratado;
  } catch (...) {
    TFormPrincipal::MyExceptionHandler(std::current_exception());
    return true;
  }
}
