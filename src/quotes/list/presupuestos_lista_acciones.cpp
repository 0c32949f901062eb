// What the quote list does with the quotes themselves: deleting, copying, offering.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/printing.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"

namespace
{
// Points at the job of a row, for a set at its first quote: that one tells whether somebody has the job open.
bool apuntar_trabajo(const QString& clave)
{
  return ApuntarTrabajo(rpr1, clave) && a_apuntar_primer_componente_conjunto(rpr1);
}

QString texto_reciente(const tvalor& v)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rpr1, QString(nombre)); };
  QString trabajo = parte("Trabajo").section(u'[', 0, 0);
  if (!parte("Trabajo 2").isEmpty()) trabajo += " " + parte("Trabajo 2");
  return TextoReciente(198, parte("Número"), {trabajo, parte("Cliente")});
}
}

void TFormPresupuestosLista::Eliminar(const QStringList& claves, QStringList& borradas)
{
  TOperacion borrado({rpr1});
  QStringList libres;
  for (const QString& clave_ : claves) {
    const bool hallado = apuntar_trabajo(clave_);
    if (hallado && ValorApuntadoEnUso(rpr1)) continue;
    if (hallado) libres << clave_;
    borradas << clave_;
  }
  EliminarTrabajos(rpr1, rpr2, libres);
  borrado.confirmar();
}

void TFormPresupuestosLista::LabelCopiarClick()
{
  if (!PermisoVentana(area, derecho::CREAR) || !h_pregunta(St(11192), St(11192), St(11193))) return;
  bool ok;
  ApuntarSeleccionado(ok);
  if (!ok) return;
  CursorEsperar();
  QString clave;
  const TRegistro elegido = TRegistro::apuntado(rpr1);
  const auto copiar = elegido.texto("Conjunto nº").isEmpty() ? a_crear_copia_presupuesto_apuntado
                                                             : a_crear_copia_presupuesto_apuntado_conjunto;
  ok = copiar(rpr1, rpr2, clave);
  if (ok) {
    AnadirLineaConValorApuntado();
    SeleccionarApuntado();
    const TRegistro copia = TRegistro::apuntado(rpr1);
    UltimosElementosAnadir(texto_reciente(copia.valor), copia.texto("Número"));
    FormPrincipal->ActualizarListaUltimos();
  }
  CursorNormal();
  if (ok) h_mensaje_box(St(11194), St(11195) + clave.section(u'/', 0, 0) + St(688), ok);
}

bool TFormPresupuestosLista::UnaOferta() const
{
  const QList<int> filas = ListView->Seleccionadas();
  constexpr int maximo = 10;
  if (filas.isEmpty() || filas.size() > maximo) return false;
  const QString cliente = ListView->Texto(filas.first(), "Cliente");
  return std::all_of(filas.begin(), filas.end(), [&](int fila) {
    const QString otro = ListView->Texto(fila, "Cliente");
    return otro.isEmpty() || otro == cliente;
  });
}

void TFormPresupuestosLista::EntregarOferta(bool (*entregar)(const QStringList& presupuestos))
{
  const QStringList claves = ListView->IdsSeleccionadas();
  if (claves.isEmpty() || !SonLosElegidos() || !entregar(claves)) return;
  for (const QString& clave : claves)
    if (apuntar_trabajo(clave)) RegistroCambiado(rpr1);
}

// ---- Work orders ----

namespace
{
// Where several quantities were offered: which of them the order will be for.
QString cantidad_pedida(const QString& clave)
{
  const std::vector<TCantidadOfrecida> ofrecidas = CantidadesOfrecidas(clave);
  if (ofrecidas.size() < 2) return {};
  const QString precio = TienePermiso(tarea::PRE, derecho::PRECIOS) ? " for " + ofrecidas.front().importe : QString();
  return " It will be for " + ofrecidas.front().copias + " copies" + precio +
         ". If the customer has chosen another quantity, enter it in \"Copies\" of the work order.";
}

// What prevented the order; empty: it was made.
QString crear_ot(QString& numero)
{
  CursorEsperar();
  h_espere(St(10114));
  const auto acabar = qScopeGuard([] {
    h_espere_out();
    CursorNormal();
  });
  switch (a_crear_ot_desde_presupuesto_apuntado(numero)) {
    case TOrdenCreada::SI:
      return {};
    case TOrdenCreada::YA_EXISTE:
      return St(10115) + ": " + numero + ".";
    case TOrdenCreada::EN_USO:
      return St(10678);
    case TOrdenCreada::NO_ESTA:
      return St(10120) + ".";
    case TOrdenCreada::INCOMPLETO:
      break;
  }
  return "The quote is incomplete: no work order was made of it.";
}

void anunciar_ot(const QString& numero)
{
  const TRegistro ot = LeerTrabajo(rot, numero);
  if (!ot) return;
  ot.apuntar();
  TVentanaTrabajos::RegistroCreado(rot, nullptr);  // the user stays with his quotes
  UltimosElementosAnadir(
      TextoReciente(191, numero, {LeerDescripcionTrabajo(ot.valor, rot, " ").left(250), ot.texto("Cliente")}), numero);
  FormPrincipal->ActualizarListaUltimos();
  if (h_pregunta(St(10115), St(10115), St(10116) + numero + St(10117))) {
    ImprimirOrdenTrabajo(numero);
    ot.apuntar();
    if (lista_ots.cambiado) lista_ots.cambiado(numero);
  }
  MostrarAlertas(ot.texto("Codigo Cliente"), tarea::OT);
}
}

void TFormPresupuestosLista::ButtonPrepararOTClick()
{
  if (!PermisoVentana(tarea::OT, derecho::CREAR)) return;
  bool ok;
  ApuntarSeleccionado(ok);
  if (!ok) return;
  const QString clave = ListView->IdSeleccionada(), aceptado = TRegistro::apuntado(rpr1).texto("Acep.");
  if (textoan(aceptado) <= 0 &&
      !h_pregunta(St(11196), St(11197), St(valor_si(aceptado) ? 11199 : 11198) + cantidad_pedida(clave)))
    return;
  if (!SonLosElegidos()) return;
  if (!apuntar_trabajo(clave)) return h_mensaje_key(St(10120) + ".");
  QString numero;
  const QString motivo = crear_ot(numero);
  if (apuntar_trabajo(clave)) RegistroCambiado(rpr1);
  if (motivo.isEmpty()) return anunciar_ot(numero);
  mensaje_sin_control_repeticion = true;  // pressed twice, it is said twice
  h_mensaje_key(motivo);
}
