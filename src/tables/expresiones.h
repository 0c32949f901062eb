#pragma once
// Conditions over records.

#include "tables/tipos.h"
