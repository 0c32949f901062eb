#pragma once
#include <QString>
#include <ostream>

// Texts of failed expectations are shown as texts.
inline void PrintTo(const QString& texto, std::ostream* salida)
{
  *salida << '"' << texto.toStdString() << '"';
}
