#pragma once
// The tree of an expression, for the files that build and evaluate it.

#include "tables/search/expresiones.h"

enum class toperador : quint8 {
  NINGUNO,
  MAYOR,
  MENOR,
  MAYOR_IGUAL,
  MENOR_IGUAL,
  IGUAL,
  DISTINTO,
  EN,
  EX,
  APROXIMADO,
  Y,
  O,
  NO,
  SUMA,
  RESTA,
  PRODUCTO,
  DIVISION,
  POTENCIA,
  RAIZ,
  LN,
  SEN,
  COS,
  TAN,
  ATN,
  RAD,
  EN_REGISTRO
};

enum class ttipo_nodo : quint8 { NUMERICO = 1, TEXTO = 2, FECHA_HORA = 5, DIA_SEMANA_HORA = 6, DIA_MES = 7 };

// A sub-node, a part of the record or a literal. What a literal is worth is worked out once.
struct toperando_expresion {
  QString texto;
  texpresion nodo;
  int parte = 0;
  ttipo_nodo tipo = ttipo_nodo::TEXTO;
  double numero = 0;
  QByteArray clave;
  mutable QHash<QByteArray, QByteArray> claves;  // of a part's values, as they are written
};

struct tnodo_expresion {
  toperando_expresion izquierda, derecha;
  QString nombre_operador;
  toperador operador = toperador::NINGUNO;
  ttipo_nodo tipo = ttipo_nodo::TEXTO;
};

toperador operador_por_nombre(const QString& nombre);  // upper case
// Takes the mark of r_eval_literal off; false when the text does not carry it.
bool leer_literal(QString& texto);
// The key by which values of that type are compared.
QByteArray clave_expresion(const QString& texto, ttipo_nodo tipo);
