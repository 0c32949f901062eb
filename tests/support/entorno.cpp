#include "entorno.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include <memory>

#include "common/traza.h"

namespace
{
std::unique_ptr<QTemporaryDir> carpeta;
}

QString CarpetaPuestoNueva()
{
  auto nueva = std::make_unique<QTemporaryDir>();
  if (!nueva->isValid()) qFatal("no temporary folder");
  qputenv("QUORVEX_PUESTO", nueva->path().toUtf8());
  QDir::setCurrent(nueva->path());
  carpeta = std::move(nueva);
  return carpeta->path();
}

void PrepararEntorno()
{
  qputenv("QUORVEX_RECURSOS", QUORVEX_SOURCE_RESOURCES);
  // A misspelt control or part, or a window opened in the middle of an operation.
  oyente_traza = [](const QString& mensaje) {
    for (const char* falta : {"Eve control ", "Eve 43842 ", "Eve modal ", "Eve enlace "})
      if (mensaje.startsWith(QLatin1String(falta))) ADD_FAILURE() << mensaje.toStdString();
  };
  CarpetaPuestoNueva();
}
