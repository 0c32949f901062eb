#pragma once
// Values in delimited files as people and spreadsheets write them.
#include "tables/tipos.h"

// How the dates of a file begin. DUDOSO: some may begin with the month, against the house.
enum class TOrdenFechas { COMO_LAS_CAJAS, DIA_PRIMERO, DUDOSO };

// Reads it as the boxes of the cards do. False: it is no such value, or may be two.
bool LeerValorEscrito(const tdescriptor_parte& parte, QString& texto, TOrdenFechas fechas);

// Who made and changed a record, and when: these dates have a time.
bool EsMomento(const tdescriptor_parte& parte, QString texto);

// Only spelt in another way: 1,5 for "1,50", 1.250 for "1250", 5/3/2026 for "05/03/2026", 8 for "00000008".
bool MismoValor(const tdescriptor_parte& parte, QString guardado, QString escrito);

// A spreadsheet of another country takes three or more decimals for thousands: 75 for "0,075", 10,625 for "1,0625".
bool ComaPerdida(const tdescriptor_parte& parte, const QString& guardado, const QString& escrito);

// What a spreadsheet leaves of a text that it took for a long number or a formula; of a code, of a text like "3/1", and
// anywhere in an export also for a date: "1-Mar".
bool EstropeadoPorHoja(const QString& guardado, const QString& escrito, bool sin_fechas);
