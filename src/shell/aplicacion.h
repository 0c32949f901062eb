#pragma once
#include <QApplication>

// The application: whatever an event throws ends at the main window's handler, and the program goes on.
class TAplicacion : public QApplication
{
public:
  using QApplication::QApplication;
  bool notify(QObject* receptor, QEvent* evento) override;
};
