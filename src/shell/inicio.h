#pragma once

// Everything between the splash window and the main window: the data are opened, a new installation is filled, the
// windows are made and the shared lists read. ok is false when the program cannot go on; the user was told why.
void a_inicializar(bool& ok);
