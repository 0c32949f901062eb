#pragma once
// What stands inside a part: letters, items name(value), and values between bars.

#include "tables/tipos.h"

// Puts letters in front when they are missing, or takes them out.
QString ActualizarAtributo(const QString& texto, const QString& letras, bool poner);
// False, and the text stays, when the result would be longer than a part holds.
bool reemplazar_parametro_funcion(QString& texto, const QString& nombre, const QString& valor);
void borrar_parametro_funcion(QString& texto, const QString& nombre);
QString leer_parametro_funcion(const QString& texto, const QString& nombre);  // by its whole name

// A part by its name, or something inside it: "Atributos:R" is its letter R, as S or N; "Caracteristicas(tmp)" its item
// tmp; "Margenes/2" the second of its values between bars.
QString leer_en_parte(const tvalor& v, trelacion r, const QString& parte);
bool escribir_en_parte(tvalor& v, trelacion r, const QString& parte, const QString& texto);
