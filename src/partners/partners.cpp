#include "partners/partners.h"

#include "common/Txt.h"
#include "partners/UnitClientesLista.h"
#include "partners/UnitProveedoresLista.h"
#include "tables/relacion.h"

// The lists are made when first needed and live as long as the program: they keep their rows, their search and their
// order. Whoever opens a card opens that of its list, so that the list shows what was changed.

static TFormClientesLista& clientes()
{
  static auto* lista = new TFormClientesLista;
  return *lista;
}

static TFormProveedoresLista& proveedores()
{
  static auto* lista = new TFormProveedoresLista;
  return *lista;
}

static bool apuntar_o_avisar(trelacion relacion, const QString& codigo, const QString& aviso)
{
  if (!codigo.isEmpty() && ApuntarPorParte(relacion, "Código", codigo)) return true;
  h_mensaje_key(aviso);
  return false;
}

void AbrirClientesLista()
{
  clientes().MostrarModal();
}
void AbrirProveedoresLista()
{
  proveedores().MostrarModal();
}

void EditarClienteApuntado()
{
  clientes().ficha_cliente.EditarApuntado();
}
void EditarProveedorApuntado()
{
  proveedores().ficha_proveedor.EditarApuntado();
}

bool EditarCliente(const QString& codigo)
{
  if (!apuntar_o_avisar(rcl, codigo, St(10120) + ": " + codigo + ".")) return false;
  EditarClienteApuntado();
  return true;
}

bool EditarProveedor(const QString& codigo)
{
  if (!apuntar_o_avisar(rpr, codigo, St(10327))) return false;
  EditarProveedorApuntado();
  return true;
}

bool CrearCliente(const QString& nombre_propuesto)
{
  return clientes().ficha_cliente.CrearPropuesto(nombre_propuesto);
}

bool CrearProveedor()
{
  TFicha& ficha = proveedores().ficha_proveedor;
  ficha.CrearNuevo();
  return ficha.Aceptado;
}

QString UltimoClienteLeido()
{
  return TFormClientes::ultimo_leido;
}
