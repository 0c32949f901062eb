#pragma once
// Conditions over the parts of a record: ("Codigo Cliente" = "12") y (Estado <> C). One level holds one operation,
// longer chains are put in parentheses. Cut at 250 characters. Without regard to case and accents.

#include "tables/tipos.h"

// A value as an operand, whatever characters it holds and even when a part has the same name. Every value that comes
// from a record or from the user is written into an expression through this.
QString r_eval_literal(const QString& valor);

void r_copiar_por_expresion(trelacion& nueva, trelacion origen, const QString& expresion, bool& ok);
void r_apuntar_por_expresion(trelacion r, const QString& expresion, bool& ok);

struct tnodo_expresion;
struct tborrar_expresion {
  void operator()(tnodo_expresion* nodo) const;
};
using texpresion = std::unique_ptr<tnodo_expresion, tborrar_expresion>;

extern QString mensaje_error_expresion;  // of the last build or operation

void r_eval_sacar_estructura(trelacion r, const QString& expresion, texpresion& arbol, bool& ok);
double r_eval_estructura(trelacion r, const tvalor& v, const texpresion& arbol, bool& ok);  // above 0: satisfied
void r_eval_eliminar_estructura(texpresion& arbol);

void partir_a_x_b(const QString& texto, QString& izquierda, QString& operador, QString& derecha);
bool es_comillas(QChar c);
bool es_caracter_simbolo(QChar c);
bool es_caracter_nombre(QChar c);
bool es_caracter_operador(QChar c);
bool es_operador_funcion_numerica(const QString& operador);
bool ten_valor(trelacion r, const QString& texto, const tvalor& v);
void r_estilo_vestido(trelacion r, int estilo);
