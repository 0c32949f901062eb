// Stock movements: the one way in which the stock of an article changes.
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "tables/relacion.h"

namespace
{
struct ErrorMovimiento {
  QString suceso;  // for the trace
};

// A record that a movement changes. It gets its old contents back when the movement fails later on.
class TRegistro
{
public:
  TRegistro(trelacion relacion, const QString& clave) : r(relacion), codigo(clave) {}
  ~TRegistro()
  {
    bool ok = false;
    if (escrito && apuntar(ok)) r_reemplazar_valor_apuntado(r, antes, ok);
    if (escrito && !ok) d_track("Eve P54321 " + codigo);
  }
  TRegistro(const TRegistro&) = delete;
  TRegistro& operator=(const TRegistro&) = delete;

  bool leer()  // false: there is no such record
  {
    bool ok;
    if (codigo.isEmpty() || !apuntar(ok)) return false;
    if (!ok || !r_leer_valor_apuntado(r, antes)) throw ErrorMovimiento{"Eve P37153 " + codigo};
    v = antes;
    return true;
  }
  QString texto(const QString& parte) const { return r_lvp_por_nombre(v, r, parte); }
  double numero(const QString& parte) const { return textoan(texto(parte)); }
  void poner(const QString& parte, const QString& valor) { r_evp_por_nombre(v, r, parte, valor); }
  void escribir()
  {
    bool ok = false;
    if (apuntar(ok) && ok) r_reemplazar_valor_apuntado(r, v, ok);
    if (!ok) throw ErrorMovimiento{"Eve P44720 " + codigo};
    escrito = true;
  }
  void confirmar() { escrito = false; }

  tvalor v;

private:
  // Found, or the search itself failed: ok tells.
  bool apuntar(bool& ok) const
  {
    r_apuntar_por_valor_parte_igual(r, QStringLiteral("Código"), codigo, ok);
    return !ok || !r_ninguno(r);
  }

  trelacion r;
  QString codigo;
  tvalor antes;
  bool escrito = false;
};

struct TMovimiento {
  trelacion articulos, movimientos, socios;  // socios: those of the partner; 0 without any
  QString codigo, fecha, documento, socio, valor_unitario, gastos, comentario;
  QChar tipo;
  double cantidad;

  bool es(const char* tipos) const { return QLatin1String(tipos).contains(tipo); }
  QString dia() const { return fecha.section(u' ', 0, 0); }
};

void anadir_nombre(QString& comentario, const QString& nombre)
{
  if (comentario.contains(nombre)) return;
  if (!comentario.isEmpty()) comentario += u' ';
  comentario = (comentario + nombre).left(maximo_longitud_parte);
}

// What the order's line has received, as far as the order and the line exist.
void servir_pedido(const TMovimiento& m, TRegistro& pedido)
{
  if (!pedido.leer()) return;
  const int linea = LocalizarArticuloPedidoApuntado(m.codigo);
  if (!linea) return;
  const QString servida = QStringLiteral("Cantidad Servida ") + QString::number(linea);
  pedido.poner(servida, realat_limpio(pedido.numero(servida) + m.cantidad));
  pedido.escribir();
}

// Stock, costs and dates of the article after the movement.
void mover_articulo(const TMovimiento& m, TRegistro& a)
{
  const double antes = a.numero("Stock");
  if (m.es("CF")) {
    const QString stock = realat_limpio(antes + m.cantidad), coste = realat_limpio(textoan(m.valor_unitario));
    const double s = textoan(stock), c = textoan(coste);
    a.poner("Coste Medio",
            s == 0 ? coste : realat(0, 6, ((s - m.cantidad) * a.numero("Coste Medio") + c * m.cantidad) / s));
    a.poner("Ultimo Coste", coste);
    a.poner("Stock", stock);
  } else if (m.es("RI"))
    a.poner("Stock", realat(0, 4, antes + m.cantidad));
  if (m.es("C")) {
    a.poner("Ultimos Gastos", m.gastos);
    a.poner("Ultima Compra", m.dia());
  } else if (m.es("V")) {
    a.poner("Stock", realat_limpio(antes + m.cantidad));
    a.poner("Precio Venta", m.valor_unitario);
    a.poner("Ultima Salida", m.dia());
  }
}

void anotar(const TMovimiento& m, const TRegistro& articulo, const QString& precio_venta)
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
      {"Ultimo Coste", m.es("C") ? m.valor_unitario : articulo.texto("Ultimo Coste")},
      {"Coste Medio", articulo.texto("Coste Medio")},
      {"Precio Venta", m.es("IV") ? m.valor_unitario : precio_venta},
  };
  for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, m.movimientos, QString(parte), texto);
  bool ok;
  r_anadir_valor(m.movimientos, v, ok);
  if (!ok) throw ErrorMovimiento{"Eve P54320"};
}

void hacer(TMovimiento& m)
{
  const bool con_pedido = m.es("C") && !m.documento.isEmpty();
  // All locks first, orders before articles as everywhere: nobody waits with half a movement written.
  std::optional<TBloqueo> bloqueo_pedidos, bloqueo_socios;
  if (con_pedido) bloqueo_pedidos.emplace(rpe);
  const TBloqueo bloqueo_articulos(m.articulos);
  if (m.socios) bloqueo_socios.emplace(m.socios);
  const TBloqueo bloqueo_movimientos(m.movimientos);

  TRegistro articulo(m.articulos, m.codigo), pedido(rpe, m.documento), socio(m.socios, m.socio);
  if (!articulo.leer()) return;
  if (m.socios) {
    if (socio.leer()) {
      anadir_nombre(m.comentario, socio.texto("Nombre"));
      socio.poner(m.es("C") ? "Ultima Compra" : "Ultima Venta", m.dia());
      socio.escribir();
    } else if (m.es("V"))
      return;  // sold to nobody the company knows: the stock stays
  }
  if (con_pedido) {
    servir_pedido(m, pedido);
    RecontarArticulo(articulo.v);
  }
  const QString precio_venta = a_precio_articulo_venta_valor(articulo.v);
  if (!m.es("M")) {
    mover_articulo(m, articulo);
    articulo.escribir();
  }
  anotar(m, articulo, precio_venta);
  for (TRegistro* registro : {&articulo, &pedido, &socio}) registro->confirmar();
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
  if (!usuario_actual.isEmpty())
    m.comentario = (u'[' + usuario_actual + QStringLiteral("] ") + comentario).left(maximo_longitud_parte);
  try {
    hacer(m);
    ok = true;
  } catch (const ErrorMovimiento& error) {
    d_track(error.suceso);
  }
}

void AvisarMovimientoFallido(const QString& articulo)
{
  d_track("Eve movimiento " + articulo);
  h_mensaje_key(
      QStringLiteral("The stock movement of the article \"%1\" could not be recorded. Its stock is as it was.")
          .arg(articulo));
}
