#pragma once
#include <functional>
#include <vector>

#include "tables/relacion.h"

// What the main window offers of the other folders. This is the one place to change when a window is added: its link
// (enlaces.cpp), the kind of recent item that opens it (recientes_abrir.cpp), and, for windows kept all session,
// their making (ventanas.cpp).

enum class TGrupoEnlaces { PRESUPUESTOS, ORDENES_TRABAJO, FACTURAS, SOCIOS, MATERIALES, AJUSTES };

constexpr int LO_PIDE_LA_VENTANA = -1;  // as area: the window asks for its right itself

struct tenlace {
  TGrupoEnlaces grupo;
  QString nombre;  // of the control
  QString rotulo;
  QString icono;
  int area, derecho;  // asked before anything opens
  std::function<void()> abrir;
};
const std::vector<tenlace>& EnlacesPrincipales();

// Links behind the figures of the state group; empty while the window does not exist.
struct tenlaces_estado {
  std::function<void(const QString& estado)> ordenes_trabajo;  // the list narrowed to a state
  std::function<void()> recibos_pendientes, clientes;
};
const tenlaces_estado& EnlacesEstado();

// All that a workstation shows which only captures job reports; empty while that window does not exist.
const std::function<void()>& RecogidaDatos();

// The record behind a recent item: whether the user may see it, and opening it.
bool VeElementoReciente(const QString& texto, const QString& codigo);
void AbrirElementoReciente(const QString& texto, const QString& codigo);

// Makes the windows that live all session, cards before the lists that use them.
void CargarForms();
