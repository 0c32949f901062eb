#pragma once
#include <QList>
#include <QStringList>

// What the sheet and the wizard offer to choose from, the usual first.

QStringList ListaTintas();         // "4+4"
QStringList ListaNumeroPaginas();  // of a paginated component
QStringList ListaEjemplares();
QStringList ListaMaquinasImpresion();  // codes of the presses, sorted

// A paper or medium of the articles table, as windows show it.
struct TPapelOfrecido {
  QString codigo, tipo, gramaje, dimensiones, atributos;
};
QList<TPapelOfrecido> ListaPapeles();
