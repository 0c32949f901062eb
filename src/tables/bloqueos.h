#pragma once
// Relation variable files, locks between sessions.

#include "tables/tipos.h"
