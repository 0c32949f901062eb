#pragma once
#include <QString>

// Times of this session and of all sessions of the workstation.
extern int inicio_sesion_centesimas;  // tiempo_sistema_n when the program started
extern int inicio_sesion_minutos;     // tiempo_sistema_n_minutos when the program started
extern int minutos_descansos;         // counted by the step sequence

int DuracionSesion();  // hundredths of a second
int DuracionSesionMinutos();
int DuracionSesionMinutosSinDescansos();
QString TiempoAcumuladoSesiones();
QString TiempoAcumuladoSesionesEfectivo();
