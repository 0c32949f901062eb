#pragma once
// What a job has really taken, from its reports, beside what was expected of each operation.
#include <optional>

#include "estimation/lineas.h"
#include "estimation/pru.h"
#include "production/partes.h"

struct TOperacionReal {
  TLineaOperacion linea;  // what was expected; linea.componente counts from 1
  TDatosAcumulados partes;
  double unidades = 0, merma = 0;  // good and bad together; percentage of bad ones
  std::optional<double> importe;   // what they cost; none: nothing that costs was reported
  bool retirada = false;           // the job has no such line any more
  bool Cuenta() const;             // in the deviation
  double Desviacion() const;       // amount above what was expected
};

struct TDatosReales {
  std::vector<TOperacionReal> operaciones;  // those that are done, then those that were
  bool hay = false, incidencia_abierta = false;
  double desviacion = 0, merma = 0;  // of the whole job: money, percentage
};

TDatosReales CalcularDatosReales(const TComponentesConjunto& trabajo, const TPartesProduccion& partes);

// The deviation of the whole job's cost from what was planned at its launch. coste: its cost without the deviation.
struct TDesviacion {
  double real = 0, porcentaje = 0, ejemplares = 0, efectiva = 0;  // money, and three percentages
  bool hay = false, con_porcentaje = false;
};
TDesviacion CalcularDesviacion(const TDatosReales& datos, double coste, double previsto, double copias,
                               double copias_previstas);

// How far the cost of a job is from its quote. presupuesto: 0 without one.
struct TFrentePresupuesto {
  TFrentePresupuesto(double presupuesto_, double coste);
  double Porcentaje() const { return desviacion / presupuesto * 100; }
  double presupuesto, desviacion;
  bool hay;
};
TFrentePresupuesto FrentePresupuesto(const TComponentesConjunto& trabajo);

// What lists show of a job, as its records keep it: its deviation from plan, or from its quote as long as the shop has
// told nothing.
struct TResumenDesviacion {
  TResumenDesviacion(const TDatosReales& datos, const TDesviacion& desviacion, const TFrentePresupuesto& frente);
  void Escribir(tvalor& ot) const;
  QString merma, ejemplares, efectiva, importe;
};

// All of it, of a running job.
struct TDesviacionesOT {
  TDatosReales datos;
  TDesviacion desviacion;
  TResumenDesviacion resumen;
};
TDesviacionesOT CalcularDesviaciones(const TComponentesConjunto& trabajo, const TPartesProduccion& partes);

// In a window of its own.
void MostrarDatosReales(const QString& ot, const TComponentesConjunto& trabajo, const TDatosReales& datos);
