// One edit session of the quote sheet: a job is opened, shown, and saved on OK.
#include <QScopeGuard>

#include "admin/admin.h"
#include "common/Txt.h"
#include "partners/partners.h"
#include "quotes/quotes.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "ui/ventana_sesion.h"

namespace
{
// Timed, so that a slow opening or saving can be found later.
void trazar(const QString& fase)
{
  d_ft(Format("Editar presupuesto/OT. " + fase + ": ", 50, 0) + tiempo_sistema_hh_mm_ss_cc());
}
}

bool TFormPresupuestos::EditarApuntado(const TSesion& sesion)
{
  const int area = sesion.es_ot ? tarea::OT : tarea::PRE;
  if (!TienePermiso(area, derecho::LEER)) return false;
  const bool puede =
      TienePermiso(area, derecho::MODIFICAR) || (sesion.recien_creado && TienePermiso(area, derecho::CREAR));
  const trelacion tabla = sesion.es_ot ? rot : rpr1;
  d_ft(sesion.es_ot ? "Editar OT              --------------------- "
                    : "Editar presupuesto     --------------------- ");
  trazar("Inicio EditarApuntado");
  const int inicio = tiempo_sistema_n();
  tvalor apuntado;
  if (!r_leer_valor_apuntado(tabla, apuntado)) return false;
  CursorEsperar();
  const bool abierto = trabajo.Abrir(tabla, LeerClaveTrabajo(tabla, apuntado),
                                     sesion.solo_lectura || !puede ? TTrabajoAbierto::LEER
                                     : sesion.recien_creado        ? TTrabajoAbierto::ESTRENAR
                                                                   : TTrabajoAbierto::CAMBIAR);
  if (abierto) {
    ComponenteActual = 1;
    Control<QTabWidget>("PageControlImpresion")->setCurrentIndex(0);
    m_componentes_borrados = false;
    m_antes_escalado.clear();
    GestionarActualizacionListas();
    LeerApuntado();
    EmpezarPapeles();
    EmpezarMargenCliente();
  }
  CursorNormal();
  if (!abierto) return false;
  const auto cierre = qScopeGuard([this] { trabajo.Cerrar(); });

  if (!trabajo.EsConjunto()) AnotarCarga(sesion.es_ot ? 1 : 0, inicio);
  trazar("Inicio Mostrando");
  const bool aceptado = MostrarModal();
  trazar("Final Mostrando");
  if (!aceptado && sesion.recien_creado) trabajo.Eliminar();
  trabajo.Cerrar();  // before lists show it, from which it may be opened again
  if (aceptado)
    AvisarGuardado(sesion.recien_creado);
  else if (m_componentes_borrados && trabajo.ApuntarGuardado())
    AvisarCambiado();
  PonerInsignias();
  trazar("Final EditarApuntado");
  return aceptado;
}

// ---- OK ----

void TFormPresupuestos::ButtonAceptarClick()
{
  const bool tocado = SinGuardar() || trabajo.FaltaPrecio() || trabajo.PrecioPorDecidir();
  if (!Escribir()) return;
  const bool calculado = (!tocado && trabajo.PrecioAcordado()) || CalcularPreguntando();
  MostrarCalculo(calculado);
  AplicarReglas();
  if (!calculado) return;
  if (trabajo.RecienCreado() && !m_operaciones_mostradas && !trabajo.ConceptoLibre())  // not kept before they were seen
    return Control<QAbstractButton>("LinkLabelEditarOperaciones")->click();
  if (trabajo.EsOT() && !ClienteRegistrado()) return;
  EscribirDesviaciones();
  if (trabajo.Guardar()) accept();
}

// The price that the customer knows does not change by itself, not even with the job. Who may not see it is not asked.
// Costs come first: then it is known whether the job can be made, and whether it is again the one that was agreed.
bool TFormPresupuestos::CalcularPreguntando()
{
  const auto calcular = [this](bool avisado = false) {
    CursorEsperar();
    const bool calculado = trabajo.Calcular(avisado);
    CursorNormal();
    return calculado;
  };
  if (!calcular()) return false;
  if (!trabajo.PrecioPorDecidir()) return true;
  const double precio = trabajo.Suma("TOTAL NETO"), coste = trabajo.Suma("TOTAL");
  const QString cuanto = precio < coste && !OcultarCostes()
                             ? ": " + realat_total(precio) + ", below the cost of " + realat_total(coste) + "."
                             : QString(".");
  const bool de_nuevo =
      !OcultarPrecios() &&
      (trabajo.EsOT()
           ? h_pregunta("Price agreed in the quote", "Price it anew",
                        "You have changed this work order. Do you want to price it anew? If not, the price agreed in "
                        "the quote stays" +
                            cuanto)
           : h_pregunta("Quote already sent", "Price it anew",
                        "You have changed this quote since it was sent to the customer. Do you want to price it anew? "
                        "If not, the price that was sent stays" +
                            cuanto));
  trabajo.DecidirPrecio(de_nuevo);
  return calcular(true);
}

// A work order needs a customer with a card.
bool TFormPresupuestos::ClienteRegistrado()
{
  const QString codigo = Texto("ComboBoxCodigoCliente");
  if (!TRegistro(rcl, "Código", codigo).texto("Nombre").isEmpty()) return true;
  if (!TienePermiso(tarea::CL, derecho::CREAR))
    h_mensaje_key(St(10055) + ".");
  else if (h_pregunta(St(10239), St(10239), St(10055) + ". " + St(1013)) && CrearCliente(Texto("ComboBoxCliente"))) {
    tvalor cliente;
    if (r_leer_valor_apuntado(rcl, cliente)) {
      PonerTexto("ComboBoxCodigoCliente", r_lvp_por_nombre(cliente, rcl, "Código"));
      ComboBoxCodigoClienteChange();
      AplicarReglas();
    }
    return false;
  }
  Foco("ComboBoxCodigoCliente");
  return false;
}

// ---- Afterwards ----

void TFormPresupuestos::AvisarGuardado(bool recien_creado)
{
  tvalor v;
  const trelacion r = trabajo.Principal();
  if (!trabajo.ApuntarGuardado() || !r_leer_valor_apuntado(r, v)) return;
  const QString codigo = r_lvp_por_nombre(v, r, trabajo.EsOT() ? "Nº OT" : "Número");
  const QStringList datos{LeerDescripcionTrabajo(v, r, " ").left(250), r_lvp_por_nombre(v, r, "Cliente")};
  UltimosElementosAnadir(TextoReciente(trabajo.EsOT() ? 191 : 192, codigo, datos), codigo);
  FormPrincipal->ActualizarListaUltimos();
  if (!recien_creado) return AvisarCambiado();
  if (const TListaTrabajos& lista = trabajo.EsOT() ? lista_ots : lista_presupuestos; lista.creado) lista.creado();
}

void TFormPresupuestos::AvisarCambiado()
{
  const TListaTrabajos& lista = trabajo.EsOT() ? lista_ots : lista_presupuestos;
  if (lista.cambiado) lista.cambiado(trabajo.Clave().section(u'/', 0, 0));
}

void TFormPresupuestos::PonerInsignias()
{
  tvalor v;
  if (!trabajo.ApuntarGuardado() || !r_leer_valor_apuntado(trabajo.Principal(), v)) return;  // given up
  const QString cliente = r_lvp_por_nombre(v, trabajo.Principal(), "Cliente"),
                iniciales = ExtraerInicialesEmpresa(cliente);
  if (trabajo.EsOT())
    FormPrincipal->LabelInicialesOT.setText(iniciales.isEmpty() ? St(801) : iniciales);
  else
    FormPrincipal->LabelInicialesPresupuesto.setText(iniciales.isEmpty() ? "QT" : iniciales);
  FormPrincipal->LabelInicialesReciente.setText(GruposDeTres(cliente));
}

// ---- The door ----

bool EditarTrabajoApuntado(const TFormPresupuestos::TSesion& sesion)
{
  TFormPresupuestos& hoja = VentanaSesion(FormPresupuestos);
  if (!hoja.EnSesion()) return hoja.EditarApuntado(sesion);
  // Opened from a list that a card on the sheet has opened.
  TFormPresupuestos otra(true);
  return otra.EditarApuntado(sesion);
}

void EditarPresupuestoApuntado()
{
  EditarTrabajoApuntado({});
}

void EditarOTApuntada(bool solo_lectura)
{
  TFormPresupuestos::TSesion sesion;
  sesion.es_ot = true;
  sesion.solo_lectura = solo_lectura;
  EditarTrabajoApuntado(sesion);
}
