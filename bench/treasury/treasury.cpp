// The receipts of a company with 100,000 of them, 24 for each invoice but the last: what a user waits for.
#include "invoicing/UnitCobrosPagosLista.h"
#include "invoicing/invoicing.h"
#include "lista.h"
#include "support/documentos.h"
#include "support/vencimientos.h"

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  CargarTablas({{"fa", &rfa}, {"rec", &rrec}, {"cl", &rcl}, {"fp", &rfp}, {"cf", &rcf}});
  LlenarVencimientos(recibos_clientes, 4167 * 24 + 1, 24);
  TEmpresaConDocumentos::Llenar(rfa, 4200);
  bloqueos_activos = marcas_bloqueo_activas = true;

  TFormCobrosPagosLista lista(clase_recibos);
  TListaMedida medida(lista);
  medida.Empezar(100000, {"Código Factura", "Fecha Vencimiento", "Cliente", "Importe", "Estado"});
  medida.Encontrar("search a number", "1-00004168");
  medida.Encontrar("search a number, 24 found", "1-00002500");
  medida.Encontrar("express search", "museum ashford");
  bool cobrado = true;
  comparar("charge one of 24", 6,
           [&] {
             if (recibos_clientes.Pagar({"1-00004100", "7/24"}, cobrado) != TResultadoDocumento::HECHO)
               qFatal("not charged");
             cobrado = !cobrado;
           },
           {});
  medida.BorrarMil();
  lista.hide();
}
