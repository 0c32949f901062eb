#include "ui/elegir.h"

#include <QFileDialog>

std::function<QString(QWidget*, const QString&, const QString&, const QString&)> ElegirArchivoNuevo =
    [](QWidget* ventana, const QString& titulo, const QString& propuesto, const QString& filtro) {
      return QFileDialog::getSaveFileName(ventana, titulo, propuesto, filtro);
    };

std::function<QString(QWidget*, const QString&, const QString&, const QString&)> ElegirArchivo =
    [](QWidget* ventana, const QString& titulo, const QString& carpeta, const QString& filtro) {
      return QFileDialog::getOpenFileName(ventana, titulo, carpeta, filtro);
    };

std::function<QString(QWidget*, const QString&, const QString&)> ElegirCarpeta =
    [](QWidget* ventana, const QString& titulo, const QString& carpeta) {
      return QFileDialog::getExistingDirectory(ventana, titulo, carpeta);
    };
