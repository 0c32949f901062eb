#include <gtest/gtest.h>

#include <QCoreApplication>

#include "support/entorno.h"

int main(int argc, char** argv)
{
  PrepararEntorno();
  QCoreApplication app(argc, argv);
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
