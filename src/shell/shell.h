#pragma once

// Runs the program until its main window is closed; the exit code.
int EjecutarQuorvex(int& argc, char** argv);
