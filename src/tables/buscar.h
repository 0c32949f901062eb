#pragma once
// Seeks by part value and look-ups.

#include "tables/tipos.h"
