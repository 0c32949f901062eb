#pragma once
// Sorting.

#include "tables/tipos.h"
