#pragma once
// The door of this folder: what the company's figures say.
#include "reports/riesgo.h"
