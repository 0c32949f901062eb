#pragma once
// Job reports: who worked on what, for how long, and what came out. Those of running jobs stand in `pt`, those of
// completed ones in `pth`.
#include <QDateTime>
#include <QString>

#include <vector>

#include "tables/relacion.h"

struct tparte_produccion {
  enum TFase { PREPARACION = 1, PRODUCCION, LIMPIEZA, MANTENIMIENTO, INCIDENCIA };
  QString id, ot, trabajo, producto;  // ot: of the job's first work order; none: work for no job
  QString operacion, componente, recurso, operario, tipo_incidencia, observaciones;
  int fase = PREPARACION;
  bool abierto = false, a_preparacion = false;  // an incident whose time counts as make-ready of the job
  QDateTime inicio, fin;
  double horas = 0, conformes = 0, no_conformes = 0, planchas = 0, tinta = 0;
  QString productividad, merma;  // as they were shown
  int FaseDeCoste() const { return a_preparacion ? int(PREPARACION) : fase; }
  bool operator==(const tparte_produccion&) const = default;
};
using TPartesProduccion = std::vector<tparte_produccion>;

// "Folding [Cover]"
QString OperacionConComponente(const QString& operacion, const QString& componente);

tparte_produccion LeerParte(const TRegistro& registro);  // of `pt` or `pth`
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

// ---- Changing them. Each finds the report by its number, under the lock ----

enum class TResultadoParte {
  HECHO,
  NO_ESTA,       // deleted, or taken into history meanwhile
  YA_CERRADO,    // at another workstation: its figures stay
  CAMBIADO,      // by a colleague since it was read
  OT_NO_LISTADA  // its job was completed or deleted meanwhile
};
TResultadoParte AbrirParte(tparte_produccion& parte);  // gives it its number
// That of a job completed or deleted meanwhile goes straight into history, and counts in the job's cost. leido: as it
// was before.
TResultadoParte CerrarParte(const tparte_produccion& leido, const tparte_produccion& parte);
// A closed one, from the office.
TResultadoParte CorregirParte(const tparte_produccion& leido, const tparte_produccion& parte);
// The reports of a job go along when its components get other names, or its first one is deleted: to the work order
// `destino`. nombres: as the reports bear them, and the new ones.
void SeguirComponentes(const QString& ot, const QString& destino, const QList<std::pair<QString, QString>>& nombres);
// Those of a completed or deleted job go from `pt` into history, and back when it is set back. Open ones stay until
// they are closed.
void TrasladarPartes(const QString& ot, trelacion de, trelacion a);
void EliminarPartes(trelacion r, const QStringList& ids);
QString MotivoParte(TResultadoParte resultado);  // what to tell the user; empty when all went well
