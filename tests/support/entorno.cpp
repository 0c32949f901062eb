#include "entorno.h"

#include <QDir>
#include <QTemporaryDir>

#include <memory>

namespace {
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
  CarpetaPuestoNueva();
}
