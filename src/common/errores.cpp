#include "common/errores.h"

#if __has_include(<execinfo.h>)
#include <execinfo.h>
#define QUORVEX_PILA 1
#endif

ErrorPrograma::ErrorPrograma(const QString& mensaje) : mensaje_(mensaje), utf8_(mensaje.toUtf8())
{
#ifdef QUORVEX_PILA
  marcos_.resize(64);
  marcos_.resize(backtrace(marcos_.data(), int(marcos_.size())));
#endif
}

QStringList ErrorPrograma::pila() const
{
  QStringList lineas;
#ifdef QUORVEX_PILA
  if (char** nombres = backtrace_symbols(marcos_.data(), int(marcos_.size()))) {
    for (size_t i = 0; i < marcos_.size(); ++i) lineas += QString::fromLocal8Bit(nombres[i]);
    free(nombres);
  }
#endif
  return lineas;
}
