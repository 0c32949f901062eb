#pragma once
// Sums and counts of a table, lists of the values of a part, gaps in a numbering.

#include "tables/tipos.h"

// The new relations are removed by the caller with r_eliminar. Part lists are names separated by "/".
// periodo: 2, calendar months. The date part of the result reads "m/yyyy"; months without records are there, empty.
// No result relation (0) for an empty source.
void r_apl_partir_y_sumar_por_periodo(trelacion& nueva, trelacion origen, const QString& parte_fecha,
                                      const QString& partes_suma, int periodo, bool& ok);
void r_apl_partir_y_sumar_por_valor_parte(trelacion& nueva, trelacion origen, const QString& parte,
                                          const QString& partes_suma, bool& ok);
void r_apl_partir_y_contar_por_valor_parte(trelacion& nueva, trelacion origen, const QString& parte,
                                           const QString& parte_cuenta, bool& ok);

double r_suma_parte(trelacion r, const QString& parte);
void r_minimo_parte(trelacion r, const QString& parte, QString& valor);
void r_maximo_parte(trelacion r, const QString& parte, QString& valor);

// porcentaje: values held by at least that share of the records stand once more on top, closed by "-------------";
// 0: none do. distintos: each value once, sorted. formato_entero: whole numbers padded so that they sort.
QStringList ListaValoresParte(trelacion r, const QString& parte, bool ordenada, double porcentaje, bool distintos,
                              bool formato_entero);
// The same block on top of any list, from the number of times each of its items occurs.
void DestacarFrecuentes(QStringList& lista, const QHash<QString, int>& veces, int umbral);
// The order and the equality of these lists: the user's language, whatever the case.
void OrdenarLista(QStringList& lista);
void OrdenarListaSinRepetidos(QStringList& lista);

// Free numbers: the first of every gap and the one after the last, which callers propose.
QStringList ListaHuecosParteEntero(trelacion r, const QString& parte);
// Of the codes "serie-number".
QStringList ListaHuecosParteFacturaAlbaran(trelacion r, const QString& parte, const QString& serie);
