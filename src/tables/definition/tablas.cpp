/*
 * Defines the handles of the program's tables, each 0 until a load fills it, and the starting
 * values of three shared settings.
 */
#include "tables/relacion.h"

trelacion rcl = 0, rop = 0, rpr1 = 0, rpr2 = 0, rot = 0, rot2 = 0, rar = 0, rarm = 0, rpt = 0, rpth = 0, rpr = 0,
          ral = 0, rfa = 0, rrec = 0, rpe = 0, rpa = 0, rfp = 0, rba = 0, rcf = 0, rca = 0, rsl = 0, rem = 0, rag = 0,
          rco = 0, rti = 0, rti2 = 0, rpro = 0, rper = 0, rus = 0, ropots = 0, rarots = 0, rgp = 0;

bool usar_codigo_soporte = false;
QString puerto_impresora = "LPT1";
int lineas_por_pagina_listados = 60;
