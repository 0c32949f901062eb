#pragma once
// The shared configuration file.

#include "tables/tipos.h"
