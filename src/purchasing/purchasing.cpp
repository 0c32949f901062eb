#include "purchasing/purchasing.h"

#include "common/Txt.h"
#include "purchasing/UnitArticulosLista.h"
#include "purchasing/UnitPapelesLista.h"
#include "purchasing/UnitPedidos.h"
#include "tables/relacion.h"

// The lists are made when first needed and live as long as the program: they keep their rows, their search and their
// order. Whoever opens a card opens that of its list, so that the list shows what was changed.

static TFormPapelesLista& papeles()
{
  static auto* lista = new TFormPapelesLista;
  return *lista;
}

static TFormArticulosLista& articulos()
{
  static auto* lista = new TFormArticulosLista;
  return *lista;
}

void AbrirPapelesLista()
{
  papeles().MostrarModal();
}
void AbrirArticulosLista()
{
  articulos().MostrarModal();
}

void EditarPapelApuntado()
{
  papeles().ficha_papel.EditarApuntado();
}
void EditarOtroArticuloApuntado()
{
  articulos().ficha_articulo.EditarApuntado();
}

void EditarArticuloApuntado()
{
  tvalor v;
  if (!r_leer_valor_apuntado(rar, v)) return;
  r_lvp_por_nombre(v, rar, "Tipo Soporte").isEmpty() ? EditarOtroArticuloApuntado() : EditarPapelApuntado();
}

bool CrearPapel(const TPapelPropuesto& propuesto)
{
  return papeles().ficha_papel.CrearPropuesto(propuesto);
}

static TFormPedidos& pedido()
{
  static auto* ficha = new TFormPedidos;
  return *ficha;
}

bool EditarPedidoApuntado()
{
  pedido().EditarApuntado();
  return pedido().Aceptado;
}
void CrearPedido(bool copia)
{
  pedido().CrearNuevo(copia);
}
void CrearPedidoDesdeArticulos(const QStringList& codigos)
{
  pedido().CrearNuevoDesdeArticulos(codigos);
}
