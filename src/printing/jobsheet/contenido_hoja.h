#pragma once
#include <QImage>

#include "printing/croquis.h"
#include "printing/jobsheet/opciones_orden_trabajo.h"
#include "tables/tipos.h"

// What the sheet of a job tells, in words and numbers, before it is laid out.

enum class TListadoTrabajo {
  Interno,   // everything, with its costs
  HojaRuta,  // for the shop floor: no money, boxes to fill in
};

struct TDatoHoja {
  QString nombre, valor;
  bool clave = false;    // to be found at a glance
  bool casilla = false;  // with a box for the actual figure
};

struct TSeccionHoja {  // what a component is printed on, or how
  QString titulo;
  QList<TDatoHoja> datos;
  QString rotulo_croquis;
  TCroquis croquis;
  QString titulo_margenes;
  QList<TDatoHoja> margenes;
};

struct TPartidaHoja {  // a material or an operation
  QString codigo, descripcion;
  // Internal report: quantity, unit cost, cost; or units, production, preparation, cost.
  // Route sheet: quantity, box; or units, production, box, preparation, box. A box that is not empty is drawn.
  QStringList cifras;
  bool clave = false;  // what is printed on, for the shop floor
};

struct THojaTrabajo {
  TListadoTrabajo listado = TListadoTrabajo::Interno;
  QString titulo, entrega;  // entrega: "Delivery date: 12/1/2026"
  QList<TDatoHoja> cabecera;
  QList<std::pair<QString, QString>> ampliada;  // heading and text
  QList<TSeccionHoja> secciones;
  QList<TPartidaHoja> materiales, operaciones;
  QList<TDatoHoja> costes, totales;  // one without a value is a heading
  QImage membrete, imagen;
  QString titulo_imagen;
};

// "Work order No. 12", or "REPORT Quote No. 7".
QString TituloHojaTrabajo(trelacion principal, const QString& numero, TListadoTrabajo listado,
                          const topciones_orden_trabajo& opciones);
// `clave`: any component of the job, in `rpr1` or `rot`. What is missing (an article, a picture) is told and left out.
// False: the job or one of its texts cannot be read; the user has been told.
bool LeerHojaTrabajo(trelacion principal, const QString& clave, TListadoTrabajo listado,
                     const topciones_orden_trabajo& opciones, THojaTrabajo& hoja);
