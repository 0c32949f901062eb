#include "ui/series.h"

#include "common/Txt.h"

namespace ui
{
QStringList Serie(const QString& serie)
{
  QStringList lista;
  for (const QString& tramo : serie.split(u' ', Qt::SkipEmptyParts)) {
    const QStringList limites = tramo.split(u':');
    const double desde = limites[0].toDouble(), hasta = limites.size() > 1 ? limites[1].toDouble() : desde;
    const double paso = limites.size() > 2 ? limites[2].toDouble() : 1;
    for (int i = 0; desde + i * paso < hasta + paso / 2; i++) lista << realat(0, 4, desde + i * paso);
  }
  return lista;
}

QStringList Serie(const QString& primera, const QString& serie)
{
  return QStringList{primera} + Serie(serie);
}
}
