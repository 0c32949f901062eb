// One edit session of the quote sheet: the job is copied, the sheet works on the copy, and OK puts it back.
#include <QScopeGuard>

#include "admin/admin.h"
#include "common/Txt.h"
#include "partners/partners.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/quotes.h"

namespace
{
// Timed, so that a slow opening or saving can be found later.
void trazar(const QString& fase)
{
  d_ft(Format("Editar presupuesto/OT. " + fase + ": ", 50, 0) + tiempo_sistema_hh_mm_ss_cc());
}

int copias_abiertas = 0;
}

// What the sheet works on, removed whatever ends the session: two temporary relations and, for a single quote, the
// description file of its reserved number. Each session of the program has ten such numbers: sheets may lie over
// sheets.
struct TFormPresupuestos::TCopiaTrabajo {
  TCopia copia;
  QString numero = enteroat(textoae(numero_copia_presupuesto.section(u'/', 0, 0)) + copias_abiertas++);
  ~TCopiaTrabajo()
  {
    --copias_abiertas;
    if (const QString archivo = path_servidor + "txt\\" + numero + ".txt"; fexiste(archivo))
      eliminar_fichero_por_nombre(archivo);
    if (copia.principal) r_eliminar(copia.principal);
    if (copia.paralela) r_eliminar(copia.paralela);
  }
};

bool TFormPresupuestos::EditarApuntado(const TSesion& sesion)
{
  const int area = sesion.es_ot ? tarea::OT : tarea::PRE;
  if (!TienePermiso(area, derecho::LEER)) return false;
  ModoOrdenTrabajo = sesion.es_ot;
  RecienCreado = sesion.recien_creado;
  SoloLectura = sesion.solo_lectura ||
                !(TienePermiso(area, derecho::MODIFICAR) || (RecienCreado && TienePermiso(area, derecho::CREAR)));
  d_ft(ModoOrdenTrabajo ? "Editar OT              --------------------- "
                        : "Editar presupuesto     --------------------- ");
  RelacionHojaOriginal = ModoOrdenTrabajo ? rot : rpr1;
  RelacionParalelaHojaOriginal = ModoOrdenTrabajo ? rot2 : rpr2;

  trazar("Inicio EditarApuntado");
  const int inicio = tiempo_sistema_n();
  TCopiaTrabajo trabajo;
  CursorEsperar();
  if (!AbrirCopia(trabajo)) {
    CursorNormal();
    return false;
  }
  const auto cierre = qScopeGuard([this] {
    NumeroComponentes = 0;
    RecienCreado = m_en_sesion = false;
  });
  m_en_sesion = true;
  RelacionHoja = trabajo.copia.principal;
  RelacionParalelaHoja = trabajo.copia.paralela;
  r_marcar_todos_los_valores_parte_como_no_modificados(RelacionHoja);
  r_marcar_todos_los_valores_parte_como_no_modificados(RelacionParalelaHoja);
  DatosImpresionActualizados = ForzarRecalculo = CantidadEscaladaElegida = false;
  ComponenteActual = 1;
  GestionarActualizacionListas();
  LeerApuntado();
  CursorNormal();

  const int centesimas = tiempo_sistema_n() - inicio;
  if (!EsConjunto && centesimas > 0) {
    testadistica_carga& cargas = estadistica_cargas[ModoOrdenTrabajo ? 1 : 0];
    ++cargas.numero;
    cargas.centesimas += centesimas;
  }
  trazar("Inicio Mostrando");
  const bool aceptado = MostrarModal();
  trazar("Final Mostrando");
  if (!SoloLectura) MarcarGuardado(false);
  if (aceptado)
    AvisarGuardado();
  else if (RecienCreado)
    EliminarAbandonado();
  PonerInsignias();
  trazar("Final EditarApuntado");
  return aceptado;
}

// Marks the stored job as being edited and copies it, both under the table's lock.
bool TFormPresupuestos::AbrirCopia(TCopiaTrabajo& trabajo)
{
  const trelacion principal = RelacionHojaOriginal, paralela = RelacionParalelaHojaOriginal;
  std::optional<TBloqueo> bloqueo;
  if (ReindexandoRelacion(principal)) {
    SoloLectura = true;
    QString usuario;
    NombreUsuarioReindexandoRelacion(principal, usuario);
    h_mensaje_key(St(1077) + " [" + usuario + "] [" +
                  enteroat(std::lround(PorcentajeSeccionExclusiva(principal) * 100)) + "%].");
  } else
    bloqueo.emplace(principal);

  tvalor v;
  if (!r_leer_valor_apuntado(principal, v)) return false;
  (ModoOrdenTrabajo ? NumeroOTEditado : ClaveEditada) = LeerClaveTrabajo(principal, v);
  ConjuntoEditado = r_lvp_por_nombre(v, principal, "Conjunto nº");
  EsConjunto = !ConjuntoEditado.isEmpty();
  if (!a_apuntar_primer_componente_conjunto(principal)) return false;
  if (!SoloLectura) SoloLectura = ModificandoValorApuntado(principal);
  bool ok = true;
  if (!SoloLectura) r_marcar_valor_apuntado_on(principal, marca_bloqueo, ok);
  if (!ok) d_track("Eve A504400");

  TOpcionesCopia opciones;
  opciones.clave_nueva = ModoOrdenTrabajo ? numero_copia_ot : trabajo.numero + "/1";
  opciones.copiar_texto = true;
  if (EsConjunto) opciones.numero_conjunto = numero_copia_conjunto;
  const auto copiar =
      EsConjunto ? (ModoOrdenTrabajo ? a_crear_copia_ot_apuntada_conjunto : a_crear_copia_presupuesto_apuntado_conjunto)
                 : (ModoOrdenTrabajo ? a_crear_copia_ot_apuntada : a_crear_copia_presupuesto_apuntado);
  m_clave_copia = EsConjunto ? numero_copia_conjunto : opciones.clave_nueva;
  if (copiar(principal, paralela, opciones, trabajo.copia)) {
    r_apuntar_primer_valor(trabajo.copia.principal);
    return true;
  }
  d_track("Eve A471447");
  if (!SoloLectura) MarcarGuardado(false);
  return false;
}

bool TFormPresupuestos::ApuntarGuardado()
{
  return ApuntarTrabajo(RelacionHojaOriginal, ModoOrdenTrabajo ? NumeroOTEditado : ClaveEditada);
}

void TFormPresupuestos::MarcarGuardado(bool en_uso)
{
  const TBloqueo bloqueo(RelacionHojaOriginal);
  bool ok = ApuntarGuardado() && a_apuntar_primer_componente_conjunto(RelacionHojaOriginal);
  const auto marcar = en_uso ? r_marcar_valor_apuntado_on : r_marcar_valor_apuntado_off;
  if (ok) marcar(RelacionHojaOriginal, marca_bloqueo, ok);
  if (!ok) d_track("Eve A514400");
}

// ---- OK ----

void TFormPresupuestos::ButtonAceptarClick()
{
  bool cabe;
  LineasDescripcion(1, cabe);
  if (!cabe) {
    Foco("ComboBoxDescripcion");
    return h_mensaje_key(
        "The description of the job is too long. Put what does not fit into the extended description.");
  }
  if (RecienCreado && !OperacionesMostradas && !ConceptoLibre)  // a new job is not kept before they were seen
    return Control<QAbstractButton>("LinkLabelEditarOperaciones")->click();
  if (ModoOrdenTrabajo && !ClienteRegistrado()) return;
  CursorEsperar();
  const bool guardado = Guardar();
  CursorNormal();
  if (guardado) return accept();
  h_mensaje_key("The job could not be saved. It stays open, so that nothing is lost: please try again.");
}

// A work order needs a customer with a card.
bool TFormPresupuestos::ClienteRegistrado()
{
  const QString codigo = Texto("ComboBoxCodigoCliente");
  if (!codigo.isEmpty() && !r_valor_parte_por_valor_parte_igual(rcl, "Código", codigo, "Nombre").isEmpty()) return true;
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

bool TFormPresupuestos::Guardar()
{
  // Who changed the job is no reason to price it anew.
  bool ok;
  if (!RecienCreado) {
    RegistrarModificacionValor(RelacionHoja, ValoresPrincipales[1], ok);
    for (const char* parte : {"Registro modificado por", "Registro modificado el"})
      r_marcar_valor_parte_como_no_modificado(RelacionHoja, parte);
  }
  // The prices of an offer that the customer already has do not change by themselves.
  const bool listado = !ModoOrdenTrabajo && Parte(1, "Estado") == "L";
  const bool precio_escrito = Texto("EditImporteTotal") != m_total || Texto("EditCosteUnitario") != m_precio_unitario;
  return EscribirRecalcular(!listado || precio_escrito) && ReemplazarGuardado();
}

bool TFormPresupuestos::ReemplazarGuardado()
{
  trazar("Inicio reemplazar");
  const trelacion principal = RelacionHojaOriginal, paralela = RelacionParalelaHojaOriginal;
  const TBloqueo bloqueo(principal);
  if (!ApuntarGuardado()) {
    d_track("Eve A242240");
    return false;
  }
  TCopia copia;
  copia.principal = RelacionHoja;
  copia.paralela = RelacionParalelaHoja;
  copia.clave = m_clave_copia;
  const auto reemplazar =
      ModoOrdenTrabajo ? (EsConjunto ? a_reemplazar_ot_apuntada_conjunto : a_reemplazar_ot_apuntada)
                       : (EsConjunto ? a_reemplazar_presupuesto_apuntado_conjunto : a_reemplazar_presupuesto_apuntado);
  const bool hecho = reemplazar(principal, paralela, copia);
  if (!hecho) d_track("Eve A471247");
  trazar("Fin reemplazar");
  return hecho;
}

// ---- Afterwards ----

// A job of the wizard that the user does not want: deleted, and its numbers given back unless others took the next.
void TFormPresupuestos::EliminarAbandonado()
{
  const TBloqueo bloqueo(RelacionHojaOriginal);
  if (!ApuntarGuardado() || !a_apuntar_primer_componente_conjunto(RelacionHojaOriginal)) return;
  tvalor primero;
  if (!r_leer_valor_apuntado(RelacionHojaOriginal, primero)) return;
  const QString clave = LeerClaveTrabajo(RelacionHojaOriginal, primero).section(u'/', 0, 0);
  const auto eliminar = ModoOrdenTrabajo ? a_eliminar_ot_apuntada : a_eliminar_presupuesto_apuntado;
  if (!eliminar(RelacionHojaOriginal, RelacionParalelaHojaOriginal, false)) return;

  const TBloqueo bloqueo_cf(rcf);
  const QString contador = ModoOrdenTrabajo ? "Nº OT" : "Nº Presupuesto";
  r_apuntar_primer_valor(rcf);
  tvalor cf;
  if (!r_leer_valor_apuntado(rcf, cf)) return;
  const int numero = textoae(clave);
  if (textoae(r_lvp_por_nombre(cf, rcf, contador)) != numero + std::max(NumeroComponentes, 1) - 1) return;
  bool ok;
  r_evp_por_nombre(cf, rcf, contador, enteroat(numero - 1));
  r_reemplazar_valor_apuntado(rcf, cf, ok);
}

void TFormPresupuestos::AvisarGuardado()
{
  tvalor v;
  if (!ApuntarGuardado() || !a_apuntar_primer_componente_conjunto(RelacionHojaOriginal) ||
      !r_leer_valor_apuntado(RelacionHojaOriginal, v))
    return;
  const trelacion r = RelacionHojaOriginal;
  const QString codigo = r_lvp_por_nombre(v, r, ModoOrdenTrabajo ? "Nº OT" : "Número");
  const QString trabajo = LeerDescripcionTrabajo(v, r, " ");
  UltimosElementosAnadir(St(ModoOrdenTrabajo ? 191 : 192) + codigo + ": " +
                             (trabajo.isEmpty() ? QString() : trabajo.left(250) + " - ") +
                             r_lvp_por_nombre(v, r, "Cliente"),
                         codigo);
  FormPrincipal->ActualizarListaUltimos();
  const TListaTrabajos& lista = ModoOrdenTrabajo ? lista_ots : lista_presupuestos;
  if (RecienCreado && lista.creado) lista.creado();
  if (!RecienCreado && lista.cambiado)
    lista.cambiado(ModoOrdenTrabajo ? NumeroOTEditado : ClaveEditada.section(u'/', 0, 0));
}

void TFormPresupuestos::PonerInsignias()
{
  tvalor v;
  if (!r_leer_valor_apuntado(RelacionHojaOriginal, v)) return;
  const QString cliente = r_lvp_por_nombre(v, RelacionHojaOriginal, "Cliente"),
                iniciales = ExtraerInicialesEmpresa(cliente);
  if (ModoOrdenTrabajo)
    FormPrincipal->LabelInicialesOT.setText(iniciales.isEmpty() ? St(801) : iniciales);
  else
    FormPrincipal->LabelInicialesPresupuesto.setText(iniciales.isEmpty() ? "QT" : iniciales);
  FormPrincipal->LabelInicialesReciente.setText(GruposDeTres(cliente));
}

// ---- The door ----

bool EditarTrabajoApuntado(const TFormPresupuestos::TSesion& sesion)
{
  if (!FormPresupuestos) {
    FormPresupuestos = new TFormPresupuestos;
    // Before the application goes, whose fonts and screens it needs.
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, FormPresupuestos,
                     [] { delete std::exchange(FormPresupuestos, nullptr); });
  }
  if (!FormPresupuestos->EnSesion()) return FormPresupuestos->EditarApuntado(sesion);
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
