#pragma once
#include <QCoreApplication>
#include <utility>

// A window that is kept all session, from the first time that it is needed. It goes before the application, whose fonts
// and screens it needs.
template <class T, class... Datos>
T& VentanaSesion(T*& ventana, Datos&&... datos)
{
  if (!ventana) {
    ventana = new T(std::forward<Datos>(datos)...);
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, ventana,
                     [&ventana] { delete std::exchange(ventana, nullptr); });
  }
  return *ventana;
}
