#pragma once
// Start and end of the table engine, sessions of the workstations.

#include "tables/tipos.h"

extern QString path_servidor;  // shared data folder with "/" at its end; empty: the workstation's own folder
extern bool modo_local;
extern QString prefijo_sesion;
extern bool modo_recogida_datos;
extern QString nombre_aplicacion;
extern QString usuario_actual;

void r_inicializar(bool& ok);
void r_finalizar();
bool v_unica_ejecucion();
void TextoTiemposSesion(QString& texto);
void TextoTiemposProceso(QString& texto);
// Renews the date of this session's file, so that no other session takes it for a forgotten one.
void RenovarSesion();
