#pragma once
#include "tables/tipos.h"
#include "ui/analisis.h"

class TLienzo;
class TLista;

// What windows ask of folders that stand above this one. Those fill it at start-up; while a function is empty, every
// right is granted and nothing else happens.

// A list on paper.
struct TListado {
  QString nombre, subtitulo, explicacion, totales;
  std::function<QString(bool solo_seleccionados)> totales_de = {};  // where they depend on what is printed
  std::function<void(TLienzo& lienzo, const QRectF& lugar)> grafico = {};
  int opciones = 0;
};

struct TServiciosVentanas {
  std::function<bool(int area, int derecho)> tiene_permiso;  // tells the user of a refusal
  // Appends to a caption who created and who changed the record.
  std::function<void(trelacion relacion, const tvalor& valor, QString& titulo)> sello_registro;
  std::function<void(const QString& texto, const QString& codigo)> elemento_reciente;
  std::function<void(TLista& lista, const TListado& listado, bool& ok)> listar;
  std::function<void(TLista& lista, const QString& nombre, int opciones, bool& ok)> exportar;
  std::function<void(TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura)> analizar;
  std::function<bool(int area)> ve_precios;  // says nothing to the user
  std::function<void()> renovar_ajustes;     // those that colleagues have changed
  // Stored metric texts to the units shown and back.
  std::function<QString(const QString&)> medida_a_interfaz, medida_a_disco, peso_a_interfaz, peso_a_disco,
      area_a_interfaz, area_a_disco;
};
extern TServiciosVentanas servicios_ventanas;

// Before a command of the user: the company's settings as they are now, for the windows that it opens. They stay as
// long as one is open that works with them; lists do not.
void RenovarAjustes();

// The rights, numbered as everywhere.
namespace derecho_ventana
{
enum { LEER = 0, PRECIOS = 1, MODIFICAR = 2, CREAR = 3, BORRAR = 4 };
}
bool PermisoVentana(int area, int derecho);
