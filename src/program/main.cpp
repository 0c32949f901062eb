#include "shell/shell.h"

int main(int argc, char** argv)
{
  return EjecutarQuorvex(argc, argv);
}
