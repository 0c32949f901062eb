#pragma once
#include "tables/tipos.h"

// Who works at this station and what he may do.

// Areas of the program that a profile grants rights in; the numbers are those of the parts "Permisos n".
namespace tarea
{
enum tarea_permiso {
  CL,   // customers
  PR,   // suppliers
  PA,   // papers, grades, stock entries
  AR,   // other articles
  OP,   // operations
  MA,   // presses
  PRE,  // quotes
  OT,   // work orders
  PT,   // job reports
  AL,   // delivery notes
  FA,   // invoices and receipts
  PE,   // purchase orders and payments
  BA,   // own bank accounts
  AG,   // agents
  FP,   // payment methods
  PRO,  // products
  TI,   // templates
  CF,   // currency and options, print layouts, calendar, production settings
  US,   // users and profiles
  MAN,  // import, export, backups, network
  EM,   // own companies
  NUMERO
};
}

namespace derecho
{
enum tderecho_permiso { LEER, PRECIOS, MODIFICAR, CREAR, BORRAR, RESERVADO, NUMERO };
}

// True when the user holds the right, always with the access control off. Refused reading, creating and
// deleting tell the user why; the others are silent. Asked for every row of a list: it looks in memory only.
bool TienePermiso(int area, int derecho);
bool TienePermisoCallado(int area, int derecho);  // never tells the user
// Whether he may issue a document: the first print, file or mail changes its state, and with it the stock. Whoever
// creates such documents may, as may who modifies them; any other is told.
bool PuedeEmitir(int area);

// Takes the rights of usuario_actual from his profile.
void LeerPermisos();
// Whether the program asks for this right anywhere; profiles offer no other.
bool DerechoOfrecido(int area, int derecho);
// The rights of a profile: for each area one letter S or N a right. Every right means all that are offered.
std::array<QString, tarea::NUMERO> PermisosDePerfil(const QString& perfil, bool& ok);
bool TodosLosDerechos(const std::array<QString, tarea::NUMERO>& letras);
// Asks for the login when the access control is on; false when the user gave up.
bool UsuarioValido();

extern bool usuario_administrador;  // holds every right
extern bool usuario_es_agente;
extern QString codigo_agente_usuario;
extern bool usuario_solo_sus_clientes;  // an agent who sees only his own customers and documents

// Whether the user sees the customers and jobs of an agent; a record names him or the customer that is his.
bool VeAgente(const QString& codigo_agente);
bool VeRegistro(trelacion r, const tvalor& v);
// The same for many records of a table: each customer is looked up once.
class TVisibles
{
public:
  explicit TVisibles(trelacion r);
  bool Ve(const tvalor& v);

private:
  int m_agente = 0, m_cliente = 0;  // parts; 0: the table has none
  QHash<QString, bool> m_clientes;
};
