/*
 * Runs a record's card from opening to storing. EditarApuntado checks the right, marks the record
 * as in use, reads it, shows the card modally, then removes the mark and tells the list.
 * CrearNuevo prepares m_nuevo and goes the same way with EsNuevo set. While the card is open,
 * ButtonAceptarClick calls Guardar, which writes through EscribirApuntado inside one TOperacion;
 * Aceptado carries the outcome back. CodigoApuntado says which record is meant, m_abierto how it
 * was read, and motivo keeps a reason found under the locks until they are off.
 */
#include "ui/ficha.h"

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/ventana_lista.h"

TFicha::TFicha(const QString& nombre, const QString& rotulo, const trelacion& relacion_, int area_,
               const QString& entidad_, const QString& clave_)
    : TVentanaEditable(nombre, rotulo),
      relacion(relacion_),
      area(area_),
      entidad(entidad_),
      clave(clave_),
      rotulo_ficha(rotulo)
{
}

void TFicha::ComponerFicha(const ui::Pieza& contenido, std::initializer_list<ui::Pieza> izquierda)
{
  using namespace ui;
  Componer(contenido, {Fila(izquierda), Relleno(), Boton("ButtonCancelar", "Cancel", [this] { TVentana::reject(); }),
                       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
}

QString TFicha::Rotulo() const
{
  return rotulo_ficha + CodigoApuntado;
}
void TFicha::Reciente(QString&, QString&) const {}

void TFicha::FormShow()
{
  Habilitar("ButtonAceptar", !SoloLectura);
  // A new record begins on the first page, whatever page was seen last.
  if (EsNuevo && Existe("PageControl")) Control<QTabWidget>("PageControl")->setCurrentIndex(0);
  EmpezarAEscribir();  // never at "OK": a blank pressed at once would close the card
}

QString TFicha::Contenido() const
{
  QString texto = TVentanaEditable::Contenido();
  // With valor_compartido other windows change valor without passing through the fields, so its
  // parts are added to the text. Parts count from 1.
  for (int i = 1; valor_compartido && i <= r_descriptor(relacion)->numero_partes(); ++i)
    texto += u'\n' + valor.texto(i);
  return texto;
}

// One card cannot show two records.
bool TFicha::YaAbierta() const
{
  if (isVisible()) h_mensaje_key(St(909));
  return isVisible();
}

void TFicha::EditarApuntado()
{
  using namespace derecho_ventana;
  if (YaAbierta() || !PermisoVentana(area, LEER)) return;
  // Who may create but not modify can still fill in a new record, though not change it once
  // stored.
  SoloLectura = !PermisoVentana(area, MODIFICAR) && !(EsNuevo && PermisoVentana(area, CREAR));
  CursorEsperar();
  const int posicion = r_ordinal_valor_apuntado(relacion);
  const bool marcado = !EsNuevo && PonerMarca();
  // The mark goes on every way out, an exception included.
  auto desmarcar = qScopeGuard([&] {
    // The guard may run while an exception is passing; a second one leaving it would end the
    // program.
    try {
      if (marcado) QuitarMarca(posicion);
    } catch (...) {
      d_track("Eve desmarca " + objectName());
    }
  });
  Aceptado = false;
  r_marcar_todos_los_valores_parte_como_no_modificados(relacion);
  Preparar();
  const bool leida = !EsNuevo || LeerNuevo();
  if (!EsNuevo) LeerApuntado();
  CursorNormal();

  if (leida) MostrarModal();

  // From here a failure to remove the mark is let through to the caller. The guard is dismissed
  // first, or it would try a second time. The mark goes before Escrito and the list update, which
  // thus find the record without it.
  desmarcar.dismiss();
  if (marcado) QuitarMarca(posicion);
  if (Aceptado) {
    r_marcar_valor_off(relacion, valor, marca_bloqueo);
    Escrito();
    QString texto, codigo;
    Reciente(texto, codigo);
    if (!texto.isEmpty() && servicios_ventanas.elemento_reciente) servicios_ventanas.elemento_reciente(texto, codigo);
    ActualizarLista();
  }
  Cerrada();
}

// For other workstations. False: the record is only shown.
bool TFicha::PonerMarca()
{
  if (SoloLectura) return false;
  {
    const TBloqueo bloqueo(relacion);  // of two who open it at once, one gets it
    if (!ValorApuntadoEnUso(relacion)) {
      bool ok;
      r_marcar_valor_apuntado_on(relacion, marca_bloqueo, ok);
      if (!ok) d_track("Eve marca " + objectName());
      return true;
    }
  }
  SoloLectura = true;
  ModificandoValorApuntado(relacion);  // says who has it
  return false;
}

// Others may have deleted records meanwhile, so positions have moved: the key tells which record is ours.
bool TFicha::Reencontrar() const
{
  return ApuntarPorParte(relacion, clave, CodigoApuntado);
}

void TFicha::QuitarMarca(int posicion)
{
  // The key may no longer be found; then the old position serves, but only if the record there
  // still bears our code.
  if (!Reencontrar()) {
    tvalor v;
    r_seek(relacion, posicion);
    if (!r_leer_valor_apuntado(relacion, v) || r_lvp_por_nombre(v, relacion, clave) != CodigoApuntado) return;
  }
  if (ValorApuntadoEnUso(relacion)) return;  // the mark of somebody else, on a record with the same key
  bool ok;
  r_marcar_valor_apuntado_off(relacion, marca_bloqueo, ok);
  if (!ok) d_track("Eve desmarca " + objectName());
}

void TFicha::LeerApuntado()
{
  bool leido;
  {
    const TBloqueo bloqueo(relacion);
    leido = r_leer_valor_apuntado(relacion, valor);
  }
  if (!leido) {  // nothing may be written back over a record that was never seen
    valor = tvalor();
    SoloLectura = true;
    h_mensaje_key(St(901));
  }
  // Taken before the fields or ValorLeido can touch valor: PisaCambios measures the changes of
  // others against it.
  m_abierto = valor;
  CodigoApuntado = r_lvp_por_nombre(valor, relacion, clave);
  QString titulo = Rotulo();
  if (servicios_ventanas.sello_registro) servicios_ventanas.sello_registro(relacion, valor, titulo);
  setWindowTitle(titulo);
  campos.RellenarElementos();
  campos.Leer(valor, relacion);
  ValorLeido();
  AplicarReglas();
  // Last, so that what ValorLeido and the rules set while loading does not count as modified.
  r_marcar_todos_los_valores_parte_como_no_modificados(relacion);
}

bool TFicha::PisaCambios(trelacion tabla, const tvalor& abierto, const tvalor& guardado, const tvalor& nuevo)
{
  const auto pisa = [&](const tdescriptor_parte& parte) {
    if (parte.nombre.startsWith(QLatin1String("Registro "))) return false;  // who and when
    const int i = indice_parte_relacion_por_nombre(tabla, parte.nombre);
    // Opened with "100" and now stored as "120": writing "100" would undo that and is refused,
    // while writing "120" is no conflict. Where the stored text is still "100", any new one
    // passes.
    return guardado.texto(i) != abierto.texto(i) && nuevo.texto(i) != guardado.texto(i);
  };
  const auto& partes = r_descriptor(tabla)->partes;
  const auto pisada = std::find_if(partes.begin(), partes.end(), pisa);
  if (pisada == partes.end()) return false;
  d_track("Suc cambiada por otro " + pisada->nombre);
  motivo =
      "Somebody else has changed this record since you opened it. It has not been stored, because that would undo "
      "those changes.$Note what you have changed, close with \"Cancel\" and open it again.";
  return true;
}

void TFicha::EscribirApuntado(bool& ok)
{
  ok = false;
  const TBloqueo bloqueo(relacion);
  tvalor guardado;
  if (!Reencontrar() || !r_leer_valor_apuntado(relacion, guardado)) {
    motivo = St(10120) + ": " + CodigoApuntado + ".";
    return;
  }
  const tvalor en_ficha = valor;
  if (!valor_compartido) valor = guardado;
  campos.Escribir(valor, relacion);
  AntesDeEscribir();
  // Only after AntesDeEscribir, so that the parts it fills are compared too. On a refusal the card
  // gets its own value back.
  if (PisaCambios(relacion, m_abierto, guardado, valor)) {
    valor = en_ficha;
    return;
  }
  bool sellado = true;
  if (!EsNuevo) RegistrarModificacionValor(relacion, valor, sellado);
  if (!sellado) d_track("Eve sello " + objectName());
  r_reemplazar_valor_apuntado_con_indices(relacion, valor, ok);
}

void TFicha::ButtonAceptarClick()
{
  if (SoloLectura || !campos.Comprobar() || !ComprobarEscrito() || !Comprobar()) return;
  motivo.clear();
  while (!Guardar()) {
    // A failure of Guardar without motivo means that the new code is taken; another code then
    // allows a new attempt. Anything else leaves the card open, with what was typed.
    if (EsNuevo && motivo.isEmpty() && OtroCodigo()) continue;
    d_track("Eve escribir " + objectName() + " " + CodigoApuntado);
    if (!motivo.isEmpty()) h_mensaje_key(motivo);
    return;
  }
  accept();
}

bool TFicha::Guardar()
{
  TOperacion guardado({relacion});
  // Without confirmar the operation is undone on leaving, so a new record whose writing fails does
  // not stay behind half made.
  if (EsNuevo && !r_guardar_nuevo_valor(relacion, m_nuevo)) return false;
  bool escrito = false;
  EscribirApuntado(escrito);
  if (escrito) guardado.confirmar();
  // An empty motivo must keep meaning "code taken", or ButtonAceptarClick would go on to look for
  // another one.
  if (!escrito && motivo.isEmpty()) motivo = St(901);
  Aceptado = escrito;
  return escrito;
}

// ---- New records ----

void TFicha::CrearNuevo(bool copia)
{
  using namespace derecho_ventana;
  if (YaAbierta() || !PermisoVentana(area, CREAR) || !PermisoVentana(area, LEER)) return;
  EsNuevo = true;
  EsCopia = copia;
  const auto terminar = qScopeGuard([this] { EsNuevo = EsCopia = false; });
  Aceptado = false;
  bool ok;
  r_apl_nuevo_valor(relacion, copia, entidad, m_nuevo, CodigoApuntado, ok);
  if (!ok) return;
  EditarApuntado();
  if (!Aceptado) return;
  Reencontrar();
  EsNuevo = EsCopia = false;  // the list may be shown now, and open this card again
  Creada();
}

// The card reads it as if it were stored.
bool TFicha::LeerNuevo()
{
  do {
    // Never confirmed: the insertion is undone when the block ends. A continue in a do loop goes
    // to the condition, and by then vista is gone, so OtroCodigo runs outside the operation.
    const TOperacion vista({relacion});
    if (!r_guardar_nuevo_valor(relacion, m_nuevo)) continue;
    LeerApuntado();
    return true;
  } while (OtroCodigo());
  return false;
}

// A colleague has given the code to another record since it was chosen.
bool TFicha::OtroCodigo()
{
  if (!r_renombrar_nuevo_valor(relacion, entidad, m_nuevo, CodigoApuntado)) return false;
  r_evp_por_nombre(valor, relacion, clave, r_lvp_por_nombre(m_nuevo.valor, relacion, clave));
  m_abierto = m_nuevo.valor;
  setWindowTitle(Rotulo());
  return true;
}

void TFicha::ActualizarLista()
{
  if (!lista || !lista->Cargada || !Reencontrar()) return;
  // EsNuevo still holds here, as CrearNuevo clears it only after EditarApuntado has returned.
  if (EsNuevo)
    lista->AnadirLineaConValorApuntado();
  else
    lista->ActualizarLineaSeleccionada();
}

void TFicha::Creada()
{
  if (lista && lista->Cargada && Reencontrar()) lista->SeleccionarApuntado();
}
