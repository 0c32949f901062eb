#include "purchasing/pedidos.h"

#include "common/Txt.h"
#include "purchasing/pagos.h"
#include "purchasing/purchasing.h"

namespace
{
using enum TResultadoDocumento;

QStringList articulos_de(const TDocumentoComercial& pedido)
{
  QStringList articulos;
  for (const TLineaDocumento& linea : pedido.lineas) articulos << linea.codigo;
  return articulos;
}

bool abierto(const TDocumentoComercial& pedido)
{
  return pedido.estado == "E" || pedido.estado == "L";
}

// The day on which the payments begin to count is that of the receipt.
std::optional<std::vector<TPlazoPago>> plazos_desde_hoy(TDocumentoComercial pedido)
{
  pedido.fecha = tiempo_sistema_dd_mm_aaaa();
  pedido.importes = pedido.Calcular();
  return pedido.Plazos();
}
}

void AnotarPedidoEnArticulos(TOperacion& operacion, const TDocumentoComercial& pedido, const QStringList& otros)
{
  QStringList articulos = articulos_de(pedido) + otros;
  std::ranges::sort(articulos);
  articulos.removeDuplicates();
  for (const QString& codigo : articulos) {
    TRegistro articulo(rar, "Código", codigo);
    if (!articulo) continue;
    RecontarArticulo(articulo.valor, pedido.codigo);
    operacion.escribir(articulo);
  }
}

namespace
{
// What has come, as it stands by now, unless the user has changed it himself.
void conservar_servido(TDocumentoComercial& pedido, const TDocumentoComercial& leido,
                       const TDocumentoComercial& guardado)
{
  const auto de_ranura = [](const TDocumentoComercial& d, const TLineaDocumento& linea) -> const TLineaDocumento* {
    const auto igual = std::ranges::find_if(d.lineas, [&](const TLineaDocumento& otra) {
      return linea.ranura && otra.ranura == linea.ranura && misma_clave(otra.codigo, linea.codigo);
    });
    return igual == d.lineas.end() ? nullptr : &*igual;
  };
  for (TLineaDocumento& linea : pedido.lineas) {
    const TLineaDocumento *antes = de_ranura(leido, linea), *ahora = de_ranura(guardado, linea);
    if (antes && ahora && antes->cantidad_servida == linea.cantidad_servida)
      linea.cantidad_servida = ahora->cantidad_servida;
  }
}

// The same for everything before the lines.
void escribir_cambios(const TDocumentoComercial& pedido, const TDocumentoComercial& leido, TRegistro& registro)
{
  const tvalor guardado = registro.valor;
  EscribirDocumento(leido, registro);
  const tvalor antes = registro.valor;
  EscribirDocumento(pedido, registro);
  const int primera_linea = indice_parte_relacion_por_nombre(rpe, "Codigo Articulo 1");
  for (int parte = 1; parte < primera_linea; ++parte)
    if (registro.valor.texto(parte) == antes.texto(parte)) registro.valor.poner(parte, guardado.texto(parte));
  EscribirTotales(LeerDocumento(registro), registro);
}
}

TResultadoDocumento GuardarPedido(const TDocumentoComercial& pedido, const TDocumentoComercial* leido)
{
  if (pedido.lineas.size() > maximo_lineas_documento) return DEMASIADAS_LINEAS;
  TOperacion cambio({rpe, rpa, rar});
  TRegistro registro(rpe, "Código", pedido.codigo);
  if (bool(registro) != bool(leido)) return leido ? NO_ESTA : NUMERO_USADO;
  TDocumentoComercial ahora = pedido;
  QStringList antes;
  if (leido) {
    const TDocumentoComercial guardado = LeerDocumento(registro);
    antes = articulos_de(guardado);
    conservar_servido(ahora, *leido, guardado);
  } else {
    registro = TRegistro::nuevo(rpe);
  }
  for (TLineaDocumento& linea : ahora.lineas) linea.ranura = 0;
  if (leido) {
    escribir_cambios(ahora, *leido, registro);
    cambio.escribir(registro);
    if (ahora.codigo_socio != leido->codigo_socio || ahora.socio != leido->socio) {
      if (pagos_proveedores.EnUso(ahora.codigo)) return EN_USO;
      PasarPagosASuProveedor(cambio, registro);
    }
  } else {
    EscribirDocumento(ahora, registro);
    cambio.anadir(registro);
  }
  AnotarPedidoEnArticulos(cambio, LeerDocumento(registro), antes);
  cambio.confirmar();
  return HECHO;
}

bool TienePendiente(const TDocumentoComercial& pedido)
{
  return std::ranges::any_of(pedido.lineas, [](const TLineaDocumento& linea) { return linea.Pendiente() > 0; });
}

QStringList ArticulosSinFicha(const TDocumentoComercial& pedido)
{
  QStringList articulos;
  for (const TLineaDocumento& linea : pedido.lineas)
    if (linea.Pendiente() > 0 && !linea.codigo.isEmpty() && !TRegistro(rar, "Código", linea.codigo))
      articulos << linea.codigo;
  articulos.removeDuplicates();
  return articulos;
}

TResultadoDocumento CompletarPedido(const QString& codigo, bool entrar_pendiente)
{
  TOperacion recepcion({rpe, rpa, rar, rarm, rpr});
  TRegistro registro(rpe, "Código", codigo);
  if (!registro) return NO_ESTA;
  if (RegistroEnUso(registro)) return EN_USO;
  TDocumentoComercial pedido = LeerDocumento(registro);
  if (!abierto(pedido)) return OTRO_ESTADO;

  std::vector<TLineaDocumento> entran;
  pedido.estado = QStringLiteral("P");
  if (entrar_pendiente)
    for (TLineaDocumento& linea : pedido.lineas) {
      if (linea.Pendiente() <= 0) continue;
      entran.push_back(linea);
      linea.cantidad_servida = linea.cantidad;
      registro.poner("Cantidad Servida " + QString::number(linea.ranura), linea.cantidad_servida);
    }
  const auto plazos = plazos_desde_hoy(pedido);
  if (!plazos) return DEMASIADOS_PLAZOS;
  registro.poner("Estado", pedido.estado);
  EscribirTotales(pedido, registro);
  recepcion.escribir(registro);
  EmitirPagos(recepcion, registro, *plazos);
  AnotarPedidoEnArticulos(recepcion, pedido);
  for (const TLineaDocumento& linea : entran) EntrarDePedido(pedido, linea);
  recepcion.confirmar();
  return HECHO;
}

TResultadoDocumento PagarPedido(const QString& codigo)
{
  TOperacion pago({rpe, rpa});
  TRegistro registro(rpe, "Código", codigo);
  if (!registro) return NO_ESTA;
  if (RegistroEnUso(registro) || pagos_proveedores.EnUso(codigo)) return EN_USO;
  if (registro.texto("Estado") != "P") return OTRO_ESTADO;
  registro.poner("Estado", "G");
  pago.escribir(registro);
  pagos_proveedores.PagarTodos(pago, codigo);
  pago.confirmar();
  return HECHO;
}

void BorrarPedidos(const QStringList& codigos, bool con_pagos, QStringList& borrados)
{
  TOperacion borrado({rpe, rpa, rar});
  QList<TRegistro> quitados;
  QStringList libres;
  for (const QString& codigo : codigos) {
    const TRegistro registro(rpe, "Código", codigo);
    if (registro && RegistroEnUso(registro)) continue;
    libres << codigo;
    if (registro) quitados << registro;
  }
  std::vector<TDocumentoComercial> pedidos;
  for (const TRegistro& registro : quitados) pedidos.push_back(LeerDocumento(registro));
  if (!quitados.isEmpty()) borrado.quitar(quitados);
  for (TDocumentoComercial& pedido : pedidos) {
    if (con_pagos) pagos_proveedores.Quitar(borrado, pedido.codigo);
    pedido.estado.clear();  // nothing of it is on order any more
    AnotarPedidoEnArticulos(borrado, pedido);
  }
  borrado.confirmar();
  borrados << libres;
}
