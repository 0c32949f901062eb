#pragma once
// The program's own tables, loaded at start-up and valid all session, and what is known of them everywhere.

#include "tables/tipos.h"

extern trelacion rcl, rop, rpr1, rpr2, rot, rot2, rar, rarm, rpt, rpth, rpr, ral, rfa, rrec, rpe, rpa, rfp, rba, rcf,
    rca, rsl, rem, rag, rco, rti, rti2, rpro, rper, rus, ropots, rarots, rgp;

extern bool usar_codigo_soporte;
extern QString puerto_impresora;
extern int lineas_por_pagina_listados;

// Quotes and work orders with numbers from here on are working copies of earlier versions, never records.
constexpr int primera_copia_de_trabajo = 99800000;
