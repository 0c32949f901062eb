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
QString AvisoSinAcceso(const QString& carpeta);  // the sentence for data that let everybody in; else empty

// Replaces the data as a whole by those of the folder `origen`. Asks the user, copies them beside the present data
// first (a stick that is pulled out, or a full disk, changes nothing) and makes a full backup, which is put back when
// anything fails. Data of another version are taken by `importar` while the tables are open. The program ends
// afterwards.
void SustituirDatos(const QString& origen, const QString& pregunta,
                    const std::function<bool(const QString& traidos)>& importar, bool& ok);
// Offers to put the earlier data back where the program ended in the middle of that. Before any table is open.
void DeshacerSustitucionRota(bool& ok);

// Where this workstation keeps its backups; empty until somebody has chosen it.
QString UbicacionCopias();
void PonerUbicacionCopias(const QString& carpeta);
QStringList CopiasHechas();                  // names of the folders, newest first
QString MomentoCopia(const QString& copia);  // of such a name: when it was made, as the user reads it
