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
// How the quotes of its fields stand. ABIERTAS: the last one goes on in the next line. SUELTAS: text follows a closing
// quote, so that they are no quotes around fields.
enum class TComillas { CERRADAS, ABIERTAS, SUELTAS };
TComillas ComillasDe(const QString& linea, QChar separador);
