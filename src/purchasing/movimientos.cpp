// Stock movements: the one way in which the stock of an article changes.
#include "common/Txt.h"
#include "estimation/pru.h"
#include "documents/documento.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "tables/relacion.h"

namespace
{
struct TMovimiento {
  trelacion articulos, movimientos, socios;  // socios: those of the partner; 0 without any
  QString codigo, fecha, documento, socio, valor_unitario, gastos, comentario;
  QChar tipo;
  double cantidad;
  bool pedido_al_dia = false;  // the order tells already what has come

  bool es(const char* tipos) const { return QLatin1String(tipos).contains(tipo); }
  // Goods that come back are no sale, and those sent back no purchase.
  bool devuelve() const { return es("C") ? cantidad < 0 : es("V") && cantidad > 0; }
  QString dia() const { return fecha.section(u' ', 0, 0); }
};

void anadir_nombre(QString& comentario, const QString& nombre)
{
  if (comentario.contains(nombre)) return;
  if (!comentario.isEmpty()) comentario += u' ';
  comentario = (comentario + nombre).left(maximo_longitud_parte);
}

// What comes fills the order's lines of the article one after the other, and the last one takes a surplus; what is sent
// back empties them from the end.
void repartir(std::vector<TLineaPedido>& lineas, double cantidad)
{
  if (cantidad >= 0) {
    for (TLineaPedido& linea : lineas) {
      const double cabe = &linea == &lineas.back() ? cantidad : std::min(cantidad, linea.Pendiente());
      linea.servida += cabe;
      cantidad -= cabe;
    }
    return;
  }
  for (auto linea = lineas.rbegin(); linea != lineas.rend(); ++linea) {
    const double sale = &*linea == &lineas.front() ? cantidad : std::max(cantidad, -std::max(0.0, linea->servida));
    linea->servida += sale;
    cantidad -= sale;
  }
}

// What the order has received, and its totals with it, as far as it exists and holds the article.
void servir_pedido(const TMovimiento& m, TOperacion& operacion)
{
  TRegistro pedido(rpe, "Código", m.documento);
  if (!pedido) return;
  auto lineas = LineasPedidoConArticulo(pedido.valor, m.codigo);
  if (lineas.empty()) return;
  repartir(lineas, m.cantidad);
  for (const TLineaPedido& linea : lineas)
    pedido.poner(QStringLiteral("Cantidad Servida ") + QString::number(linea.numero), realat_limpio(linea.servida));
  EscribirTotales(LeerDocumento(pedido), pedido);
  operacion.escribir(pedido);
}

// The name of the supplier or customer goes into the comment, the day into his record.
void fechar_socio(TMovimiento& m, TOperacion& operacion)
{
  TRegistro socio(m.socios, "Código", m.socio);
  if (!socio) return;
  anadir_nombre(m.comentario, socio.texto("Nombre"));
  if (m.devuelve()) return;
  socio.poner(m.es("C") ? "Ultima Compra" : "Ultima Venta", m.dia());
  operacion.escribir(socio);
}

// Of what was there and what came. Stock that is not there has no cost. Where nobody has said yet what the stock has
// cost, it is what comes; a gift says nothing of it. Once all that was paid for is sent back, the rest, which had come
// for nothing, takes the last price paid before.
QString coste_medio(double habia, const QString& antes, double cantidad, const QString& coste, const QString& pagado)
{
  const double queda = suma_cantidades(habia + cantidad);
  if (habia <= 0 || queda <= 0 || antes.trimmed().isEmpty()) return textoan(coste) == 0 ? antes : coste;
  const double nuevo = (habia * textoan(antes) + cantidad * textoan(coste)) / queda;
  const bool solo_regalado = cantidad < 0 && nuevo < textoan(pagado) / 1000;  // averages are rounded
  return solo_regalado ? pagado : realat(0, 6, nuevo);
}

bool con_letra(const TRegistro& articulo, QChar letra)
{
  return mayusculas(articulo.texto("Atributos")).contains(letra);
}

// Stock, costs and dates of the article after the movement.
void mover_articulo(const TMovimiento& m, TRegistro& a)
{
  const double antes = a.numero("Stock");
  if (m.es("CF") && !m.valor_unitario.trimmed().isEmpty()) {  // only a typed 0 is a gift
    const QString coste = realat_limpio(textoan(m.valor_unitario)), pagado = CosteConocido(a.valor);
    a.poner("Coste Medio", coste_medio(antes, a.texto("Coste Medio"), m.cantidad, coste, pagado));
    a.poner("Ultimo Coste", textoan(coste) != 0 ? coste : pagado);  // the next one will not be free
  }
  // Of articles that generate no stock movements, purchases change the costs, and only a count the stock.
  if (m.es("R") || !con_letra(a, u'V'))
    a.poner("Stock",
            m.es("RI") ? realat(0, 4, antes + m.cantidad) : realat_limpio(suma_cantidades(antes + m.cantidad)));
  if (m.devuelve()) return;
  if (m.es("C")) {
    a.poner("Ultimos Gastos", m.gastos);
    a.poner("Ultima Compra", m.dia());
  } else if (m.es("V")) {
    if (!con_letra(a, u'E')) a.poner("Precio Venta", m.valor_unitario);  // fixed on its card
    a.poner("Ultima Salida", m.dia());
  }
}

tvalor anotacion(const TMovimiento& m, const TRegistro& articulo, const QString& precio_venta)
{
  tvalor v;
  const std::pair<const char*, QString> partes[] = {
      {"Codigo", articulo.texto("Código")},
      {"Fecha", m.fecha},
      {"Tipo", m.tipo},
      {"Cantidad", realat(0, 4, m.cantidad)},
      {"Stock", articulo.texto("Stock")},
      {"Documento", m.documento},
      {"Comentario", m.comentario},
      {"Ultimo Coste", articulo.texto("Ultimo Coste")},
      {"Coste Medio", articulo.texto("Coste Medio")},
      {"Precio Venta", m.es("IV") ? m.valor_unitario : precio_venta},
  };
  for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, m.movimientos, QString(parte), texto);
  return v;
}

void hacer(TMovimiento& m)
{
  if (!usuario_actual.isEmpty())
    m.comentario = (u'[' + usuario_actual + QStringLiteral("] ") + m.comentario).trimmed().left(maximo_longitud_parte);
  const bool con_pedido = m.es("C") && !m.documento.isEmpty();
  TOperacion operacion({con_pedido ? rpe : 0, m.articulos, m.movimientos, m.socios});
  TRegistro articulo(m.articulos, "Código", m.codigo);
  if (!articulo) return;
  if (m.socios) fechar_socio(m, operacion);
  if (con_pedido) {
    if (!m.pedido_al_dia) servir_pedido(m, operacion);
    RecontarArticulo(articulo.valor, m.documento);  // goods sent back are on order again
  }
  const QString precio_venta = a_precio_articulo_venta_valor(articulo.valor);
  if (!m.es("M")) {
    mover_articulo(m, articulo);
    operacion.escribir(articulo);
  }
  operacion.anadir(m.movimientos, anotacion(m, articulo, precio_venta));
  operacion.confirmar();
}
}

void p_hacer_movimiento_articulo(trelacion articulos, trelacion movimientos, trelacion clientes, trelacion proveedores,
                                 const QString& codigo, const QString& fecha, const QString& tipo, double cantidad,
                                 const QString& documento, const QString& socio, const QString& valor_unitario,
                                 const QString& gastos, const QString& comentario, bool& ok)
{
  ok = false;
  const QChar letra = tipo.isEmpty() ? QChar() : mayusculas(tipo).front();
  if (letra.isNull() || !QStringLiteral("CFIMRV").contains(letra)) {
    d_track("Eve P83832");
    return d_track("[Tipo Mov " + tipo + "]");
  }
  TMovimiento m{articulos, movimientos,    0,      codigo,     fecha, documento,
                socio,     valor_unitario, gastos, comentario, letra, cantidad};
  if (!socio.isEmpty()) m.socios = letra == u'C' ? proveedores : letra == u'V' ? clientes : 0;
  try {
    hacer(m);
    ok = true;
  } catch (const ErrorES& error) {
    d_track("Eve P54320 " + codigo + ": " + error.mensaje());
  }
}

void EntrarDePedido(const TDocumentoComercial& pedido, const TLineaDocumento& linea)
{
  // Many orders are written without prices; only a typed 0 is a gift.
  const QString coste =
      linea.precio.isEmpty() ? CosteConocido(TRegistro(rar, "Código", linea.codigo).valor) : linea.precio;
  TMovimiento m{rar,
                rarm,
                pedido.codigo_socio.isEmpty() ? 0 : rpr,
                linea.codigo,
                tiempo_sistema_dd_mm_aaaa_hh_mm(),
                pedido.codigo,
                pedido.codigo_socio,
                coste,
                {},
                {},
                u'C',
                linea.Pendiente(),
                true};
  try {
    hacer(m);
  } catch (const ErrorES& error) {  // of eighty lines, which one?
    throw ErrorES(MotivoMovimientoFallido(linea.codigo) + u' ' + error.mensaje());
  }
}

QString MotivoMovimientoFallido(const QString& articulo)
{
  return QStringLiteral("The stock movement of the article \"%1\" could not be recorded. Its stock is as it was.")
      .arg(articulo);
}

void AvisarMovimientoFallido(const QString& articulo)
{
  d_track("Eve movimiento " + articulo);
  h_mensaje_key(MotivoMovimientoFallido(articulo));
}
