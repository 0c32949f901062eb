#pragma once
// Tables as delimited text, and their import from another installation.

#include "tables/index/indices.h"

// opciones: bit 0 converts the letters of old DOS tables.
void r_exportar_a_texto_delimitado(trelacion r, const QString& fichero, int opciones, const QString& separador,
                                   bool& ok);
QStringList CabeceraDelimitada(trelacion r);  // the first line: names of the parts in the letters of old tables
// By position: field n goes into part n. A first line with the parts' names is skipped.
void r_importar_de_texto_delimitado(trelacion r, const QString& fichero, bool& ok);
void r_importar_de_texto_delimitado_sin_comillas(trelacion r, const QString& fichero, QChar separador, bool& ok);
void r_importar_de_texto_delimitado_flexible(trelacion r, const QString& fichero, bool& ok);

enum tmodo_importar { IMPORTAR_SOLO_NUEVOS, IMPORTAR_NUEVOS_Y_EXISTENTES, IMPORTAR_SOLO_EXISTENTES };
struct TDetalleImportacion {
  int anadidos = 0;               // of the records written
  bool letras_perdidas = false;   // nothing is imported: a spreadsheet has written signs in the place of accented ones
  QStringList rotulos_sin_parte;  // nothing is imported while there are any
  bool falta_clave = false;       // no heading names the part that tells records apart
  bool solo_vacia = false;        // a table without a unique key that has records: it takes no others
  QString aviso;                  // what else the user learns, in sentences
};
// What a table's own rules say of a value before its part takes it: false leaves the part as it is. registro: as it is
// so far; the parts come in the order of the table. nuevo: the file brings the record. como_esta: the row stands there
// as it was exported; no spreadsheet has saved it.
using TReglaImportacion =
    std::function<bool(const tvalor& registro, int parte, QString& texto, bool nuevo, bool como_esta)>;
// By name: the first line tells the parts, and whether ";", "," or tabs separate them. Other parts keep what they hold,
// or their initial value in a new record; so do those of empty cells, unless the file is an export. A table without a
// unique key gets records only while it is empty; the settings that are one record are replaced.
// IMPORTAR_SOLO_EXISTENTES is for price lists: a 0 is an empty cell, too, and named if there was a number. escritos:
// records added or changed. desconocidos: keys not found, and values that were not taken.
void ImportarPorNombres(trelacion r, const QString& archivo, int modo, int& escritos, QStringList& desconocidos,
                        bool& ok, TDetalleImportacion* detalle = nullptr, const TReglaImportacion& regla = {});

void r_importar_desde_otra_relacion_por_nombres_partes(trelacion destino, trelacion origen, const tprogreso& barra,
                                                       bool& ok);

// Items of a text up to the first empty one, separated by "/".
void r_lista_textos_partir(QStringList& lista, const QString& texto, bool& ok);
QStringList StringListDesdeTextoConSeparador(const QString& texto);
void ZeroMemoryValor(tvalor& v);  // every text empty, the marks as they were
