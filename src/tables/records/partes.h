#pragma once
// Parts of a record by name, and the checks of a typed value.

#include "tables/tipos.h"

// A loop over many records asks for the number once and then uses v.texto(number).
int indice_parte_relacion_por_nombre(trelacion r, const QString& parte);

void r_lvp_por_nombre(const tvalor& v, trelacion r, const QString& parte, QString& texto, bool& ok);
void r_evp_por_nombre(tvalor& v, trelacion r, const QString& parte, const QString& texto, bool& ok);
void r_evp_por_indice(tvalor& v, trelacion r, int parte, const QString& texto, bool& ok);
// The same where a missing part needs no answer of its own: empty text, false.
QString r_lvp_por_nombre(const tvalor& v, trelacion r, const QString& parte);
bool r_evp_por_nombre(tvalor& v, trelacion r, const QString& parte, const QString& texto);

bool entero_valido(QString& texto);
bool rheal_valido(const QString& texto);
bool rheal_valido_o_sufijo(const QString& texto);
bool mascara_valido(const QString& texto, const QString& mascara);
bool fecha_valido(QString& texto);
bool hora_valido(QString& texto);
bool fecha_hora_valido(QString& texto);
bool dia_semana_hora_valido(QString& texto);
bool dia_mes_valido(QString& texto);
bool fecha_hora_valido_solo_lectura(const QString& texto);

extern bool mensaje_si_no_es_numero;  // one-shot: the next tvalor_parte_valido explains a missing number
bool tvalor_parte_valido(trelacion r, int parte, tvalor& v);
// The argument of a check in a format text: formato "mascara(99*)", palabra "mascara" gives "99*".
QString argumento_formato(const QString& formato, const QString& palabra);
