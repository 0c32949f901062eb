#include "Txt.h"
