#include "common/espera.h"

#include <chrono>
#include <thread>

void delay_(int milisegundos)
{
  if (milisegundos > 0) std::this_thread::sleep_for(std::chrono::milliseconds(milisegundos));
}

void delay(int milisegundos)
{
  delay_(milisegundos);
}
