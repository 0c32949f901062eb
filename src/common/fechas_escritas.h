#pragma once
// Dates as people type them into a box or a search. Stored ones are read by the routines of fechas.h.
#include <QDateTime>
#include <QList>
#include <QString>

// With or without separators, in the order of the user's system: 5/1/27, 05.01.2027, 050127; 2027-01-05 in any. A day
// alone, or one without its year, takes the rest from `antes`; given `desde`, one without its year is the next from
// that day on. Invalid for what is no date.
QDate leer_fecha_escrita(const QString& escrita, const QDate& antes = {}, const QDate& desde = {});

// A time of day: 8:15, 8.15, 815, 8. Invalid for what is none.
QTime leer_hora_escrita(const QString& escrita);

// Takes the dates, written as the lists show them, out of a search, each in the forms in which records may hold it. 3/1
// is that day of any year and 1/27 a month; either may be something else, and is searched as it stands too.
QList<QStringList> sacar_fechas(QString& busqueda);
