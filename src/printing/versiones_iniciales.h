#pragma once
#include <QString>

// At start-up: a data folder without any version of a printed document, nor settings from before there were versions,
// gets the one that the program brings (resources/impresos), and uses it from then on.
void CrearVersionesIniciales();

inline const QString version_inicial = QStringLiteral("ENGLISH");

// A setting as the program brought it; `defecto` where it brought none, as for the versions of the user's own.
QString ValorInicialImpreso(const QString& seccion, const QString& clave, const QString& defecto);
