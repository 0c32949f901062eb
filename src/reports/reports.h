#pragma once
// The door of this folder: what the company's figures say.
#include "reports/riesgo.h"
#include "ui/analisis.h"

class TLista;

// Analysis and reporting over any list; the lists reach it by `servicios_ventanas.analizar`.
void AnalizarLista(const TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura);
