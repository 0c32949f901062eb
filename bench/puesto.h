#pragma once

// A workstation with an empty folder of its own, for what is measured at its windows.
#include <QApplication>
#include <QDir>
#include <QTemporaryDir>

#include "admin/admin.h"
#include "tables/relacion.h"
#include "ui/estilo.h"
#include "ui/ventana.h"

struct TPuestoMedido {
  QTemporaryDir carpeta;
  QApplication programa;

  TPuestoMedido(int& argc, char** argv) : programa(argc, argv)
  {
    qputenv("QUORVEX_PUESTO", carpeta.path().toUtf8());
    qputenv("QUORVEX_RECURSOS", QUORVEX_SOURCE_RESOURCES);
    QDir::setCurrent(carpeta.path());
    inicializar_txt();
    AplicarEstilo(programa);
    // A modal window is painted and left at once.
    TVentana::al_mostrar_modal = [](TVentana& v) {
      v.setWindowModality(Qt::NonModal);
      v.show();
      v.repaint();
      QCoreApplication::processEvents();
      return false;
    };
  }
};

inline void CargarTablas(std::initializer_list<std::pair<const char*, trelacion*>> tablas)
{
  for (const auto& [nombre, relacion] : tablas) {
    bool ok = false;
    r_cargar(*relacion, nombre, ok);
    if (!ok) qFatal("%s", nombre);
  }
}
