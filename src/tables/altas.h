#pragma once
// New records.

#include "tables/tipos.h"
