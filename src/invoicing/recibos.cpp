#include "invoicing/recibos.h"

#include "invoicing/salidas.h"

namespace
{
void sacar_si_emitida(TOperacion&, const TDocumentoComercial& factura, const QString& antes)
{
  if (antes == "E") SacarArticulos(factura);  // no print will do it any more
}

void tomar_de_factura(TRegistro& recibo, const TRegistro& factura, std::initializer_list<const char*> partes)
{
  for (const char* parte : partes) recibo.poner(parte, factura.texto(parte));
}
}

const TVencimientos recibos_clientes{.relacion = rrec,
                                     .documentos = rfa,
                                     .documento = "Código Factura",
                                     .abonado = "Importe Cobrado",
                                     .pagado = "C",
                                     .documento_pagado = "C",
                                     .documento_abierto = "L",
                                     .palabras = {.todos = "receipts",
                                                  .movido = "has come in",
                                                  .pagado = "charged",
                                                  .otra_vez = "Set it back to \"Issued\" and print it."},
                                     .al_seguir = sacar_si_emitida};

void EmitirRecibos(TOperacion& operacion, const TRegistro& factura, const std::vector<TPlazoPago>& plazos)
{
  recibos_clientes.Emitir(operacion, factura, plazos, [&](TRegistro& recibo) {
    tomar_de_factura(recibo, factura, {"Código Cliente", "Cliente", "Código Albarán", "Fecha Emisión"});
  });
}

void PasarRecibosASuCliente(TOperacion& operacion, const TRegistro& factura)
{
  for (TRegistro& recibo : recibos_clientes.De(factura.texto("Código"))) {
    tomar_de_factura(recibo, factura, {"Código Cliente", "Cliente", "Nuestra cuenta", "Numero Cuenta"});
    operacion.escribir(recibo);
  }
}

void AnularRecibos(TOperacion& operacion, const QString& factura)
{
  for (TRegistro& recibo : recibos_clientes.De(factura)) {
    recibo.poner("Estado", "A");
    operacion.escribir(recibo);
  }
}
