#pragma once
#include <QString>
#include <QStringList>

// The files of a company's data on their way from one folder to another: tables, settings, letters, notes and other
// texts, under whatever case of letters. True: all of it is there, and on the disk. ErrorES when it could not look.

struct ttraslado {
  bool mover = false;      // within one disk; else copied
  bool sustituir = false;  // present texts that the source lacks go, where it has such a folder
  bool solo_textos = false;
  bool otra_version = false;  // an older one may have no settings
};
bool TrasladarDatos(const QString& origen, const QString& destino, ttraslado como = {});

// Into a folder without data. A copy that breaks off is no database, nor one that was not put in place to its end.
bool EstrenarDatos(const QString& origen, const QString& destino);
bool HayDatos(const QString& carpeta);

extern const QStringList carpetas_textos;           // letters, notes and descriptions of jobs
QStringList TextosSueltos(const QString& carpeta);  // those that lie beside the tables
