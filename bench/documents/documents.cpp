// Invoices of a company with 20,000 of them and 50,000 work orders: what a user waits for. The list's lines are those
// of the quotes.
#include "admin/datos_inicio.h"
#include "invoicing/UnitFacturasAlbaranesLista.h"
#include "invoicing/wizard/asistente_documentos.h"
#include "lista.h"
#include "printing/printing.h"
#include "support/documentos.h"

namespace
{
constexpr int ordenes = 50000, abiertas = 1000;

// Of the last ones, half are completed and the others on a delivery note; half are for customer 1.
void llenar_ordenes()
{
  TEmpresaConPresupuestos::Llenar(ordenes);
  r_rewrite(rot);
  r_rewrite(rot2);
  int numero = 0;
  Recorrer(rpr1, [&](const tvalor& v) {
    tvalor ot, detalle;
    bool ok;
    r_copiar_valor_partes_por_nombres(ot, v, rot, rpr1, ok);
    const bool abierta = ++numero > ordenes - abiertas;
    r_evp_por_nombre(ot, rot, "Nº OT", QString::number(numero));
    r_evp_por_nombre(ot, rot, "Estado", !abierta ? "F" : numero % 2 ? "C" : "L");
    r_evp_por_nombre(ot, rot, "Conjunto nº", QString());
    if (abierta && numero % 4 < 2) {
      r_evp_por_nombre(ot, rot, "Codigo Cliente", "1");
      r_evp_por_nombre(ot, rot, "Cliente", "Northfield School");
    }
    r_evp_por_nombre(detalle, rot2, "Nº OT", QString::number(numero));
    r_write_valor(rot, ot, ok);
    r_write_valor(rot2, detalle, ok);
  });
  for (const trelacion r : {rot, rot2}) {
    bool ok;
    r_close(r);
    r_indice_rehacer(r, {}, ok);
  }
}

void llenar()
{
  CargarTablas({{"pr1", &rpr1}, {"pr2", &rpr2}, {"ot", &rot}, {"ot2", &rot2}, {"cl", &rcl},
                {"cf", &rcf},   {"op", &rop},   {"ar", &rar}, {"arm", &rarm}, {"pt", &rpt},
                {"pth", &rpth}, {"pr", &rpr},   {"al", &ral}, {"fa", &rfa},   {"pe", &rpe},
                {"pa", &rpa},   {"fp", &rfp},   {"ba", &rba}, {"em", &rem},   {"rec", &rrec},
                {"ag", &rag},   {"ca", &rca},   {"sl", &rsl}, {"gp", &rgp},   {"us", &rus}});
  bool ok;
  CargarEmpresaEjemplo(true, ok);
  TRegistro empresa = TRegistro::nuevo(rem);
  empresa.poner("Código", "1");
  r_anadir_valor(rem, empresa.valor, ok);
  llenar_ordenes();
  TEmpresaConDocumentos::Llenar(ral, 5000);
  TEmpresaConDocumentos::Llenar(rfa, 20000);
  bloqueos_activos = marcas_bloqueo_activas = true;
}

void medir_lista()
{
  TFormFacturasAlbaranesLista lista(rfa);
  TListaMedida medida(lista);
  medida.Empezar(20000, {"Código", "Fecha Emisión", "Cliente", "Importe Total", "Estado"});
  medida.Encontrar("search a number", "1-00010000");
  medida.Encontrar("express search", "town museum");
  medida.Encontrar("search everything", "annual theatre", false);
  medida.BorrarMil();
  lista.hide();
}

void medir_asistente()
{
  TFormAsistenteNuevaFactura asistente;
  const auto medir = [](const char* nombre, const std::function<void()>& trabajo) { comparar(nombre, 5, trabajo, {}); };
  medir("customers of the wizard", [&] {
    asistente.eleccion->RellenarLista();
    asistente.repaint();
  });
  const TClientePendiente cliente{"1", "Northfield School"};
  medir("works of a customer", [&] {
    asistente.trabajos->Olvidar();
    asistente.trabajos->Pedir(cliente, false, true);
    asistente.trabajos->FormShow();
  });
  std::vector<TPendiente> obras = PendientesDe(cliente, TClaseDocumento::FACTURA, false, false);
  QString codigo;
  medir("create with 80 works", [&] {
    TNuevoDocumento nuevo;
    nuevo.documento.codigo_socio = cliente.codigo, nuevo.documento.socio = cliente.nombre;
    nuevo.documento.fecha = "1/12/2026", nuevo.documento.p_iva = "21";
    nuevo.empresa = "1", nuevo.numero = QString::number(30000 + obras.size());
    nuevo.pendientes.assign(obras.end() - maximo_lineas_documento, obras.end());
    obras.resize(obras.size() - maximo_lineas_documento);
    codigo = CrearDocumento(nuevo).codigo;
    if (codigo.isEmpty()) qFatal("not created");
  });
  medir("its PDF", [&] {
    if (!ImprimirFacturaAlbaran({.relacion = rfa, .codigo = codigo, .archivo = "invoice.pdf"})) qFatal("no PDF");
  });
}
}

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  llenar();
  medir_asistente();
  medir_lista();
}
