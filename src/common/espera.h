#pragma once

// Waits on a steady clock, without processing window messages.
void delay_(int milisegundos);
void delay(int milisegundos);
