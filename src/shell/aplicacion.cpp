#include "shell/aplicacion.h"

#include "shell/UnitPrincipal.h"
#include "tables/sharing/bloqueos.h"

bool TAplicacion::notify(QObject* receptor, QEvent* evento)
{
  try {
    const TBloqueosDeSuceso bloqueos;
    return QApplication::notify(receptor, evento);
  } catch (...) {
    TFormPrincipal::MyExceptionHandler(std::current_exception());
    return true;
  }
}
