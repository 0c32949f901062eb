#pragma once
// Numbers to texts and back, and the keys that sort as numbers do.
#include <QString>

#include "common/formatos.h"

QString enteroat(qint64 n);
QString enteroat_ceros(int n, int ancho);
// Trailing zeros removed: realat(0, 2, 1.5) is "1,5".
QString realat(int ancho, int decimales, double x);
QString realat_ceros(int ancho, int decimales, double x);
QString realat_subtotal(double x);
QString realat_total(double x);
QString realat_precio_unitario(double x);
QString realat_precio_unitario_dejando_decimales(double x);
QString realat_limpio(double x);
QString realat_limpio_separador(double x);
QString realat_significativos(int significativos, int maximo_decimales, double x);
QString porcentaje_limpio(double porcentaje, double base);
// A stored number with the decimal separator of the company: records hold points too, from imports and elder settings.
QString con_separador_decimal(const QString& numero);
// For display only: a text with thousands separators does not read back.
QString texto_numero_a_puntos(const QString& numero);
QString texto_numero_a_la_derecha(const QString& numero, int ancho, int decimales);
QString NumeroPulgadasAFraccional(double pulgadas);

// Any text a user may type: "1,5", "1.5", "2-3/4", "1:30", "12%". What cannot be read is 0.
double textoan(const QString& texto);
double textoan_sufijos(const QString& texto);
double textoan_o_porcentaje(const QString& texto);
int textoae(const QString& texto);
double real_total(double x);
// A sum of quantities. Pounds and feet are rounded when they are stored, so that what is nothing may be off by a hair.
double suma_cantidades(double x);

QString texto_complementario(const QString& texto);
QString texto_numero_complementario(const QString& numero);

double signo(double x);
int minimo(int a, int b);
int maximo(int a, int b);
void swapr(double& a, double& b);
void swape(int& a, int& b);
void campana();
