#pragma once
#include <QString>

// A number with the separators of a document, which may be other than the program's own.
QString texto_numero_con_separadores(const QString& numero, const QString& millares, const QString& decimal);
