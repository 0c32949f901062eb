#include "common/formatos.h"

QString separador_decimal = QStringLiteral(",");
QString separador_millares = QStringLiteral(".");
int decimales_totales = 2;
int decimales_subtotales = 2;
int decimales_precio_unitario = 4;

QString simbolo_moneda_primaria = QStringLiteral("€");
bool prefijo_simbolo = false;
bool espacio_simbolo = true;
QString nombre_centimos = QStringLiteral("cents");

bool medidas_pulgadas = false;
bool medidas_usa = false;
