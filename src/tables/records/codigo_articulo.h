#pragma once
// What the code of a paper tells about it: PEM90-70 is an EST. MATE of 90 grams, 70x100.

#include <QtCore>

// Parts of ar and their values; none when the code tells nothing.
QList<std::pair<QString, QString>> PartesDesdeCodigoArticulo(const QString& codigo);
