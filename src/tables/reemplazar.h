#pragma once
// Removal and replacement of records with their index entries.

#include "tables/tipos.h"
