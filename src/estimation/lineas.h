#pragma once
#include "tables/tipos.h"

// The operation and material lines of a job's component, between its records and the windows that edit them.

bool SonHoras(const QString& texto);  // "2h"
// Whether an operation is done, and not only offered: by the figures of its slot, whoever has written them.
bool SeHaceOperacion(const QString& descripcion, const QString& unidades, const QString& produccion,
                     const QString& importe);

// An operation as its slot of the detail record holds it.
struct TLineaOperacion {
  int componente = 1;
  QString operacion, descripcion;
  QString unidades;          // "-": the engine counts them; empty: the operation is only offered
  QString preparacion;       // hours, or money when costed per unit
  QString produccion;        // hours ending in "h", or the unit cost
  QString cantidad_defecto;  // the engine's memory of the units; it moves with its operation
  QString importe;
  bool detallar = false;  // the customer's offer shows its price

  bool SeHace() const;
  // Whether its figures are hours, and not money.
  bool EsDeHoras() const;
};
constexpr int maximo_operaciones = 15;  // of a component

std::vector<TLineaOperacion> LeerLineasOperacion(const tvalor& detalle, trelacion r, int componente);
// Packs the lines into the first slots and empties the others. The caller sees to it that they are not too many.
void EscribirLineasOperacion(tvalor& detalle, trelacion r, const std::vector<TLineaOperacion>& lineas);
// For comparing: leaves the operations that are done, wherever they stood, and of their texts a speed, "{2500}Cutting".
void DejarLoQueCuesta(tvalor& detalle, trelacion r);

// An article in stored units.
struct TLineaMaterial {
  enum TClase { PAPEL, PLANCHAS, FOTOLITOS, TINTA, OTRO };
  int componente = 1;
  TClase clase = OTRO;
  QString articulo, tipo;
  QString unidad;  // of measure, as the article's card has it
  QString cantidad, coste, importe;
};
constexpr int maximo_otros_articulos = 7;  // of a component

std::vector<TLineaMaterial> LeerLineasMaterial(const tvalor& cabecera, trelacion r, int componente, bool con_planchas);
// Films and inks that had a line and have none any more are no longer charged. What the engine alone decides (the
// paper's quantity, amounts) stays.
void EscribirLineasMaterial(tvalor& cabecera, trelacion r, const std::vector<TLineaMaterial>& lineas);
