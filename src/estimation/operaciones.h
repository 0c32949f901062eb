#pragma once
// Presses and operations as windows ask of them; press sheets and margins of a component.
#include "estimation/calculo.h"
#include "tables/relacion.h"

// A card of `op`, parsed; see TTarjeta for its figures.
struct tdatos_operacion : TTarjeta {
  bool encontrada = false;
  QString codigo, descripcion, atributos, caracteristicas;  // letters upper-cased
  QString tipo_maquina, articulo_tinta;
  double coste_unitario = 0;  // for the units asked
};

tdatos_operacion a_leer_datos_operacion(const QString& codigo, const QString& descripcion = {}, double unidades = 0);
// The card of an operation in a job's detail record. One that was deleted is not "encontrada", but has the letters and
// the margin with which the job was priced.
tdatos_operacion TarjetaDeLinea(trelacion paralela, const tvalor& detalle, const QString& codigo);
double calcular_productividad_precio_segun_tabla(double cantidad, const tdatos_operacion& operacion);
bool EsOperacionImpresion(const QString& codigo);
// Whether a press prints jobs of a kind (second letter of "Caracteristicas"): a plotter no leaflets, an offset press no
// large format.
bool PuedeImprimirTipo(const TTarjeta& maquina, QChar tipo);
// Colour needs more than one ink, and a press sheet its room; a sheet as large as the press's may be rounded.
bool PuedeImprimirTintas(const TTarjeta& maquina, const TTintas& tintas);
bool AdmitePliego(const TTarjeta& maquina, const TMedida& pliego);
// For the user. Empty: the press can print that.
QString MotivoTintas(const tdatos_operacion& maquina, const QString& tintas);
QString MotivoPliego(const tdatos_operacion& maquina, const TMedida& pliego);
// Sum of the external operations with a margin of their own, and of that margin.
double CosteExternoConMargenEspecial(trelacion paralela, const tvalor& valor);
double MargenExternoConMargenEspecial(trelacion paralela, const tvalor& valor);
// Selling price of an operation's amount. An empty card: the quote's margin.
double calcular_precio_operacion(const tvalor& presupuesto, const tvalor& tarjeta, bool con_iva, double porcentaje_iva,
                                 double importe);

// Parts "Planas 1" to "Planas 4"
tdatos_planas a_leer_campos_internos(const std::array<QString, 4>& planas);
// What a distribution set by hand was made for, behind the fields of "Planas 4". For anything else it is proposed anew.
struct TPlanasPara {
  TMedida pliego;
  QString hojas, tintas, paginas, maquina;  // paginas: on one side of the press sheet; empty: not known yet
};
TPlanasPara PlanasPara(trelacion r, const tvalor& v);         // without a note: the job as it stands
void AnotarPlanasPara(trelacion r, tvalor& v, bool renovar);  // as it stands; an older note stays unless renewed

tmargenes a_leer_margenes(const tvalor& valor, trelacion r);
bool algun_margen_definido(const tvalor& valor, trelacion r);
