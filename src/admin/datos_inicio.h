#pragma once
#include <functional>

#include <QString>

// Opening the company's data when the program starts.

// Told each step while the data are opened: how far it has come and what is being done.
using tpaso_inicio = std::function<void(double fraccion, const QString& texto)>;

// Starts the table engine, opens every table, fills a new installation with its first records and reads settings and
// rights. What goes wrong is told to the user. motor_iniciado: r_finalizar is due at the end. nueva: the installation
// was new.
void AbrirDatos(const tpaso_inicio& paso, bool& motor_iniciado, bool& nueva, bool& ok);

// Makes a folder ready to hold the program's data: definitions, folders, and what marks it as a database.
void PrepararCarpetaDatos(const QString& carpeta, bool& ok);

// The folder of the shared data, with "/" at its end.
QString CarpetaDatos();

// Adds the records of the sample company. Present records with the same keys are replaced, or stay as they are.
void CargarEmpresaEjemplo(bool reemplazar, bool& ok);
