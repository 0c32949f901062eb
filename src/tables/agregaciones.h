#pragma once
// Sums, counts and value lists.

#include "tables/tipos.h"
