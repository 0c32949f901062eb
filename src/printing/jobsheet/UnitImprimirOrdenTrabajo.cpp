/*
 * Lets the user tick the papers of a work order and prints them one after another.
 * ImprimirOrdenTrabajo is the way in: it looks up the order, checks the customer's risk where
 * needed and shows the dialog. Rules set in the constructor tie the controls to the tick boxes;
 * code that unticks a box and keeps the dialog open applies them again by hand.
 */
#include "printing/jobsheet/UnitImprimirOrdenTrabajo.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "printing/jobsheet/hoja_trabajo.h"
#include "printing/layouts/UnitImprimirOrdenTrabajoConfigurar.h"
#include "production/production.h"
#include "reports/reports.h"
#include "ui/impresora.h"

using namespace ui;

TFormImprimirOrdenTrabajo::TFormImprimirOrdenTrabajo(const QString& ot)
    : TVentana("FormImprimirOrdenTrabajo", "Print work order"), m_ot(ot)
{
  Componer(
      Columna{Check("CheckBoxHojaRuta", "Work order"), Check("CheckBoxInformeInterno", "Internal report of the WO"),
              Check("CheckBoxDesviacion", "Cost deviation report"), Hueco(),
              Formulario{{"Version of the work order:",
                          Fila{ComboLista("ComboBoxVersion", LeerVersionesImpreso(impreso::ORDEN_TRABAJO), 20),
                               Boton("ButtonConfigurar", "Configure ...",
                                     [this] { ConfigurarOrdenTrabajo(Texto("ComboBoxVersion")); })}}}},
      {Boton("ButtonConfigurarImpresora", "Printer ...", [this] { ElegirImpresora(this); }), Relleno(),
       Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonImprimir", "Print", [this] { ButtonImprimirClick(); })});
  // The version belongs to the first two documents; the deviation report is printed without one.
  const auto hoja = [this] { return Marcado("CheckBoxHojaRuta") || Marcado("CheckBoxInformeInterno"); };
  for (const char* control : {"ButtonConfigurar", "ComboBoxVersion"}) HabilitarSi(control, hoja);
  // The rule is called after the constructor has ended, so it holds its own copy of hoja.
  HabilitarSi("ButtonImprimir", [=, this] { return hoja() || Marcado("CheckBoxDesviacion"); });
  for (const char* casilla : {"CheckBoxInformeInterno", "CheckBoxDesviacion"})
    AlCambiar(casilla, [this, casilla] { ExigirPrecios(casilla); });
}

void TFormImprimirOrdenTrabajo::FormShow()
{
  Marcar("CheckBoxHojaRuta", true);
  PonerTexto("ComboBoxVersion", VersionImpresoPorDefecto(impreso::ORDEN_TRABAJO));
}

void TFormImprimirOrdenTrabajo::ExigirPrecios(const QString& casilla)
{
  // If unticking below brings the call back here, the first test ends it at once.
  if (!Marcado(casilla) || TienePermiso(tarea::OT, derecho::PRECIOS)) return;
  // The tick is taken back before the message appears, so the dialog already shows the true state
  // behind it.
  Marcar(casilla, false);
  AplicarReglas();
  h_mensaje_key(St(10217));
}

// What has been printed is no longer ticked: after a failure only the rest is asked for.
void TFormImprimirOrdenTrabajo::ButtonImprimirClick()
{
  const auto hoja = [this](TListadoTrabajo listado) {
    return a_listar_presupuesto_valor_apuntado(
        {.principal = rot, .clave = m_ot, .version = Texto("ComboBoxVersion"), .listado = listado});
  };
  const std::pair<const char*, std::function<bool()>> documentos[] = {
      {"CheckBoxHojaRuta", [&] { return hoja(TListadoTrabajo::HojaRuta); }},
      {"CheckBoxInformeInterno", [&] { return hoja(TListadoTrabajo::Interno); }},
      {"CheckBoxDesviacion", [this] { return ImprimirInformeDesviacion(m_ot); }}};
  bool todos = true;
  for (const auto& [casilla, imprimir] : documentos) {
    if (!Marcado(casilla)) continue;
    const bool ok = imprimir();
    if (ok) Marcar(casilla, false);
    todos = todos && ok;
  }
  // The dialog closes only when nothing has failed; otherwise the rules follow the ticks that are
  // left.
  if (todos) return accept();
  AplicarReglas();
}

void ImprimirOrdenTrabajo(const QString& ot)
{
  const TRegistro orden = LeerTrabajo(rot, ot);
  if (!orden) return h_mensaje_key(St(10120) + ".");
  // Issued orders are part of the customer's risk already.
  if (comprobar_riesgo_ots && orden.texto("Estado") == "A" && !RiesgoAceptable(orden.texto("Codigo Cliente"), 0))
    return;
  // Orders in a state other than "A" come here without a risk check, and so do all when
  // comprobar_riesgo_ots is off.
  TFormImprimirOrdenTrabajo(ot).MostrarModal();
}
