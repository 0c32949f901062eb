#pragma once
#include <functional>

#include <QString>

class QWidget;

QString NombreDeArchivo(QString texto);  // what cannot stand in a file's name becomes "-"

// Asking the user for files and folders; an empty answer means that he gave up. Tests put their answers here.
// filtro: "Texts (*.txt);;All files (*)".
extern std::function<QString(QWidget* ventana, const QString& titulo, const QString& propuesto, const QString& filtro)>
    ElegirArchivoNuevo;
extern std::function<QString(QWidget* ventana, const QString& titulo, const QString& carpeta, const QString& filtro)>
    ElegirArchivo;
extern std::function<QString(QWidget* ventana, const QString& titulo, const QString& carpeta)> ElegirCarpeta;
