#pragma once
// How numbers, money and measures are written. Set when the configuration is read, and constant from then on.
#include <QString>

extern QString separador_decimal;
extern QString separador_millares;
extern int decimales_totales;
extern int decimales_subtotales;
extern int decimales_precio_unitario;

extern QString simbolo_moneda_primaria;
extern bool prefijo_simbolo;  // the symbol stands before the amount
extern bool espacio_simbolo;  // with a blank between them
extern QString nombre_centimos;

extern bool medidas_pulgadas;  // sizes are shown in inches and feet; stored values stay metric
extern bool medidas_usa;       // weights are shown in pounds
