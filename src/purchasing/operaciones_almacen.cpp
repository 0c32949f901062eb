#include "purchasing/operaciones_almacen.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"

namespace
{
// Delivery notes of suppliers repeat the number as it stands on the paper.
TRegistro documento_de(const TEntradaAlmacen& e)
{
  return e.produccion ? TRegistro(rot, "Nº OT", CodigoDeImpreso(rot, "Nº OT", e.documento))
                      : TRegistro(rpe, "Código", CodigoDeImpreso(rpe, "Código", e.documento));
}

bool mover(const QString& articulo, const char* tipo, double cantidad, const QString& documento,
           const QString& proveedor, const QString& coste, const QString& comentario)
{
  bool ok = false;
  p_hacer_movimiento_articulo(rar, rarm, 0, rpr, articulo, tiempo_sistema_dd_mm_aaaa_hh_mm(), tipo, cantidad, documento,
                              proveedor, coste, {}, comentario, ok);
  return ok;
}

QString motivo_pedido(const TEntradaAlmacen& e)
{
  const TRegistro pedido = documento_de(e);
  if (!pedido) return St(10989) + e.documento;
  const QString estado = mayusculas(pedido.texto("Estado"));
  if (estado != "L")
    return QStringLiteral("The order %1 is \"%2\". Goods come in for listed orders only.")
        .arg(pedido.texto("Código"), estado_pedido_largo(estado));
  if (LineasPedidoConArticulo(pedido.valor, e.articulo).empty())
    return St(10991) + e.documento + St(10992) + e.articulo;
  return RegistroEnUso(pedido) ? St(11058) : QString();
}
}

QString MotivoEntrada(const TEntradaAlmacen& e)
{
  if (e.documento.isEmpty()) return {};
  if (e.produccion) return documento_de(e) ? QString() : St(10040) + u'[' + e.documento + u']';
  return motivo_pedido(e);
}

double ExcesoEntrada(const TEntradaAlmacen& e)
{
  if (e.produccion) return 0;
  const TRegistro pedido = documento_de(e);
  if (!pedido) return 0;
  double pendiente = 0;
  for (const TLineaPedido& linea : LineasPedidoConArticulo(pedido.valor, e.articulo))
    pendiente += linea.pedida - linea.servida;
  return std::max(0.0, suma_cantidades(e.cantidad - pendiente));
}

QString AnotarEntrada(const TEntradaAlmacen& e)
{
  TOperacion entrada({rpe, rar, rarm, rpr});
  const TRegistro articulo(rar, "Código", e.articulo);
  if (!articulo) return St(10120) + ": " + e.articulo + u'.';
  if (const QString motivo = MotivoEntrada(e); !motivo.isEmpty()) return motivo;
  if (ExcesoEntrada(e) > e.exceso_admitido)
    return "Somebody else has received goods of the order " + e.documento +
           " at the same time. Nothing has been entered: look at what is still to come.";
  QString proveedor = articulo.texto("Cód. Proveedor"), documento = e.documento;
  if (!e.documento.isEmpty()) {
    const TRegistro suyo = documento_de(e);
    proveedor = e.produccion ? QString() : suyo.texto("Codigo Proveedor");
    documento = suyo.texto(e.produccion ? "Nº OT" : "Código");
  }
  if (!mover(e.articulo, e.produccion ? "F" : "C", e.cantidad, documento, proveedor, e.coste, e.comentario))
    return MotivoMovimientoFallido(e.articulo);
  entrada.confirmar();
  return {};
}

QString AnotarRecuento(const QString& articulo, double diferencia, const QString& comentario)
{
  if (!TRegistro(rar, "Código", articulo)) return St(10120) + ": " + articulo + u'.';
  if (diferencia == 0 || mover(articulo, "R", diferencia, {}, {}, {}, comentario)) return {};
  return MotivoMovimientoFallido(articulo);
}

// ---- Costs ----

namespace
{
QString coste_nuevo(const TRegistro& articulo, const TCambioCostes& c)
{
  if (!c.coste.isEmpty() || articulo.texto("Coste Medio").trimmed().isEmpty()) return c.coste;
  const QString unidad = articulo.texto("Unidad Medida");
  const double mostrado = textoan(CosteAInterfaz(articulo.texto("Coste Medio"), unidad));
  return CosteADisco(realat(0, c.decimales, mostrado * (1 + textoan(c.porcentaje) / 100)), unidad);
}
}

QString CambiarCostes(const QStringList& articulos, const TCambioCostes& c, QStringList& en_uso)
{
  TOperacion cambio({rar, rarm});
  QStringList ocupados;
  for (const QString& codigo : articulos) {
    TRegistro articulo(rar, "Código", codigo);
    if (!articulo) continue;
    if (RegistroEnUso(articulo)) {
      ocupados << codigo;
      continue;
    }
    const QString antes = CosteAInterfaz(articulo.texto("Coste Medio"), articulo.texto("Unidad Medida"));
    articulo.poner("Coste Medio", coste_nuevo(articulo, c));
    cambio.escribir(articulo);
    if (!mover(codigo, "M", 0, {}, {}, {},
               c.coste.isEmpty() ? "Change of average cost: " + c.porcentaje + u'%'
                                 : "Change of average cost. Before: " + antes))
      return MotivoMovimientoFallido(codigo);
  }
  cambio.confirmar();
  en_uso = ocupados;
  return {};
}
