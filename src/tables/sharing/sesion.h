#pragma once
// Start and end of the table engine, sessions of the workstations.

#include <memory>

#include "tables/tipos.h"

extern QString path_servidor;  // shared data folder with "/" at its end; empty: the workstation's own folder
extern bool modo_local;
// The shared folder that was not there at the start, when the user chose to work with the workstation's data.
extern QString carpeta_datos_ausente;
extern QString prefijo_sesion;
extern bool modo_recogida_datos;
extern QString nombre_aplicacion;

// Times of the session, in hundredths of a second, for its trace.
struct testadistica_carga {
  int numero = 0, centesimas = 0;
};
extern testadistica_carga estadistica_cargas[4];  // records opened: quotes, work orders, delivery notes, invoices
struct testadistica_busqueda {
  int numero = 0, primera = 0, siguientes = 0;
};
extern testadistica_busqueda estadistica_busquedas[2];  // fillings of the lists of quotes and of work orders

// The start of the data folder in which all tables were last in doubt. When every session has broken off, as by a power
// cut, those that they had written are looked through when they are next loaded; all of them, where nobody knows.
extern quint64 arranque_datos;
// Beside its lock each session names the tables that it has written and that may not be on the disk yet.
bool anotar_tabla_escrita(const QString& nombre);  // on the disk when it returns; false: the disk refuses
bool olvidar_tablas_escritas();

void r_inicializar(bool& ok);
void r_finalizar();
bool v_unica_ejecucion();
// For who puts other files in the place of the data: until it is let go, no other session begins with them. Null: one
// is there already.
std::unique_ptr<class tcerrojo_tabla> r_reservar_datos();
void TextoTiemposSesion(QString& texto);
void TextoTiemposProceso(QString& texto);
// Renews the date of this session's file, so that no other session takes it for a forgotten one, and brings to the disk
// what it has written meanwhile.
void RenovarSesion();
