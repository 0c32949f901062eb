#pragma once
// Delimited text: import and export.

#include "tables/tipos.h"
