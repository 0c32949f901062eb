#pragma once
#include <QtCore>

struct TColumna;

// A report on the rows of a list. Columns are named by their ids; what a kind does not use stays empty.
struct TInforme {
  enum TTipo {
    SUMA,
    NUMERO,
    PROMEDIO,
    SUMAS_PROMEDIOS,
    EVOLUCION_SUMA,
    EVOLUCION_PROMEDIO,
    EVOLUCION_NUMERO,
    DISTRIBUCION
  };
  TTipo tipo = SUMA;
  QString grupo, valor, fecha;
  QString enlace;  // what its link in the list reads; empty: the report's own title

  static TInforme Suma(const QString& valor, const QString& grupo) { return {SUMA, grupo, valor, {}, {}}; }
  static TInforme Numero(const QString& grupo) { return {NUMERO, grupo, {}, {}, {}}; }
  static TInforme Promedio(const QString& valor, const QString& grupo) { return {PROMEDIO, grupo, valor, {}, {}}; }
  static TInforme SumasPromedios(const QString& grupo) { return {SUMAS_PROMEDIOS, grupo, {}, {}, {}}; }
  static TInforme Evolucion(const QString& valor, const QString& fecha)
  {
    return {EVOLUCION_SUMA, {}, valor, fecha, {}};
  }
  static TInforme EvolucionPromedio(const QString& valor, const QString& fecha)
  {
    return {EVOLUCION_PROMEDIO, {}, valor, fecha, {}};
  }
  static TInforme EvolucionNumero(const QString& fecha) { return {EVOLUCION_NUMERO, {}, {}, fecha, {}}; }
  static TInforme Distribucion(const QString& valor) { return {DISTRIBUCION, {}, valor, {}, {}}; }
  TInforme Como(const QString& rotulo) const
  {
    TInforme otro = *this;
    otro.enlace = rotulo;
    return otro;
  }
  // The same report, whatever its link reads.
  friend bool operator==(const TInforme& a, const TInforme& b)
  {
    return a.tipo == b.tipo && a.grupo == b.grupo && a.valor == b.valor && a.fecha == b.fecha;
  }
};

// How a list may be analysed: which of its columns take part, by id. Columns that the list does not show at the moment
// may be named: they take part once it does.
struct TAnalisis {
  QString nombre;                 // plural of what the list holds: "Quotes"
  QStringList agrupar, fechas;    // reports by these, and their evolution over these
  QStringList sumar, promediar;   // a column may be in both
  QStringList precios = {};       // those of all these that only whoever may see prices gets
  QList<TInforme> informes = {};  // links beside "Analysis and charts", in their order
  QString ejemplares = {};        // column of copies: the list has "More reports" on them
  QStringList adicionales = {};   // while none of these is shown, the user is reminded that there are more columns
  QStringList elegir_antes = {};  // values that say something only of rows of one kind, which are selected before ...
  QString elegir_salvo = {};      // ... except when they are grouped by this
  QString estado = {}, anulado = {};  // rows whose `estado` reads `anulado` count only where they are grouped by it
  bool femenino = false;              // grammar of `nombre`
  int area = -1;                      // whose right to prices; a list's window fills in its own
  bool de_informe = false;            // the list is itself the result of a report

  // Without the columns, and the links, that the list does not show or the user may not see.
  TAnalisis Visible(const QList<TColumna>& columnas) const;
  QString Titulo(const TInforme& informe, const QList<TColumna>& columnas) const;
};

// What the analysis window opens with.
struct TAperturaAnalisis {
  enum TCual { EL_DE_ANTES, PRIMERO, CUALQUIERA, INFORME };
  TCual cual = EL_DE_ANTES;
  TInforme informe = {};
  QString alcance = {};  // which records the list shows; empty: all
};
