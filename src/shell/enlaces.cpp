#include "shell/enlaces.h"

#include "admin/admin.h"
#include "costing_data/costing_data.h"
#include "invoicing/invoicing.h"
#include "partners/partners.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "reports/reports.h"

const std::vector<tenlace>& EnlacesPrincipales()
{
  using enum TGrupoEnlaces;
  using namespace tarea;
  using namespace derecho;
  static const std::vector<tenlace> enlaces{
      {PRESUPUESTOS, "LabelNuevoPresupuesto", "New quote", "nuevo", LO_PIDE_LA_VENTANA, 0, CrearPresupuesto},
      {PRESUPUESTOS, "LabelPresupuestos", "Consult quotes", "presupuesto", PRE, LEER, AbrirPresupuestosLista},
      {PRESUPUESTOS, "LabelInformesPresupuestos", "Quotes reports", "analizar", PRE, LEER, AbrirInformesPresupuestos},
      {ORDENES_TRABAJO, "LabelNuevaOT", "New WO without quote", "nuevo", LO_PIDE_LA_VENTANA, 0, CrearOTSinPresupuesto},
      {ORDENES_TRABAJO, "LabelOrdenesTrabajo", "Consult work orders", "orden", OT, LEER, AbrirOrdenesTrabajoLista},
      {ORDENES_TRABAJO, "LabelPartesCurso", "Production monitor", "produccion", LO_PIDE_LA_VENTANA, 0,
       [] { AbrirMonitorProduccion(); }},
      {ORDENES_TRABAJO, "LabelCapturaDatos", "Data capture (under construction)", "tiempo", PT, LEER, CapturarDatos},
      {ORDENES_TRABAJO, "LabelInformesProduccion", "Production reports", "analizar", OT, LEER, AbrirInformesProduccion},
      {FACTURAS, "LabelNuevoAlbaran", "New delivery note", "nuevo", LO_PIDE_LA_VENTANA, 0, CrearAlbaran},
      {FACTURAS, "LabelNuevaFactura", "New invoice", "nuevo", LO_PIDE_LA_VENTANA, 0, CrearFactura},
      {FACTURAS, "LabelAlbaranes", "Check delivery notes", "albaran", AL, LEER, AbrirAlbaranesLista},
      {FACTURAS, "LabelFacturas", "Consult invoices", "factura", FA, LEER, AbrirFacturasLista},
      {FACTURAS, "LabelRecibos", "Receipts", "dinero", FA, LEER, AbrirRecibosLista},
      {FACTURAS, "LabelPagos", "Payments", "forma_pago", PE, LEER, AbrirPagosLista},
      {FACTURAS, "LabelInformesFacturacion", "Invoicing reports", "analizar", FA, LEER, AbrirInformesProduccion},
      {SOCIOS, "LabelNuevoCliente", "New customer", "nuevo", LO_PIDE_LA_VENTANA, 0, [] { CrearCliente(); }},
      {SOCIOS, "LabelClientes", "Consult customers", "cliente", CL, LEER, AbrirClientesLista},
      {SOCIOS, "LabelNuevoProveedor", "New supplier", "nuevo", LO_PIDE_LA_VENTANA, 0, [] { CrearProveedor(); }},
      {SOCIOS, "LabelProveedores", "Consult suppliers", "proveedor", PR, LEER, AbrirProveedoresLista},
      {SOCIOS, "LabelAgentes", "Agents", "agente", AG, LEER, AbrirAgentesLista},
      {MATERIALES, "LabelPapeles", "Papers and print media", "papel", PA, LEER, AbrirPapelesLista},
      {MATERIALES, "LabelPedidos", "Purchase orders", "pedido", PE, LEER, AbrirPedidosLista},
      {MATERIALES, "LabelMateriales", "Other items", "articulo", AR, LEER, AbrirArticulosLista},
      {AJUSTES, "LabelMaquinas", "Configure presses", "maquina", MA, LEER, AbrirMaquinasLista},
      {AJUSTES, "LabelOperaciones", "Configure pre and post print", "operacion", OP, LEER, AbrirOperacionesLista},
      {AJUSTES, "LabelProductos", "Products", "producto", PRO, LEER, AbrirProductosLista},
      {AJUSTES, "LabelPlantillas", "Templates", "plantilla", TI, LEER, AbrirPlantillasLista},
      {AJUSTES, "LabelOpciones", "Currency and options", "ajustes", LO_PIDE_LA_VENTANA, 0,
       [] { EditarConfiguracion(); }},
      {AJUSTES, "LabelUsuarios", "Users and profiles", "usuario", LO_PIDE_LA_VENTANA, 0,
       [] { EditarUsuariosPerfiles(); }},
      {AJUSTES, "LabelMantenimiento", "Import and Export", "importar", LO_PIDE_LA_VENTANA, 0,
       [] { AbrirMantenimiento(); }},
  };
  return enlaces;
}

const tenlaces_estado& EnlacesEstado()
{
  static const tenlaces_estado enlaces{.ordenes_trabajo = AbrirOrdenesTrabajoEstado,
                                       .recibos_pendientes = AbrirRecibosPendientes,
                                       .clientes = AbrirClientesLista};
  return enlaces;
}

const std::function<void()>& RecogidaDatos()
{
  static const std::function<void()> abrir = AbrirCerrarPartes;
  return abrir;
}
