#pragma once
// Seeks by the value of a part, and look-ups. Ask ok first (could the seek be made) and r_ninguno second (no match).
#include <functional>

#include "tables/tipos.h"

// One-shot: a miss is expected, so the next r_apuntar_por_valor_parte_igual neither waits nor repairs.
extern bool apuntar_sin_reintento;

void r_apuntar_por_valor_parte_igual(trelacion r, const QString& parte, const QString& valor, bool& ok);
void r_apuntar_por_valor_parte_igual_sin_indice(trelacion r, const QString& parte, const QString& valor, bool& ok);
void r_apuntar_por_valor_parte_en(trelacion r, const QString& parte, const QString& texto, bool& ok);
void r_apuntar_por_valor_parte_contiene(trelacion r, const QString& parte, const QString& texto, bool& ok);
// modo 1: equal values; 2: values contained in the one given.
void r_apuntar_por_valor_parte_siguiente(trelacion r, const QString& parte, const QString& valor, int modo, bool& ok);
void r_apuntar_por_clave_otro_campo(trelacion r, const QString& parte_clave, const QString& otra_parte,
                                    const QString& clave, const QString& otro_valor, bool& ok);

// The value of part B in the record whose part A holds the value; empty when there is none.
QString r_valor_parte_por_valor_parte_igual(trelacion r, const QString& parte_a, const QString& valor,
                                            const QString& parte_b);
QString r_valor_parte_por_valor_parte_en(trelacion r, const QString& parte_a, const QString& texto,
                                         const QString& parte_b);
QString r_valor_parte_por_valor_parte_contiene(trelacion r, const QString& parte_a, const QString& texto,
                                               const QString& parte_b);

// Gives every value of an indexed part from its index alone, in capitals and cut at 14 characters, with the number of
// its record; empty parts are left out. False, and nothing is given: there is no index that is known to hold them all.
bool r_recorrer_claves(trelacion r, int parte, const std::function<void(QByteArrayView clave, int registro)>& tratar);

void r_crear_nuevo_valor(trelacion r, bool& ok);

// Decodes the control text of a printer: a quoted text, or character codes separated by "/".
QString pasar_a_string(const QString& texto);
