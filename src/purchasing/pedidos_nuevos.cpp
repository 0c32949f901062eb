// New purchase orders, from nothing, from another one or from what runs short.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/pedidos.h"
#include "purchasing/purchasing.h"

TDocumentoComercial NuevoPedido()
{
  TDocumentoComercial pedido;
  pedido.clase = TClaseDocumento::PEDIDO;
  pedido.fecha = texto_fecha_a_ddmmaaaa_con_ceros(tiempo_sistema_dd_mm_aaaa());
  pedido.estado = QStringLiteral("E");
  pedido.valorado = pedidos_valorados;
  return pedido;
}

TDocumentoComercial CopiaPedido(const TDocumentoComercial& modelo)
{
  TDocumentoComercial copia = modelo;
  const TDocumentoComercial nuevo = NuevoPedido();
  copia.codigo.clear();
  copia.fecha = nuevo.fecha;
  copia.estado = nuevo.estado;
  copia.valorado = nuevo.valorado;
  copia.gastos.clear();
  copia.anticipo.clear();  // paid for the other one
  for (TLineaDocumento& linea : copia.lineas) {
    linea.ranura = 0;
    linea.cantidad_servida.clear();
  }
  copia.importes = copia.Calcular();
  return copia;
}

bool PonerProveedor(TDocumentoComercial& pedido, const QString& codigo)
{
  const TRegistro proveedor(rpr, "Código", codigo);
  if (!proveedor) return false;
  pedido.codigo_socio = proveedor.texto("Código");
  if (const QString nombre = proveedor.texto("Nombre"); !nombre.isEmpty()) pedido.socio = nombre;
  const QString iva = proveedor.texto("% IVA");
  pedido.p_iva = iva.isEmpty() ? porcentaje_iva : iva;
  if (const QString forma = proveedor.texto("Cód. Forma Pago"); !forma.isEmpty()) PonerFormaPago(pedido, forma);
  return true;
}

bool PonerFormaPago(TDocumentoComercial& pedido, const QString& codigo)
{
  pedido.forma_pago = codigo;
  const TRegistro forma(rfp, "Código", codigo);
  if (!forma) return false;
  pedido.descripcion_pago = forma.texto("Descripcion");
  pedido.vencimiento = forma.texto("Vencimiento");
  pedido.dias_pago = forma.texto("Dias pago");
  pedido.nuestra_cuenta.clear();
  pedido.numero_cuenta.clear();
  const QString letras = mayusculas(forma.texto("Atributos"));
  if (letras.contains(u'R')) {
    pedido.nuestra_cuenta = forma.texto("Nuestra cuenta");
    pedido.numero_cuenta = TRegistro(rba, "Código", pedido.nuestra_cuenta).texto("Numero cuenta");
  } else if (letras.contains(u'T')) {
    pedido.numero_cuenta = TRegistro(rpr, "Código", pedido.codigo_socio).texto("NC");
  }
  return true;
}

double NecesidadArticulo(const tvalor& articulo)
{
  const auto numero = [&](const char* parte) { return textoan(r_lvp_por_nombre(articulo, rar, parte)); };
  return std::max(0.0, suma_cantidades(numero("Stock Minimo") + numero("Stock Reservado") - numero("Stock Pedido") -
                                       numero("Stock")));
}

double RedondearAPaquetes(const tvalor& articulo, double cantidad)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(articulo, rar, nombre); };
  double paquete = textoan(parte("Lote"));
  // A pack of sheets that are counted by their weight.
  if (const QString unidad = mayusculas(parte("Unidad Medida")); unidad == "KG" || unidad == "LIBRA")
    paquete *= KgsPorResma(articulo) / 500;
  if (paquete <= 0) return cantidad;
  constexpr double resto_sin_importancia = 0.01;
  const double enteros = std::floor(cantidad / paquete);
  return cantidad / paquete - enteros > resto_sin_importancia ? (enteros + 1) * paquete : cantidad;
}

namespace
{
// "Offset 80 70x100. O/Ref.: 1201"
QString descripcion_linea(const TRegistro& articulo, bool con_necesidad)
{
  TPrecioArticulo datos;
  a_precio_articulo(articulo.texto("Código"), datos);
  const TItemsArticulo reservas = LeerItemsArticulo(articulo.valor, items_articulo::RESERVAS);
  if (!con_necesidad || !pedidos_incluir_ots || reservas.isEmpty()) return datos.descripcion;
  const QString seguida = datos.descripcion + (datos.descripcion.endsWith(u'.') ? " " : ". ");  // "25x38 Inch."
  if (reservas.size() == 1) return seguida + St(1103) + ": " + reservas.first().first;
  QStringList items;
  for (const auto& [ot, cantidad] : reservas)
    items << ot + u'(' + UnidadesAInterfaz(realat_limpio(cantidad), articulo.texto("Unidad Medida")) + u')';
  return seguida + St(1104) + ": " + items.join(u' ');
}
}

TPedidoPreparado PrepararPedido(const QStringList& articulos)
{
  TPedidoPreparado preparado;
  TDocumentoComercial& pedido = preparado.pedido = NuevoPedido();
  for (const QString& codigo : articulos) {
    const TRegistro articulo(rar, "Código", codigo);
    if (!articulo) continue;
    if (pedido.socio.isEmpty()) {
      pedido.socio = articulo.texto("Proveedor");
      pedido.codigo_socio = CodigoConFicha(rpr, articulo.texto("Cód. Proveedor"), pedido.socio);
    }
    if (mayusculas(articulo.texto("Atributos")).contains(u'V')) continue;
    if (pedido.lineas.size() == maximo_lineas_documento) {
      preparado.sin_sitio = true;
      break;
    }
    const double necesidad = RedondearAPaquetes(articulo.valor, NecesidadArticulo(articulo.valor));
    TLineaDocumento linea;
    linea.tipo = QStringLiteral("A");
    linea.codigo = articulo.texto("Código");
    linea.descripcion = descripcion_linea(articulo, necesidad > 0);
    if (necesidad > 0) linea.cantidad = realat_limpio(necesidad);
    linea.precio = CosteConocido(articulo.valor);
    linea.importe = TextoImporte(necesidad * textoan(linea.precio));
    preparado.con_necesidades |= necesidad > 0;
    pedido.lineas.push_back(linea);
  }
  PonerProveedor(pedido, pedido.codigo_socio);
  pedido.importes = pedido.Calcular();
  return preparado;
}

QString ProponerNumeroPedido()
{
  qint64 ultimo = 0;
  const int parte = indice_parte_relacion_por_nombre(rpe, "Código");
  Recorrer(rpe, [&](const tvalor& v) {
    bool es_numero;
    const qint64 numero = v.texto(parte).toLongLong(&es_numero);
    if (es_numero) ultimo = std::max(ultimo, numero);
  });
  QString siguiente;
  do siguiente = QString::number(++ultimo);
  while (TRegistro(rpa, "Código Pedido", siguiente));
  return siguiente;
}
