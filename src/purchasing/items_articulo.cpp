// What is reserved and ordered of an article: lists of items "document(quantity)" in a few parts of its record.
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "tables/relacion.h"

namespace
{
// The list begins in the part of its name and goes on in those numbered 2, 3 ...
QList<int> partes_lista(const QString& lista)
{
  QList<int> partes;
  QString nombre = lista;
  while (const int parte = indice_parte_relacion_por_nombre(rar, nombre)) {
    partes << parte;
    nombre = lista + u' ' + QString::number(partes.size() + 1);
  }
  return partes;
}

// Whole items only: a cut one would be read as another quantity or another document.
bool escribir_items(tvalor& articulo, const QString& lista, const TItemsArticulo& items)
{
  const QList<int> partes = partes_lista(lista);
  QStringList textos;
  for (const auto& [documento, cantidad] : items) {
    const QString item = documento + u'(' + realat_limpio(cantidad) + u')';
    if (item.size() > maximo_longitud_parte) return false;
    if (textos.isEmpty() || textos.last().size() + 1 + item.size() > maximo_longitud_parte)
      textos << item;
    else
      textos.last() += u' ' + item;
  }
  if (textos.size() > partes.size()) return false;
  for (int i = 0; i < partes.size(); ++i) articulo.poner(partes[i], textos.value(i));
  return true;
}

QString suma(const TItemsArticulo& items)
{
  double total = 0;
  for (const auto& item : items) total += item.second;
  const QString texto = realat_limpio(total);
  return textoan(texto) == 0 ? QString() : texto;
}

// The record that the table points at afterwards is the one of before.
auto guardar_cursor(trelacion r)
{
  return qScopeGuard([r, posicion = r_ordinal_valor_apuntado(r)] {
    if (posicion >= 0) r_seek(r, posicion);
  });
}

bool apuntar(trelacion r, const QString& parte, const QString& codigo)
{
  bool ok;
  apuntar_sin_reintento = true;
  r_apuntar_por_valor_parte_igual(r, parte, codigo, ok);
  return ok && !r_ninguno(r);
}

bool ot_reservada(const QString& numero)
{
  tvalor v;
  return apuntar(rot, QStringLiteral("Nº OT"), numero) && r_leer_valor_apuntado(rot, v) &&
         mayusculas(r_lvp_por_nombre(v, rot, QStringLiteral("Estado"))) == u'R';
}

// What is still to come of the article on that order.
double pendiente_pedido(const QString& pedido, const QString& articulo)
{
  tvalor v;
  if (!apuntar(rpe, QStringLiteral("Código"), pedido) || !r_leer_valor_apuntado(rpe, v) ||
      mayusculas(r_lvp_por_nombre(v, rpe, QStringLiteral("Estado"))) != u'L')
    return 0;
  const int linea = LocalizarArticuloPedidoApuntado(articulo);
  if (!linea) return 0;
  const auto cantidad = [&](const QString& parte) {
    return textoan(r_lvp_por_nombre(v, rpe, parte + QString::number(linea)));
  };
  return textoan(
      realat_limpio(cantidad(QStringLiteral("Cantidad Pedida ")) - cantidad(QStringLiteral("Cantidad Servida "))));
}
}

TItemsArticulo LeerItemsArticulo(const tvalor& articulo, const QString& lista)
{
  QString texto;
  for (int parte : partes_lista(lista)) texto += articulo.texto(parte) + u' ';
  TItemsArticulo items;
  static const QRegularExpression item(QStringLiteral("([^()\\s]+)\\s*\\(([^()]*)\\)"));
  for (auto i = item.globalMatch(texto); i.hasNext();) {
    const auto hallado = i.next();
    items.append({hallado.captured(1), textoan(hallado.captured(2))});
  }
  return items;
}

bool PonerItemArticulo(tvalor& articulo, const QString& lista, const QString& documento, double cantidad)
{
  TItemsArticulo items = LeerItemsArticulo(articulo, lista);
  const auto es = [&](const auto& item) { return misma_clave(item.first, documento); };
  const auto hallado = std::find_if(items.begin(), items.end(), es);
  if (cantidad == 0)
    items.removeIf(es);
  else if (hallado != items.end())
    hallado->second = cantidad;
  else
    items.append({documento, cantidad});
  if (escribir_items(articulo, lista, items)) return true;
  d_track("Eve items " + lista + " " + documento);
  return false;
}

void RecontarArticulo(tvalor& articulo)
{
  const auto cursor_ot = guardar_cursor(rot), cursor_pe = guardar_cursor(rpe);
  const QString codigo = r_lvp_por_nombre(articulo, rar, QStringLiteral("Código"));
  const auto recontar = [&](const QString& lista, const QString& total, auto cantidad) {
    const TItemsArticulo antes = LeerItemsArticulo(articulo, lista);
    TItemsArticulo quedan;
    for (const auto& [documento, anterior] : antes)
      if (const double n = cantidad(documento, anterior); n != 0) quedan.append({documento, n});
    if (quedan != antes) escribir_items(articulo, lista, quedan);
    r_evp_por_nombre(articulo, rar, total, suma(quedan));
  };
  recontar(items_articulo::RESERVAS, QStringLiteral("Stock Reservado"),
           [](const QString& ot, double reservado) { return ot_reservada(ot) ? reservado : 0; });
  recontar(items_articulo::PEDIDOS, QStringLiteral("Stock Pedido"),
           [&](const QString& pedido, double) { return std::max(0.0, pendiente_pedido(pedido, codigo)); });
}

void ActualizarReservasPedidosArticuloApuntado()
{
  tvalor articulo;
  if (!r_leer_valor_apuntado(rar, articulo)) return d_track("Eve A2210322");
  RecontarArticulo(articulo);
  bool ok;
  r_reemplazar_valor_apuntado(rar, articulo, ok);
  if (!ok) d_track("Eve A2210323");
}

int LocalizarArticuloPedidoApuntado(const QString& codigo)
{
  tvalor pedido;
  if (!r_leer_valor_apuntado(rpe, pedido)) {
    d_track("Eve A2210321");
    return 0;
  }
  for (int linea = 1; linea <= 80; ++linea) {
    const QString articulo = r_lvp_por_nombre(pedido, rpe, QStringLiteral("Codigo Articulo ") + QString::number(linea));
    if (!articulo.isEmpty() && misma_clave(articulo, codigo)) return linea;
  }
  return 0;
}
