#pragma once
#include <QHash>

#include "ui/lista.h"

// What lists of articles, movements and orders show of a supplier's card when asked for more. Each card is read once.
class TDatosProveedor
{
public:
  static QList<TColumna> Columnas();
  const QStringList& Leer(const QString& codigo);  // a text for each column

private:
  QHash<QString, QStringList> m_proveedores;
};
