#pragma once
// Copies, extracts and deletions.

#include "tables/tipos.h"
