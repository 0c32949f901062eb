#include "partners/UnitProveedoresLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "partners/baja_socios.h"
#include "tables/relacion.h"

TFormProveedoresLista::TFormProveedoresLista() : TVentanaLista("FormProveedoresLista", "Supplier File", rpr, tarea::PR)
{
  PonerFicha(&ficha_proveedor);
  maximizada = true;
  textos.nombre = St(782);
  textos.nuevo = "Add a new supplier";
  textos.copiar = St(747);
  textos.copiar_elegida = St(746);
  textos.existentes = St(11329);
  textos.uno = St(11337);
  textos.opciones_listado = opcion_listado::CORREO_PROVEEDORES;
  textos.borrar_titulo = St(11333);
  textos.borrar_pregunta = St(11334);
  textos.borrar_varios_titulo = St(11330);
  textos.borrar_varios[1] = St(11331);
  textos.borrar_seguro[1] = St(11332);
  textos.borrando = St(11335);
  const auto por_nombre = [](const char* parte, const char* titulo, int ancho) {
    return TColumna(parte, titulo, ancho).Desempata("Nombre");
  };
  ListView->PonerColumnas({
      {"Código", "ID", 55, TColumna::ENTERO},
      {"Nombre", "Name", 180},
      por_nombre("Dirección", "Address", 150),
      por_nombre("Población", "Town", 120),
      por_nombre("Provincia", "Province", 90),
      {"Teléfono", "Phone", 90},
      por_nombre("Contacto", "Contact", 110),
      {"Fecha Alta", "Date", 70, TColumna::FECHA},
      {"Ultima Compra", "Last purchase", 75, TColumna::FECHA},
      por_nombre("Cód. Forma Pago", "Payment", 60),
      por_nombre("Categoria", "Category", 90),
  });
  PonerAnalisis({.nombre = St(460),
                 .agrupar = {"Provincia", "Cód. Forma Pago", "Categoria"},
                 .fechas = {"Fecha Alta"},
                 .informes = {TInforme::Numero("Provincia").Como("Number of Suppliers by Province"),
                              TInforme::Numero("Categoria").Como("Number of Suppliers by Category")}});
  ComponerLista(TODO & ~COLORES, {},
                {ui::Enlace("LabelFormasPago", "Set up payment methods", "forma_pago", AbrirFormasPagoLista)});
  Control("ComboBoxBuscar")->setToolTip(St(10528));
}

QStringList TFormProveedoresLista::ElementosBusqueda() const
{
  return FormPrincipal->ListaProvincias;
}

QString TFormProveedoresLista::PerdidoAlBorrar()
{
  const TEspera cursor;
  const TBajaSocios baja = ComprobarBaja(rpr, ListView->IdsSeleccionadas());
  double debemos = 0;
  for (const TRegistro& pago : TRegistro::todos(rpa, "Estado", "E"))
    if (baja.sin_relevo.contains(pago.texto("Código Proveedor"), Qt::CaseInsensitive))
      debemos += pago.numero("Importe") - pago.numero("Importe Pagado");
  if (debemos <= 0) return baja.documentos;
  const bool ve = TienePermisoCallado(tarea::PE, derecho::LEER);
  return baja.documentos + '\n' + (ve ? realat_total(debemos) : "Something") + " is still to be paid.";
}

void TFormProveedoresLista::Borradas(const QStringList&)
{
  FormPrincipal->ActualizarListas();
}
