#pragma once
#include <functional>
#include <QString>

// The door of this folder: what the company's figures say.
#include "reports/management/riesgo.h"
#include "ui/analisis.h"

class TLista;

// Analysis and reporting over any list; the lists reach it by `servicios_ventanas.analizar`.
void AnalizarLista(const TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura);

// The management reports: each asks for its period and its customer, medium or product.
void AbrirInformesProduccion();
void AbrirInformesPresupuestos();

// Reports of plain text: the pages that a listing of that name has left, or that `generar` makes (false: there is
// nothing to show).
void r_listado_mostrar(const QString& nombre, const QString& rotulo);
void MostrarInforme(const QString& nombre, const QString& rotulo, const std::function<bool()>& generar);
