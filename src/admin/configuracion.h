#pragma once
#include "common/Txt.h"

// The company's settings in memory: one global each, filled by a_leer_configuracion. How numbers, money, measures and
// dates are written stands in `common`; the data folder and the locks in `tables`.

// Reads the configuration record and the shared config.cfg. ok is false when one of them cannot be read;
// every global then keeps its value.
void a_leer_configuracion(bool& ok);
// What colleagues have changed since. Access control stays as it was at the login.
void a_renovar_configuracion();

constexpr bool ventanas_bajo_demanda = false;  // windows live for the whole session
constexpr bool formularios_bajo_demanda = ventanas_bajo_demanda;
constexpr bool windows_xp_o_posterior = true;

extern QString titulo_programa;
extern int numero_sesiones_programa;  // starts of the program on this workstation; novices get hints

// Money
extern QString moneda_primaria;
extern QString moneda_secundaria;  // empty: amounts are shown in one currency
extern double paridad;             // units of the secondary currency, 0 = none

// Percentages, as the texts that windows propose
extern QString nombre_iva;
extern QString rotulo_porcentaje_iva;  // "% VAT"
extern QString porcentaje_iva;
extern QString porcentaje_beneficio;
extern QString porcentaje_beneficio_articulos;

// Documents
extern bool albaranes_valorados;
extern bool pedidos_valorados;
extern bool pedidos_incluir_ots;
extern QString carpeta_documentos;
extern bool anadir_ot_carpeta_documentos;
extern bool insertar_plantilla_descripcion_ampliada;
extern QString producto_defecto;

// Customer risk: who may go on when it is exceeded (S everybody, A users with every right, N nobody)
extern QChar riesgo_permitir;
extern bool comprobar_riesgo_presupuestos;
extern bool comprobar_riesgo_ots;

// Mail server
extern QString nombre_servidor_correo;
extern QString puerto_servidor_correo;
extern QString usuario_servidor_correo;
extern QString contrasena_servidor_correo;

// Input masks of bank accounts
extern QString mascara_cuenta_bancaria_pais;
extern QString mascara_cuenta_bancaria;

extern bool medidas_en_uso;   // windows show the present measures: others wait for the next start
extern int registro_mostrar;  // record stamp in captions: 0 none, 1 created, 2 created and edited

// Whether users log in. A session keeps what it began with, as it keeps its user's rights; the window that switches it
// changes it at once.
extern bool control_acceso;
bool ControlAccesoGuardado();  // what the next session begins with
