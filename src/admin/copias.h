#pragma once
#include <functional>

#include <QString>
#include <QStringList>

// Backups of the company's data: a folder each, named by its date, "_C" at the end when it is a full one.

void HacerCopiaSeguridad(bool completa, QString& carpeta_hecha, bool& ok);
// Puts a backup in the place of the present data.
void RestaurarCopiaSeguridad(const QString& carpeta, bool& ok);

// What the user should know of a company's data before they take the place of the present ones.
struct TRevisionDatos {
  QString impedimento;  // afterwards the program would not open any more, or let nobody in
  QString avisos;       // sentences for the question
};
TRevisionDatos RevisarDatos(const QString& carpeta, bool otra_version);

// Replaces the data as a whole by those of `origen`: asks the user, makes a full backup, lets the two halves of the
// work run (one while the tables are open, one after they were closed) and puts the backup back when either fails. The
// program ends afterwards.
void SustituirDatos(const QString& origen, const std::function<bool()>& con_tablas,
                    const std::function<bool()>& sin_tablas, bool& ok);

// Where this workstation keeps its backups; empty until somebody has chosen it.
QString UbicacionCopias();
void PonerUbicacionCopias(const QString& carpeta);
QStringList CopiasHechas();                  // names of the folders, newest first
QString MomentoCopia(const QString& copia);  // of such a name: when it was made, as the user reads it
