#pragma once
// Paged text listings: into page files NAME.1, NAME.2 ... of the workstation's folder, or to the printer port.

#include "tables/tipos.h"

namespace bandera_listado
{
enum {
  ENCABEZAMIENTO = 1,       // system heading on every page
  LINEAS_VACIAS = 512,      // empty lines may start a page
  SIN_TEXTO_GENERAL = 1024  // sections of a text: leave out what stands before the first one
};
}

struct tlistado {
  QString nombre, titulo;
  QStringList cabeceras;  // lines repeated under the heading of every page
  int lineas_por_pagina = 0;
  int ancho = 0;
  int margen_superior = 0;
  int margen_izquierdo = 0;
  int banderas = 0;
  int paginas = 0;
  int linea = 0;                                      // of the page; 0: the next line starts one
  bool partes_listadas = false;                       // r_listado_listar_partes_fichero listed something
  std::shared_ptr<class TPuertoImpresora> impresora;  // else page files
  QByteArray pagina;                                  // what goes into the present page file
};
extern std::unique_ptr<tlistado> listado_actual;
extern bool listado_abierto;

// One listing is open at a time; opening one closes the other.
void r_listado_inicializar(const QString& nombre, const QString& titulo, const QString& sin_uso, int lineas_por_pagina,
                           int ancho, int margen_superior, int margen_izquierdo, int banderas, int palabra_pagina,
                           bool& ok);
void r_listado_cabecera(const QString& texto, bool& ok);
void r_listado_linea(const QString& texto, bool& ok);
void r_listado_parrafo(const QString& texto, bool& ok);
void r_listado_saltar_pagina();
void r_listado_goto_linea(int linea, bool& ok);
int r_listado_numero_linea();
void r_listado_encabezamiento_sistema(int pagina, const QString& titulo, int ancho, QString& texto);
void r_listado_finalizar(bool& ok);

void r_listado_listar_fichero(const QString& fichero, bool& ok);
// Text files with sections headed "[cliente]": secciones names the wanted ones, "[cliente][produccion]".
void r_listado_copiar_partes_fichero(const QString& destino, const QString& origen, const QString& secciones,
                                     int margen_izquierdo, int banderas, bool& ok);
void r_listado_listar_partes_fichero(const QString& origen, const QString& secciones, int ultima_linea,
                                     int margen_izquierdo, int banderas, bool& ok);

QString r_listado_fichero(const QString& nombre, int pagina);  // where a page stands, from 1
int r_listado_numero_paginas(const QString& nombre);
void r_listado_eliminar(const QString& nombre, bool& ok);
void r_listado_sacar(const QString& nombre, int lineas_por_pagina, int modo_1, int modo_2, bool& ok);

struct tsecuencias_impresora {
  QString inicializacion, modo_normal, modo_81, modo_133, modo_197, finalizacion;
};
extern tsecuencias_impresora secuencias_impresora;
void r_listado_leer_secuencias_impresora();
