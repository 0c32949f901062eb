#pragma once

// At start-up: a data folder without any version of a printed document, nor settings from before there were versions,
// gets the one that the program brings (resources/impresos), and uses it from then on.
void CrearVersionesIniciales();
