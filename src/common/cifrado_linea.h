#pragma once
#include <QString>

// Reversible scrambling of short secrets where they are stored as text. It hides them from a glance, no more.
QString s_encriptar_linea(const QString& texto);  // same length, any byte
QString s_desencriptar_linea(const QString& texto);
QString s_encriptar_linea_letras(const QString& texto);  // two capital letters a character
QString s_desencriptar_linea_letras(const QString& texto);
bool todo_letras(const QString& texto);
