#include "printing/UnitImprimirPresupuesto.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "printing/archivos_pdf.h"
#include "printing/jobsheet/hoja_trabajo.h"
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/impresora.h"
#include "ui/interfaz.h"
#include "ui/series.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
bool con_precios()
{
  if (TienePermiso(tarea::PRE, derecho::PRECIOS)) return true;
  h_mensaje_key(St(10217));
  return false;
}
}

TFormImprimirPresupuesto::TFormImprimirPresupuesto(const QStringList& presupuestos, const TPropuestaOferta& propuesta)
    : TVentana("FormImprimirPresupuesto", "Quotation"), m_presupuestos(presupuestos), m_propuesta(propuesta)
{
  const bool con_idiomas = propuesta.versiones.contains(u"ENGLISH"_s);
  Componer(
      Columna{Check("CheckBoxOfertaCliente", "Customer offer"),
              Grupo("GroupBoxOferta", "",
                    Formulario{{St(con_idiomas ? 10582 : 10583), ComboLista("ComboBoxVersion", propuesta.versiones, 20),
                                Boton("ButtonConfigurarOferta", "Setup letter ...",
                                      [this] { ButtonConfigurarOfertaClick(); })},
                               {Fila{Check("CheckBoxIVA", "Include TAX/VAT:"), Combo("ComboBoxIVA", Serie("0:25"), 6),
                                     Etiqueta("LabelIVA", "%"), Relleno()}},
                               {Check("CheckBoxSumarTotal", "Add the sum of all quotes")}},
                    Fila{Boton("ButtonVistaPrevia", "Preview", [this] { ButtonVistaPreviaClick(); }), Relleno()}),
              Parrafo("LabelSugerencia", St(1010)), Hueco(),
              Check("CheckBoxInformeInterno", "Internal report of the quote"),
              Formulario{{"Internal report version:", ComboLista("ComboBoxVersionInformeInterno",
                                                                 LeerVersionesImpreso(impreso::ORDEN_TRABAJO), 20)}}},
      {Boton("ButtonConfigurarImpresora", "Printer ...", [this] { ElegirImpresora(this); }), Relleno(),
       Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonImprimir", "Print", [this] { ButtonImprimirClick(); })});
  TomaNumero("ComboBoxIVA");
  const auto oferta = [this] { return Marcado("CheckBoxOfertaCliente"); };
  const auto informe = [this] { return Marcado("CheckBoxInformeInterno"); };
  for (const char* control : {"ComboBoxVersion", "ButtonConfigurarOferta", "CheckBoxIVA", "ButtonVistaPrevia"})
    HabilitarSi(control, oferta);
  HabilitarSi("ComboBoxIVA", [this, oferta] { return oferta() && Marcado("CheckBoxIVA"); });
  HabilitarSi("CheckBoxSumarTotal", [this, oferta] { return oferta() && m_propuesta.puede_sumar; });
  HabilitarSi("ComboBoxVersionInformeInterno", informe);
  HabilitarSi("ButtonImprimir", [=] { return oferta() || informe(); });
  MostrarSi("LabelSugerencia", [this] { return m_presupuestos.size() == 1; });
  AlCambiar("CheckBoxIVA", [this] { m_iva_elegido = true; });
  AlCambiar("ComboBoxVersion", [this] { PonerIva(); });
  AlCambiar("CheckBoxSumarTotal", [this] { suma_oferta_elegida = Marcado("CheckBoxSumarTotal"); });
}

void TFormImprimirPresupuesto::FormShow()
{
  Marcar("CheckBoxOfertaCliente", true);
  PonerTexto("ComboBoxVersion", m_propuesta.version);
  PonerTexto("ComboBoxVersionInformeInterno", VersionImpresoPorDefecto(impreso::ORDEN_TRABAJO));
  Marcar("CheckBoxIVA", m_propuesta.iva.incluir);
  PonerTexto("ComboBoxIVA", m_propuesta.iva.porcentaje);
  Marcar("CheckBoxSumarTotal", suma_oferta_elegida && m_propuesta.puede_sumar);
}

// As the version has it, until the user ticks it himself.
void TFormImprimirPresupuesto::PonerIva()
{
  if (!m_iva_elegido) Marcar("CheckBoxIVA", OfertaConIva(Texto("ComboBoxVersion"), m_propuesta.codigo_cliente));
}

TOferta TFormImprimirPresupuesto::Oferta() const
{
  return {.presupuestos = m_presupuestos,
          .version = Texto("ComboBoxVersion"),
          .iva = {Marcado("CheckBoxIVA"), Texto("ComboBoxIVA")},
          .con_suma = m_propuesta.puede_sumar && Marcado("CheckBoxSumarTotal")};
}

// What has been printed is no longer ticked: after a failure only the rest is asked for.
void TFormImprimirPresupuesto::ButtonImprimirClick()
{
  if (Marcado("CheckBoxOfertaCliente")) {
    if (!ComprobarEscrito() || !a_imprimir_oferta_cliente(Oferta())) return;
    Impreso = true;
    Marcar("CheckBoxOfertaCliente", false);
  }
  if (Marcado("CheckBoxInformeInterno") &&
      !a_listar_presupuesto_valor_apuntado({.principal = rpr1,
                                            .clave = m_presupuestos.last(),
                                            .version = Texto("ComboBoxVersionInformeInterno"),
                                            .listado = TListadoTrabajo::Interno}))
    return AplicarReglas();
  accept();
}

void TFormImprimirPresupuesto::ButtonVistaPreviaClick()
{
  if (!ComprobarEscrito()) return;
  TOferta oferta = Oferta();
  oferta.archivo = ArchivoVistaPrevia();
  oferta.vista_previa = true;
  if (a_imprimir_oferta_cliente(oferta)) AbrirArchivo(oferta.archivo);
}

void TFormImprimirPresupuesto::ButtonConfigurarOfertaClick()
{
  if (Texto("ComboBoxVersion").isEmpty()) return h_mensaje_key(St(10761));
  ConfigurarOferta(Texto("ComboBoxVersion"));
  PonerIva();
}

bool ImprimirOferta(const QStringList& presupuestos)
{
  TPropuestaOferta propuesta;
  if (!con_precios() || !ProponerOferta(presupuestos, propuesta) || !RiesgoOfertaAceptable(propuesta)) return false;
  TFormImprimirPresupuesto dialogo(presupuestos, propuesta);
  dialogo.MostrarModal();
  return dialogo.Impreso;
}

bool GenerarPdfOferta(const QStringList& presupuestos)
{
  TPropuestaOferta propuesta;
  if (!con_precios() || !ProponerOferta(presupuestos, propuesta)) return false;
  const QString propuesto = NombreDeArchivo(NombreOferta(presupuestos)) + u".pdf"_s;
  const QString carpeta = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
  const QString archivo =
      ElegirArchivoNuevo(QApplication::activeWindow(), u"Generate PDF with the letter of offer for the customer"_s,
                         carpeta + u'/' + propuesto, u"PDF (*.pdf)"_s);
  if (archivo.isEmpty()) return false;
  const TOferta oferta{.presupuestos = presupuestos,
                       .version = propuesta.version,
                       .iva = propuesta.iva,
                       .con_suma = propuesta.puede_sumar && suma_oferta_elegida,
                       .archivo = archivo};
  if (!a_imprimir_oferta_cliente(oferta)) return false;
  mensaje_sin_secuencia = true;
  h_mensaje_key(St(10692) + archivo);
  return true;
}
