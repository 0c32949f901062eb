#pragma once
#include <QString>

// A test program runs in folders of its own: the sources' resources and a fresh, empty workstation
// folder, which is also the current folder.
void PrepararEntorno();
// Empties the workstation folder for a test that needs a first start.
QString CarpetaPuestoNueva();
