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
}

const TVencimientos pagos_proveedores{.relacion = rpa,
                                      .documentos = rpe,
                                      .documento = "Código Pedido",
                                      .abonado = "Importe Pagado",
                                      .pagado = "P",
                                      .documento_pagado = "G",
                                      .documento_abierto = "P",
                                      .al_seguir = recontar_articulos};

void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos)
{
  pagos_proveedores.Emitir(operacion, pedido, plazos, [&](TRegistro& pago) {
    pago.poner("Código Proveedor", pedido.texto("Codigo Proveedor"));
    pago.poner("Proveedor", pedido.texto("Nombre Proveedor"));
    pago.poner("Fecha Emisión", tiempo_sistema_dd_mm_aaaa());
  });
}
