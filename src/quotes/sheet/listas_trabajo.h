#pragma once
#include <QList>
#include <QStringList>

// What the sheet and the wizard offer to choose from, the usual first.

QStringList ListaTintas();         // "4+4"
QStringList ListaNumeroPaginas();  // of a paginated component
QStringList ListaEjemplares();
QStringList ListaMaquinasImpresion();  // codes of the presses, sorted

// Finished formats that have a name, upright when they are the page of a paginated job.
QString FormatoConNombre(const QString& medida, bool pagina);  // "21x29.7" is "A4 21x29.7"
QString MedidaPorNombre(const QString& nombre, bool pagina);   // of "a5", as stored; empty when it is no such name

// A paper or medium of the articles table, as windows show it.
struct TPapelOfrecido {
  QString codigo, tipo, gramaje, dimensiones, atributos;
};
QList<TPapelOfrecido> ListaPapeles();
