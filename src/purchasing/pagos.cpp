#include "purchasing/pagos.h"

#include "common/Txt.h"
#include "purchasing/pedidos.h"

namespace
{
// It may have been set back to "Listed".
void recontar_articulos(TOperacion& operacion, const TDocumentoComercial& pedido, const QString&)
{
  AnotarPedidoEnArticulos(operacion, pedido);
}

void poner_proveedor(TRegistro& pago, const TRegistro& pedido)
{
  pago.poner("Código Proveedor", pedido.texto("Codigo Proveedor"));
  pago.poner("Proveedor", pedido.texto("Nombre Proveedor"));
}
}

const TVencimientos pagos_proveedores{.relacion = rpa,
                                      .documentos = rpe,
                                      .documento = "Código Pedido",
                                      .abonado = "Importe Pagado",
                                      .pagado = "P",
                                      .documento_pagado = "G",
                                      .documento_abierto = "P",
                                      .palabras = {.todos = "payments",
                                                   .movido = "has been paid",
                                                   .pagado = "paid",
                                                   .otra_vez = "Set it back to \"Listed\" and complete it."},
                                      .al_seguir = recontar_articulos};

void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos)
{
  pagos_proveedores.Emitir(operacion, pedido, plazos, [&](TRegistro& pago) {
    poner_proveedor(pago, pedido);
    pago.poner("Fecha Emisión", tiempo_sistema_dd_mm_aaaa());
  });
}

void PasarPagosASuProveedor(TOperacion& operacion, const TRegistro& pedido)
{
  for (TRegistro& pago : pagos_proveedores.De(pedido.texto("Código"))) {
    poner_proveedor(pago, pedido);
    for (const char* parte : {"Nuestra cuenta", "Numero Cuenta"}) pago.poner(parte, pedido.texto(parte));
    operacion.escribir(pago);
  }
}
