#pragma once
// The company's calendar, the level of service of its deliveries, and the alerts kept with its customers.
#include "tables/relacion.h"

int a_dias_trabajo_entre_fechas(const QString& desde, const QString& hasta, bool* ok = nullptr);
int a_service_level(int dias);
// Fills "Plazo Entrega", "Dias Retraso" and "Service Level" of a work order's record.
void calcular_datos_plazo_entrega(trelacion r, tvalor& valor);

extern int momento_ultimas_alertas;  // tiempo_sistema_n when MostrarAlertas last showed something
// contexto: what is made for the customer, tarea::PRE, OT, AL or FA
void MostrarAlertas(const QString& cliente, int contexto);
// For the session's closing line: a quote, work order, delivery note or invoice (0 to 3) whose opening began at
// `inicio` (tiempo_sistema_n) is about to be shown. Not while somebody may have been reading alerts.
void AnotarCarga(int clase, int inicio);
