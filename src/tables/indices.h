#pragma once
// Index files.

#include "tables/tipos.h"
