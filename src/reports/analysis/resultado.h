#pragma once
#include "reports/analysis/filas.h"
#include "ui/analisis.h"

// What a report answers: a table of plain texts, the sentences around it, and the figures behind its chart.

enum class TPeriodo { ANNO, SEMESTRE, TRIMESTRE, MES, SEMANA, DIA };  // in the order in which they are offered

struct TOpcionesInforme {
  bool solo_elegidas = false;
  std::optional<TPeriodo> periodo = {};  // none: by the span of the dates
  bool incrementos = false, anuales = false;
  double tramo = 0;  // width of a section; 0: by the values
};

struct TResultadoInforme {
  enum TGrafico { ANILLO, EVOLUCION, DISTRIBUCION, NINGUNO };  // numbered as printing asks for them
  struct TPunto {
    QString nombre;
    double valor = 0;
    double parte = 0;    // per cent of the whole
    bool vacio = false;  // a period without value
    QDate desde = {};    // first day of its period
  };

  QString titulo, totales, explicacion;
  QList<TColumna> columnas;
  QList<QStringList> filas;

  TGrafico grafico = NINGUNO;
  QString aviso;               // in the place of a chart that cannot be drawn; empty: the report has none
  QString concentracion;       // how much of the whole comes from how few
  std::vector<TPunto> puntos;  // one a row, in the same order
  TPeriodo periodo = TPeriodo::MES;
  bool promedio = false;      // of an evolution: an empty period keeps the value before
  bool solo_enteros = false;  // no broken numbers on the value axis
  QList<double> tramos = {};  // widths of sections to choose from, the widest first; none: as before
  double tramo = 0;
};

TResultadoInforme HacerInforme(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                               const TOpcionesInforme& opciones);

// The largest step of the row 1, 2, 5, 10 ... that fits at least n times into the value.
double DeterminarEscala(int n, double valor);

// The reports of a list, under the headings of the window's tree.
struct TGrupoInformes {
  QString titulo;
  QList<TInforme> informes;
};
QList<TGrupoInformes> InformesDisponibles(const TAnalisis& analisis, const QList<TColumna>& columnas);
