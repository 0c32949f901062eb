#pragma once
// One line of delimited text.

#include <QString>
#include <QStringList>

// Every field in double quotes, a quote inside doubled.
QString EscribirCamposDelimitados(const QStringList& campos, const QString& separador);
// Only what stands in double quotes counts, whatever stands between the fields.
QStringList LeerCamposEntreComillas(const QString& linea);
// Fields with or without quotes between separators.
QStringList LeerCamposDelimitados(const QString& linea, QChar separador);
