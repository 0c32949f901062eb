#include "partners/UnitClientesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "partners/baja_socios.h"
#include "reports/reports.h"
#include "tables/relacion.h"
#include "ui/operacion.h"

using namespace ui;

TFormClientesLista::TFormClientesLista() : TVentanaLista("FormClientesLista", "Customers File", rcl, tarea::CL)
{
  PonerFicha(&ficha_cliente);
  maximizada = true;
  textos.nombre = St(10530);
  textos.nuevo = "Add a new customer";
  textos.copiar = St(10526);
  textos.copiar_elegida = St(10525);
  textos.existentes = St(10516);
  textos.uno = St(10529);
  textos.opciones_listado = opcion_listado::CORREO_CLIENTES;
  textos.borrar_titulo = St(10522);
  textos.borrar_pregunta = St(10523);
  textos.borrar_varios_titulo = St(10517);
  textos.borrar_varios[1] = St(10519);
  textos.borrar_seguro[1] = St(10521);
  textos.borrando = St(10524);
  const auto por_nombre = [](const char* parte, const char* titulo, int ancho) {
    return TColumna(parte, titulo, ancho).Desempata("Nombre");
  };
  ListView->PonerColumnas({
      {"Código", "ID", 55, TColumna::ENTERO},
      {"Nombre", "Name", 160},
      {"Dirección", "Address", 130},
      por_nombre("Población", "Town", 125),
      por_nombre("Provincia", "Province", 80),
      por_nombre("Pais", "Country", 60),
      {"Teléfono", "Phone", 80},
      {"Contacto", "Contact", 90},
      {"Fecha Alta", "Date", 70, TColumna::FECHA},
      {"Ultima Venta", "Last sale", 70, TColumna::FECHA},
      por_nombre("Cód. Forma Pago", "Payment", 55),
      por_nombre("Sector", "Sector", 80),
      {"Tamano", "Size", 60},
      por_nombre("Categoria", "Category", 60),
      por_nombre("Zona Geografica", "Zone", 60),
      por_nombre("Codigo Agente", "Agent", 60),
  });
  ListView->PonerCriterios("Tamano", {[this](int fila) {  // "5-9" before "10-19"
                             return double(textoae(ListView->Texto(fila, "Tamano").section(u'-', 0, 0)));
                           }});
  PonerAnalisis({.nombre = St(457),
                 .agrupar = {"Población", "Provincia", "Zona Geografica", "Pais", "Cód. Forma Pago", "Sector", "Tamano",
                             "Categoria", "Codigo Agente"},
                 .fechas = {"Fecha Alta"},
                 .informes = {TInforme::Numero("Codigo Agente").Como("Number of Customers by Agent"),
                              TInforme::Numero("Categoria").Como("Number of Customers by Category")}});
  ComponerLista(
      TODO, {},
      {Enlace("LabelAgentes", "Commercial agents", "agente", [] { FormPrincipal->AbrirEnlace("LabelAgentes"); }),
       Enlace("LabelFormasPago", "Set up payment methods", "forma_pago", AbrirFormasPagoLista),
       Enlace("ButtonInformeRiesgo", "Risk report", "analizar",
              [this] { MostrarInformeRiesgo(ListView->IdSeleccionada()); })});
  Control("ComboBoxBuscar")->setToolTip(St(10528));
}

void TFormClientesLista::FormShow()
{
  TVentanaLista::FormShow();
  if (textoae(TiempoAcumuladoSesionesEfectivo()) > 10) AlVerse(this, [] { MostrarSugerencia(St(1079), false); });
}

void TFormClientesLista::ListViewChange()
{
  TVentanaLista::ListViewChange();
  Habilitar("ButtonInformeRiesgo", ListView->NumeroSeleccionadas() == 1);
}

// Sums are told to whoever may read the customer's risk.
QString TFormClientesLista::PerdidoAlBorrar()
{
  const TEspera cursor;
  const TBajaSocios baja = ComprobarBaja(rcl, ListView->IdsSeleccionadas());
  const double debe = RiesgoClientes(baja.sin_relevo);
  if (debe <= 0) return baja.documentos;
  const bool ve = TienePermisoCallado(tarea::OT, derecho::PRECIOS) && TienePermisoCallado(tarea::FA, derecho::LEER);
  return baja.documentos + '\n' + (ve ? realat_total(debe) : "Something") + " is still to be billed or charged.";
}

// An agent may be allowed to see his own customers only.
void TFormClientesLista::Fuente(trelacion& fuente)
{
  if (!usuario_es_agente || !usuario_solo_sus_clientes || codigo_agente_usuario.isEmpty()) return;
  trelacion suyos = 0;
  bool ok;
  r_copiar_por_valor_parte_igual(suyos, fuente, "Codigo Agente", codigo_agente_usuario, ok);
  if (!ok) r_copiar_vacia(suyos, relacion, ok);  // none rather than those of others
  fuente = suyos;
}

QStringList TFormClientesLista::ElementosBusqueda() const
{
  return FormPrincipal->ListaProvincias;
}

void TFormClientesLista::Borradas(const QStringList&)
{
  FormPrincipal->ActualizarListas();
}
