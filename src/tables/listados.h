#pragma once
// Text listings.

#include "tables/tipos.h"
