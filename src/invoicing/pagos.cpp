#include "invoicing/pagos.h"

#include "common/Txt.h"

void EmitirPagos(TOperacion& operacion, const TRegistro& pedido, const std::vector<TPlazoPago>& plazos)
{
  const QString codigo = pedido.texto("Código"), hoy = tiempo_sistema_dd_mm_aaaa();
  if (pagos_proveedores.HayDinero(codigo)) return;
  pagos_proveedores.Quitar(operacion, codigo);
  for (size_t k = 0; k < plazos.size(); ++k) {
    TRegistro pago = TRegistro::nuevo(rpa);
    pago.poner("Código Pedido", codigo);
    pago.poner("Fracción", QStringLiteral("%1/%2").arg(k + 1).arg(plazos.size()));
    pago.poner("Código Proveedor", pedido.texto("Codigo Proveedor"));
    pago.poner("Proveedor", pedido.texto("Nombre Proveedor"));
    for (const char* parte : {"Cód. Forma Pago", "Nuestra cuenta", "Numero Cuenta", "Observaciones", "Atributos"})
      pago.poner(parte, pedido.texto(parte));
    pago.poner("Fecha Emisión", hoy);
    pago.poner("Fecha Vencimiento", plazos[k].fecha.toString(QStringLiteral("dd/MM/yyyy")));
    pago.poner("Importe", realat_total(plazos[k].importe));
    pago.poner("Importe Pagado", {});
    pago.poner("Descripción", DescripcionPlazos(pedido));
    pago.poner("Estado", "E");
    operacion.anadir(pago);
  }
}
