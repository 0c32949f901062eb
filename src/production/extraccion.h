#pragma once
// The operations and materials of many jobs as flat lines, each with the common data of its job. They are records of
// `opots` and `arots` that never leave memory.
#include <QStringList>

#include "tables/tipos.h"

// Of jobs given by their numbers, sets whole; those that have gone meanwhile are left out. What costs nothing is no
// line. Throws ErrorES when a job could not be read: part of the lines would pass for all of them.
std::vector<tvalor> ExtraerOperaciones(const QStringList& ots);
std::vector<tvalor> ExtraerMateriales(const QStringList& ots);
