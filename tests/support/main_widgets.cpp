#include <gtest/gtest.h>

#include <QApplication>

#include "common/Txt.h"
#include "support/entorno.h"
#include "ui/estilo.h"

int main(int argc, char** argv)
{
  PrepararEntorno();
  if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication app(argc, argv);
  inicializar_txt();
  AplicarEstilo(app);
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
