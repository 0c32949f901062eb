#pragma once
#include <QString>
#include <QStringList>

// The files of a company's data on their way from one folder to another: tables, settings, letters, notes and other
// texts, under whatever case of letters. False when one could not be brought; ErrorES when one could not be looked at.

struct ttraslado {
  bool mover = false;      // within one disk; else copied, and on the disk when it is done
  bool sustituir = false;  // present texts that the source lacks go, where it has such a folder
  bool solo_textos = false;
};
bool TrasladarDatos(const QString& origen, const QString& destino, ttraslado como = {});

// Into a folder without data: brought there whole first, so that a copy that breaks off is no database.
bool EstrenarDatos(const QString& origen, const QString& destino);

extern const QStringList carpetas_textos;           // letters, notes and descriptions of jobs
QStringList TextosSueltos(const QString& carpeta);  // those that lie beside the tables
