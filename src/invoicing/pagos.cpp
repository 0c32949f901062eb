#include "invoicing/pagos.h"

#include "common/Txt.h"

void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos)
{
  pagos_proveedores.Emitir(operacion, pedido, plazos, [&](TRegistro& pago) {
    pago.poner("Código Proveedor", pedido.texto("Codigo Proveedor"));
    pago.poner("Proveedor", pedido.texto("Nombre Proveedor"));
    pago.poner("Fecha Emisión", tiempo_sistema_dd_mm_aaaa());
  });
}
