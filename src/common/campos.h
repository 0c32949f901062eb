#pragma once
// Fields between delimiter characters. "*" stands for no delimiter; positions count from 1.
#include <QString>

// The field after the next `inicio` at or after `posicion`, up to `fin`; the position moves past it.
void coger(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion);
void coger_string(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion);
QString coger_funcion(const QString& texto, QChar inicio, QChar fin);
QString coger_funcion_string(const QString& texto, QChar inicio, QChar fin);

// The same, with `inicio` searched backwards from the position.
void coger_por_la_derecha(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion);
QString coger_funcion_por_la_derecha(const QString& texto, QChar inicio, QChar fin);

QString coger_n(const QString& texto, int primera, int ultima);  // long
QString coger_parametro_funcion(const QString& texto, const QString& nombre);
QString coger_valor_variable_string(const QString& texto, const QString& nombre);
