// What is reserved and ordered of an article: lists of items "document(quantity)" in a few parts of its record.
#include "common/Txt.h"
#include "documents/documento.h"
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

// An order may be called "PO 12". In the list its blanks are hard ones, which no item begins or ends with.
constexpr QChar BLANCO_FIJO(0xA0);

// Whole items only: a cut one would be read as another quantity or another document.
bool escribir_items(tvalor& articulo, const QString& lista, const TItemsArticulo& items)
{
  const QList<int> partes = partes_lista(lista);
  QStringList textos;
  for (const auto& [documento, cantidad] : items) {
    const QString item = QString(documento).replace(u' ', BLANCO_FIJO) + u'(' + realat_limpio(cantidad) + u')';
    if (item.size() > maximo_longitud_parte) return false;
    if (textos.isEmpty() || textos.last().size() + 1 + item.size() > maximo_longitud_parte)
      textos << item;
    else
      textos.last() += u' ' + item;
    if (textos.size() > partes.size()) return false;
  }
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

bool ot_reservada(const QString& numero)
{
  apuntar_sin_reintento = true;
  return mayusculas(TRegistro(rot, QStringLiteral("Nº OT"), numero).texto(QStringLiteral("Estado"))) == u'R';
}

// What is still to come of the article on that order.
double pendiente_pedido(const QString& pedido, const QString& articulo, QChar estado = u'L')
{
  const TRegistro registro(rpe, QStringLiteral("Código"), pedido);
  if (!registro || mayusculas(registro.texto(QStringLiteral("Estado"))) != estado) return 0;
  double pendiente = 0;
  for (const TLineaPedido& linea : LineasPedidoConArticulo(registro.valor, articulo)) pendiente += linea.Pendiente();
  return textoan(realat_limpio(pendiente));
}

QStringList documentos_en(trelacion r, QChar estado_buscado)
{
  QStringList documentos;
  const int codigo = indice_parte_relacion_por_nombre(r, QStringLiteral("Código")),
            estado = indice_parte_relacion_por_nombre(r, QStringLiteral("Estado"));
  Recorrer(
      r,
      [&](const tvalor& v) {
        if (mayusculas(v.texto(estado)) == estado_buscado) documentos << v.texto(codigo);
      },
      std::max(codigo, estado));
  return documentos;
}

// Delivery notes and invoices whose print will take the article out, by the figure on their line.
QStringList sin_imprimir_con(const QString& articulo)
{
  QStringList documentos;
  for (const trelacion r : {ral, rfa})
    for (const QString& codigo : documentos_en(r, u'E')) {
      const TDocumentoComercial documento = LeerDocumento(TRegistro(r, QStringLiteral("Código"), codigo));
      if (std::ranges::any_of(documento.lineas, [&](const TLineaDocumento& linea) {
            return linea.EsArticulo() && !linea.sale_con_otro && misma_clave(linea.codigo, articulo);
          }))
        documentos << codigo;
    }
  return documentos;
}

// With its last part in use, the list of orders may have had no room for some: then all that are listed count.
QStringList pedidos_posibles(const tvalor& articulo, const QString& otro)
{
  if (!articulo.vacio(partes_lista(items_articulo::PEDIDOS).last())) return documentos_en(rpe, u'L');
  QStringList pedidos;
  for (const auto& item : LeerItemsArticulo(articulo, items_articulo::PEDIDOS)) pedidos << item.first;
  const auto es_otro = [&](const QString& pedido) { return misma_clave(pedido, otro); };
  if (!otro.isEmpty() && std::ranges::none_of(pedidos, es_otro)) pedidos << otro;
  return pedidos;
}

// The sum is that of all of them, however many the list has room for.
void recontar_pedidos(tvalor& articulo, const QStringList& posibles)
{
  const QString codigo = r_lvp_por_nombre(articulo, rar, QStringLiteral("Código"));
  TItemsArticulo items;
  for (const QString& pedido : posibles)
    if (const double pendiente = pendiente_pedido(pedido, codigo); pendiente != 0) items.append({pedido, pendiente});
  r_evp_por_nombre(articulo, rar, QStringLiteral("Stock Pedido"), suma(items));
  while (!escribir_items(articulo, items_articulo::PEDIDOS, items)) items.removeLast();
}

void recontar_reservas(tvalor& articulo)
{
  TItemsArticulo items = LeerItemsArticulo(articulo, items_articulo::RESERVAS);
  if (items.removeIf([](const auto& item) { return item.second == 0 || !ot_reservada(item.first); }))
    escribir_items(articulo, items_articulo::RESERVAS, items);
  r_evp_por_nombre(articulo, rar, QStringLiteral("Stock Reservado"), suma(items));
}
}

TItemsArticulo LeerItemsArticulo(const tvalor& articulo, const QString& lista)
{
  QString texto;
  for (int parte : partes_lista(lista)) texto += articulo.texto(parte) + u' ';
  TItemsArticulo items;
  static const QRegularExpression item(QStringLiteral("([^ ].*?) *\\(([^()]*)\\)(?= |$)"));
  for (auto i = item.globalMatch(texto); i.hasNext();) {
    const auto hallado = i.next();
    items.append({hallado.captured(1).replace(BLANCO_FIJO, u' '), textoan(hallado.captured(2))});
  }
  return items;
}

bool PonerReserva(tvalor& articulo, const QString& ot, double cantidad)
{
  TItemsArticulo items = LeerItemsArticulo(articulo, items_articulo::RESERVAS);
  const auto es = [&](const auto& item) { return misma_clave(item.first, ot); };
  const auto hallado = std::find_if(items.begin(), items.end(), es);
  if (cantidad == 0)
    items.removeIf(es);
  else if (hallado != items.end())
    hallado->second = cantidad;
  else
    items.append({ot, cantidad});
  if (escribir_items(articulo, items_articulo::RESERVAS, items)) return true;
  d_track("Eve reserva " + ot);
  return false;
}

void RecontarArticulo(tvalor& articulo, const QString& pedido)
{
  recontar_reservas(articulo);
  recontar_pedidos(articulo, pedidos_posibles(articulo, pedido));
}

namespace
{
QString unidades(const QString& unidad)
{
  return plural(a_texto_unidad_medida_a_texto_interfaz(unidad));
}

// "500 Kgs are in stock, 0 reserved and 400 on order." Empty: nothing is there.
QString frase_existencias(const tvalor& articulo, double pedido)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(articulo, rar, nombre); };
  const QString unidad = parte("Unidad Medida");
  QStringList cifras;
  bool ninguna = true;
  for (const double cifra : {textoan(parte("Stock")), textoan(parte("Stock Reservado")), pedido}) {
    ninguna = ninguna && suma_cantidades(cifra) == 0;
    cifras << UnidadesAInterfaz(realat_limpio(cifra), unidad);
  }
  return ninguna ? QString()
                 : QStringLiteral("%1 %4 are in stock, %2 reserved and %3 on order.")
                       .arg(cifras[0], cifras[1], cifras[2], unidades(unidad));
}

// Its stock, what is reserved and what is on order are kept in kilograms, metres or pieces.
QString motivo_existencias(tvalor& articulo, const QString& unidad)
{
  RecontarArticulo(articulo);
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(articulo, rar, nombre); };
  double pedido = textoan(parte("Stock Pedido"));
  // Orders that are not sent yet may be sent, or completed, as they are.
  for (const QString& sin_enviar : documentos_en(rpe, u'E'))
    pedido += pendiente_pedido(sin_enviar, parte("Código"), u'E');
  const QString frase = frase_existencias(articulo, pedido);
  if (frase.isEmpty()) return {};
  return frase + QStringLiteral(
                     " They would be taken for %1. Copy the article for the new unit, or close its orders and jobs and "
                     "count it to 0 first.")
                     .arg(unidades(unidad));
}
}

QString AvisoBorrarArticulos(const QStringList& codigos)
{
  QString frase;
  int cuantos = 0;
  for (const QString& codigo : codigos) {
    const TRegistro articulo(rar, QStringLiteral("Código"), codigo);
    const double pedido = articulo.numero("Stock Pedido");
    const QString suya = frase_existencias(articulo.valor, pedido);
    // Who never counts his store has less than nothing there.
    if (suya.isEmpty() || std::max({articulo.numero("Stock"), articulo.numero("Stock Reservado"), pedido}) <= 0)
      continue;
    frase = suya;
    ++cuantos;
  }
  if (cuantos == 0) return {};
  return codigos.size() == 1 ? u' ' + frase
                             : QStringLiteral(" %1 of them are in stock, reserved or on order.").arg(cuantos);
}

QString MotivoOtraUnidad(tvalor articulo, const QString& unidad)
{
  const QString antes = r_lvp_por_nombre(articulo, rar, QStringLiteral("Unidad Medida")), una = QStringLiteral("1");
  if (!CuentanIgual(antes, unidad)) {
    if (const QString motivo = motivo_existencias(articulo, unidad); !motivo.isEmpty()) return motivo;
  } else if (CantidadADisco(una, antes) == CantidadADisco(una, unidad)) {
    return {};
  }
  // Their lines hold what was typed: pounds are no kilograms.
  const QStringList documentos = sin_imprimir_con(r_lvp_por_nombre(articulo, rar, QStringLiteral("Código")));
  if (documentos.isEmpty()) return {};
  constexpr int caben = 10;
  return QStringLiteral(
             "These delivery notes and invoices hold the article and are not printed yet: %1. Their %2 would be taken "
             "for %3. Print or delete them first.")
      .arg(documentos.mid(0, caben).join(QStringLiteral(", ")) + (documentos.size() > caben ? " ..." : ""),
           unidades(antes), unidades(unidad));
}

void ContarPedidosArticulo(const QString& codigo)
{
  TOperacion cuenta({rpe, rar});
  TRegistro articulo(rar, QStringLiteral("Código"), codigo);
  if (!articulo) return;
  recontar_pedidos(articulo.valor, documentos_en(rpe, u'L'));
  cuenta.escribir(articulo);
  cuenta.confirmar();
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

// ---- Lines of an order ----

double TLineaPedido::Pendiente() const
{
  return std::max(0.0, suma_cantidades(pedida - servida));
}

std::vector<TLineaPedido> LineasPedidoConArticulo(const tvalor& pedido, const QString& codigo)
{
  const auto parte = [](const char* nombre) { return indice_parte_relacion_por_nombre(rpe, nombre); };
  const int articulo = parte("Codigo Articulo 1"), paso = parte("Codigo Articulo 2") - articulo,
            pedida = parte("Cantidad Pedida 1"), servida = parte("Cantidad Servida 1");
  std::vector<TLineaPedido> lineas;
  for (int n = 0; n < 80; ++n)
    if (!pedido.vacio(articulo + n * paso) && misma_clave(pedido.texto(articulo + n * paso), codigo))
      lineas.push_back({n + 1, textoan(pedido.texto(pedida + n * paso)), textoan(pedido.texto(servida + n * paso))});
  return lineas;
}

int LocalizarArticuloPedidoApuntado(const QString& codigo)
{
  tvalor pedido;
  if (!r_leer_valor_apuntado(rpe, pedido)) {
    d_track("Eve A2210321");
    return 0;
  }
  const auto lineas = LineasPedidoConArticulo(pedido, codigo);
  return lineas.empty() ? 0 : lineas.front().numero;
}
