// What the quote list does with the quotes themselves: deleting, copying, offering.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/jobs/trabajos_guardados.h"

namespace
{
enum class tmarcado { marcado, falta, en_uso, fallo };

// Points at the job of a row, for a set at its first quote: that one tells whether somebody has the job open.
bool apuntar_trabajo(const QString& clave)
{
  return a_apuntar_rpr1_presupuesto_variante(rpr1, clave) && !r_ninguno(rpr1) &&
         a_apuntar_primer_componente_conjunto(rpr1);
}

bool marcar_mitades()
{
  tvalor v;
  bool ok = r_leer_valor_apuntado(rpr1, v);
  if (ok) r_marcar_valor_apuntado_on(rpr1, marca_general, ok);
  if (!ok) return false;
  if (a_apuntar_rpr2_presupuesto_variante(rpr2, a_leer_presupuesto_variante(rpr1, v)) && !r_ninguno(rpr2))
    r_marcar_valor_apuntado_on(rpr2, marca_general, ok);
  return ok;
}

// Marks every quote of the job with its detail record.
tmarcado marcar_trabajo(const QString& clave)
{
  if (!apuntar_trabajo(clave)) return tmarcado::falta;
  if (ValorApuntadoEnUso(rpr1)) return tmarcado::en_uso;
  tvalor v;
  if (!r_leer_valor_apuntado(rpr1, v)) return tmarcado::fallo;
  const int parte = indice_parte_relacion_por_nombre(rpr1, "Conjunto nº");
  const QString conjunto = v.texto(parte);
  for (;;) {
    if (!marcar_mitades()) return tmarcado::fallo;
    if (conjunto.isEmpty() || r_ordinal_valor_apuntado(rpr1) + 1 >= r_cardinal(rpr1)) return tmarcado::marcado;
    r_apuntar_siguiente_valor(rpr1);
    if (!r_leer_valor_apuntado(rpr1, v)) return tmarcado::fallo;
    if (v.texto(parte) != conjunto) return tmarcado::marcado;
  }
}

// Marks of a deletion that was broken off would take quotes along that nobody has selected now.
bool quitar_marcas()
{
  bool ok;
  r_marcar_valores_off(rpr1, marca_general, {}, ok);
  if (ok) r_marcar_valores_off(rpr2, marca_general, {}, ok);
  return ok;
}

// Deletes what can be deleted in one pass a table; `borrados` are the rows whose quotes are gone.
bool borrar_trabajos(const QStringList& elegidos, QStringList& borrados)
{
  const TBloqueo bloqueo(rpr1);
  if (!quitar_marcas()) return false;
  QStringList marcados;
  bool ok = true;
  for (int i = 0; ok && i < elegidos.size(); i++) {
    const double hecho = double(i + 1) / double(elegidos.size());
    if (i % 16 == 0) {
      h_espere(St(10289), hecho * 0.7);
      ActualizarPorcentajeBloqueoRelacion(rpr1, hecho);
    }
    const tmarcado resultado = marcar_trabajo(elegidos.at(i));
    if (resultado == tmarcado::marcado) marcados << elegidos.at(i);
    if (resultado == tmarcado::falta) borrados << elegidos.at(i);
    ok = resultado != tmarcado::fallo;
  }
  h_espere(St(10289), 0.8);
  if (ok && !marcados.isEmpty()) r_eliminar_valores_marcados(rpr1, marca_general, {}, ok);
  if (!ok) {
    quitar_marcas();
    return false;
  }
  borrados += marcados;
  h_espere(St(10289), 0.9);
  if (!marcados.isEmpty()) r_eliminar_valores_marcados(rpr2, marca_general, {}, ok);
  if (!ok) d_track("Eve borrar rpr2");  // details without a quote: no one sees them
  return true;
}

QString texto_reciente(const tvalor& v)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rpr1, QString(nombre)); };
  QString trabajo = parte("Trabajo").section(u'[', 0, 0);
  if (!parte("Trabajo 2").isEmpty()) trabajo += " " + parte("Trabajo 2");
  return TextoReciente(198, parte("Número"), {trabajo, parte("Cliente")});
}
}

void TFormPresupuestosLista::BorrarUno()
{
  bool hallado, ocupado = false, ok = false;
  CursorEsperar();
  {
    const TBloqueo bloqueo(rpr1);
    hallado = apuntar_trabajo(ListView->IdSeleccionada());
    if (hallado) ocupado = ValorApuntadoEnUso(rpr1);
    if (hallado && !ocupado) ok = a_eliminar_presupuesto_apuntado(rpr1, rpr2, true);
  }
  CursorNormal();
  if (ocupado) return h_mensaje_key(St(10321));
  if (hallado && !ok) return h_mensaje_key("The quote could not be deleted.");
  if (!hallado) h_mensaje_key(St(10120) + ": " + ListView->IdSeleccionada().section(u'/', 0, 0) + ".");
  BorrarLineasSeleccionadas();
}

void TFormPresupuestosLista::BorrarVarios()
{
  QStringList borrados;
  CursorEsperar();
  const bool ok = borrar_trabajos(ListView->IdsSeleccionadas(), borrados);
  h_espere_out();
  CursorNormal();
  if (!ok) return h_mensaje_key("The quotes could not be deleted.");
  ListView->Borrar(borrados);
  PonerNumero();
}

void TFormPresupuestosLista::LabelCopiarClick()
{
  if (!PermisoVentana(area, derecho::CREAR) || !h_pregunta(St(11192), St(11192), St(11193))) return;
  bool ok;
  ApuntarSeleccionado(ok);
  if (!ok) return;
  CursorEsperar();
  TCopia copia;
  tvalor v;
  {
    const TBloqueo bloqueo(rpr1);
    TOpcionesCopia opciones;
    opciones.copiar_texto = true;
    ok = r_leer_valor_apuntado(rpr1, v);
    const auto copiar = r_lvp_por_nombre(v, rpr1, "Conjunto nº").isEmpty()
                            ? a_crear_copia_presupuesto_apuntado
                            : a_crear_copia_presupuesto_apuntado_conjunto;
    ok = ok && copiar(rpr1, rpr2, opciones, copia) && apuntar_trabajo(copia.clave) && r_leer_valor_apuntado(rpr1, v);
  }
  if (ok) {
    AnadirLineaConValorApuntado();
    SeleccionarApuntado();
    UltimosElementosAnadir(texto_reciente(v), r_lvp_por_nombre(v, rpr1, "Número"));
    FormPrincipal->ActualizarListaUltimos();
  }
  CursorNormal();
  if (!ok) return h_mensaje_key("The quote could not be copied.");
  h_mensaje_box(St(11194), St(11195) + copia.clave.section(u'/', 0, 0) + St(688), ok);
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
  if (claves.isEmpty() || !entregar(claves)) return;
  for (const QString& clave : claves)
    if (apuntar_trabajo(clave)) TrabajoCambiado();
}
