#pragma once
// Sending e-mail, small list and print routines.

#include "tables/tipos.h"
