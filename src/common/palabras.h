#pragma once
// Numbers and amounts in words, plurals and genders.
#include <QString>

// `forma`: 1 "uno", 2 "un" (before a noun), any other "una".
QString entero_a_letras(int n, int forma);
QString importe_a_letras(int forma, const QString& moneda, const QString& centimos, double importe);

QString componer_singular_plural(const QString& nombre, double cantidad);
QString componer_singular_plural_indicado(const QString& singular, const QString& plural, double cantidad);
QString texto_con_numero(const QString& palabra, double cantidad);

bool es_femenino(const QString& titulo);
bool es_plural(const QString& titulo);
bool es_vocal(QChar caracter);
QString plural(const QString& titulo);
