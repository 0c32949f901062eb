#pragma once
// The raw port of a text printer: bytes go to it as they are.

#include <QtCore>

class TPuertoImpresora
{
public:
  ~TPuertoImpresora();
  // "LPT1" is the first parallel or USB printer; without one, the system's default printer takes the bytes. Any other
  // name is that of a device.
  bool abrir(const QString& puerto);
  bool escribir(const QByteArray& bytes);
  bool cerrar();

private:
  std::unique_ptr<QIODevice> m_salida;
};
