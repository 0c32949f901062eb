#pragma once
// Job reports: who worked on what, for how long, and what came out. Those of running jobs stand in `pt`, those of
// completed ones in `pth`.
#include <QString>

#include <vector>

struct tparte_produccion {
  enum TFase { PREPARACION = 1, PRODUCCION, LIMPIEZA, MANTENIMIENTO, INCIDENCIA };
  QString id, operacion, componente;
  int fase = PREPARACION;
  bool abierto = false;
  double horas = 0, conformes = 0, no_conformes = 0, planchas = 0, tinta = 0;
};
using TPartesProduccion = std::vector<tparte_produccion>;

// Of a job, wherever they stand, each once. numero: of the job's first work order, which all its reports bear.
TPartesProduccion LeerPartesOT(const QString& numero);
bool AlgunParteAbierto(const TPartesProduccion& partes);

// The reports of one operation, summed.
struct TDatosAcumulados {
  bool hay = false, abierto = false, incidencia_abierta = false;
  double preparacion = 0, produccion = 0, limpieza = 0, mantenimiento = 0, incidencias = 0;  // hours
  double conformes = 0, no_conformes = 0, planchas = 0, tinta = 0;
};
// In a set, no component's name means the reports without one: those of its first component.
TDatosAcumulados LeerDatosAcumuladosOperacion(const TPartesProduccion& partes, const QString& operacion,
                                              const QString& componente);
