// The life of work orders: marks of other documents, launch and completion.
#include "common/Txt.h"
#include "documents/documento.h"
#include "estimation/pru.h"
#include "estimation/trabajos_guardados.h"
#include "production/datos_reales.h"
#include "production/materiales.h"
#include "production/production.h"
#include "tables/relacion.h"

namespace
{
QList<TRegistro> ordenes_del_trabajo(const QString& ot)
{
  return ComponentesTrabajo(TRegistro(rot, "Nº OT", ot));
}

bool facturada(const TRegistro& orden)
{
  return orden.texto("Estado") == "F";
}

// One that was set back goes on, whatever becomes of its documents.
bool en_produccion(const TRegistro& orden)
{
  return OTEnProduccion(orden.texto("Estado"));
}

// An item of "Atrib.": a document took this order before it was completed, while issued "E" or listed "R".
const QString SIN_COMPLETAR = QStringLiteral("N");

void anotar_sin_completar(TRegistro& orden, const QString& estado)
{
  QString atributos = orden.texto("Atrib.");
  borrar_parametro_funcion(atributos, SIN_COMPLETAR);
  if (!estado.isEmpty()) reemplazar_parametro_funcion(atributos, SIN_COMPLETAR, estado == "R" ? "R" : "E");
  orden.poner("Atrib.", atributos.trimmed());
}

// Without documents, one whose materials have never left goes back into production.
QString estado_sin_documentos(const TRegistro& orden)
{
  const QString tomada = leer_parametro_funcion(orden.texto("Atrib."), SIN_COMPLETAR);
  return tomada.isEmpty() ? "C" : tomada == "R" ? "R" : "A";
}

// Of a job that is no longer in production, by the documents on which it stands.
QString estado_terminada(const TRegistro& orden)
{
  return !orden.texto("Fact.").isEmpty() ? "F" : !orden.texto("Alb.").isEmpty() ? "L" : estado_sin_documentos(orden);
}

bool marcar(const QString& ot, const std::function<void(TRegistro&)>& cambiar)
{
  TOperacion marca({rot, rar});
  QList<TRegistro> ordenes = ordenes_del_trabajo(ot);
  for (TRegistro& orden : ordenes) {
    const QString antes = orden.texto("Estado");
    cambiar(orden);
    const QString ahora = orden.texto("Estado");
    if (OTEnProduccion(antes) || OTEnProduccion(ahora))
      anotar_sin_completar(orden, OTEnProduccion(ahora) ? QString() : antes);
    marca.escribir(orden);
    QStringList ninguna;
    if ((antes == "R") != (ahora == "R")) ReservarMateriales(orden, ninguna);
  }
  marca.confirmar();
  return !ordenes.isEmpty();
}
}

bool OTEnProduccion(const QString& estado)
{
  return estado == "A" || estado == "R";
}

// ---- Marks of documents ----

bool MarcarOTComoIncluidaEnAlbaran(const QString& ot, const QString& empresa, const QString& albaran)
{
  return marcar(ot, [&](TRegistro& orden) {
    if (!facturada(orden)) orden.poner("Estado", "L");
    orden.poner("Alb.", albaran);
    orden.poner("Codigo Empresa", empresa);
  });
}

QString AlbaranDeOT(const TRegistro& ot)
{
  const QString numero = ot.texto("Alb.");
  return numero.isEmpty() || numero.contains(u'-') ? numero
                                                   : ComponerCodigoFacturaAlbaran(ot.texto("Codigo Empresa"), numero);
}

QString FacturaDeOT(const TRegistro& ot)
{
  const QString marca = ot.texto("Fact.");
  QStringList codigos{marca};
  if (!marca.isEmpty() && !marca.contains(u'-'))  // imported data name its number alone
    for (const QString& empresa : ListaValoresParte(rem, "Código", true, 0, true, false))
      codigos << ComponerCodigoFacturaAlbaran(empresa, marca);
  for (const QString& codigo : std::as_const(codigos))
    if (const TRegistro factura(rfa, "Código", codigo); factura && factura.texto("Estado") != "A")
      return factura.texto("Código");
  return {};
}

bool DesmarcarOTComoIncluidaEnAlbaran(const QString& ot)
{
  return marcar(ot, [](TRegistro& orden) {
    if (!facturada(orden) && !en_produccion(orden)) orden.poner("Estado", estado_sin_documentos(orden));
    orden.poner("Alb.", {});
  });
}

bool MarcarOTComoFacturada(const QString& ot, const QString& factura)
{
  return marcar(ot, [&](TRegistro& orden) {
    orden.poner("Estado", "F");
    orden.poner("Fact.", factura);
  });
}

bool DesmarcarOTComoFacturada(const QString& ot)
{
  return marcar(ot, [](TRegistro& orden) {
    orden.poner("Fact.", {});
    if (!en_produccion(orden)) orden.poner("Estado", estado_terminada(orden));
  });
}

bool MarcarOTComoLiquidada(const QString& ot, bool liquidada)
{
  return marcar(ot, [=](TRegistro& orden) { orden.poner("Liquidado", liquidada ? "S" : "N"); });
}

// ---- Launch ----

namespace
{
double coste_total(const QList<TRegistro>& ordenes)
{
  double total = 0;
  for (const TRegistro& orden : ordenes) total += orden.numero("TOTAL");
  return total;
}

QString copias(const TRegistro& orden)
{
  return CopiasDe(orden.texto("Cant. Acabado"));
}
}

TResultadoOT LanzarOT(const QString& ot, QStringList& sin_reservar)
{
  TOperacion lanzamiento({rot, rar});
  QList<TRegistro> ordenes = ordenes_del_trabajo(ot);
  if (ordenes.isEmpty()) return TResultadoOT::NO_ESTA;
  const QString previsto = realat_limpio(coste_total(ordenes)), ejemplares = copias(ordenes.first());
  bool alguna = false;
  for (TRegistro& orden : ordenes) {
    if (orden.texto("Estado") == "A") {
      if (TrabajoEnUso({orden})) return TResultadoOT::EN_USO;
      orden.poner("Estado", "R");
      orden.poner("Ejemplares Previstos", ejemplares);
      orden.poner("Coste Total Previsto", previsto);
      lanzamiento.escribir(orden);
    }
    if (orden.texto("Estado") != "R") continue;
    alguna = true;
    ReservarMateriales(orden, sin_reservar);
  }
  if (!alguna) return TResultadoOT::OTRO_ESTADO;
  lanzamiento.confirmar();
  return TResultadoOT::HECHO;
}

void ActualizarReservasOT(const QString& ot, QStringList& sin_reservar)
{
  for (const TRegistro& orden : ordenes_del_trabajo(ot)) ReservarMateriales(orden, sin_reservar);
}

// ---- Completion ----

namespace
{
TDesviacionesOT calcular_cierre(const TRegistro& primera, const TPartesProduccion& partes)
{
  const TCursorGuardado cursor(rot), cursor_paralela(rot2);
  primera.apuntar();
  TComponentesConjunto trabajo;
  if (!LeerComponentesTrabajoApuntado(rot, rot2, true, trabajo)) throw TTrabajoIncompleto(St(901));
  for (TComponente& c : trabajo.componente) OlvidarDesviacion(c.principal);
  return CalcularDesviaciones(trabajo, partes);
}

// In place of what an earlier completion found.
void saldar(TRegistro& orden, const TDesviacionesOT& c, bool primera)
{
  const auto porcentaje = [](double x) { return realat(0, 2, x); };
  OlvidarDesviacion(orden.valor);
  if (!c.desviacion.hay) {  // nor does one count that was told and taken back
    c.resumen.Escribir(orden.valor);
    return;
  }
  if (primera) {
    orden.poner("TOTAL", realat_total(orden.numero("TOTAL") + c.datos.desviacion));
    orden.poner("MARGEN", realat_total(orden.numero("MARGEN") - c.datos.desviacion));
  }
  orden.poner("Desviacion Real", realat_total(c.desviacion.real));
  orden.poner("Importe Desviacion Efectiva", realat_total(c.desviacion.real));
  if (c.desviacion.con_porcentaje) {
    orden.poner("% Desviacion Real", porcentaje(c.desviacion.porcentaje));
    orden.poner("% Desviacion Ejemplares", porcentaje(c.desviacion.ejemplares));
    orden.poner("% Desviacion Efectiva", porcentaje(c.desviacion.efectiva));
  }
  orden.poner("% Merma Global", porcentaje(c.datos.merma));
}

void completar(TRegistro& orden)
{
  anotar_sin_completar(orden, {});
  orden.poner("Estado", estado_terminada(orden));  // one that was set back is still delivered or billed
  if (!orden.texto("Fin").isEmpty()) return;
  orden.poner("Fin", tiempo_sistema_dd_mm_aaaa());
  calcular_datos_plazo_entrega(rot, orden.valor);
}

void fechar_venta(TOperacion& operacion, const QString& codigo)
{
  TRegistro cliente(rcl, "Código", codigo);
  if (!cliente) return;
  cliente.poner("Ultima Venta", tiempo_sistema_dd_mm_aaaa());
  operacion.escribir(cliente);
}
}

TResultadoOT CompletarOT(const QString& ot, bool con_partes_abiertos)
{
  TOperacion cierre({rot, rpt, rpth, rar, rarm, rcl});
  QList<TRegistro> ordenes = ordenes_del_trabajo(ot);
  if (ordenes.isEmpty()) return TResultadoOT::NO_ESTA;
  if (!std::ranges::any_of(ordenes, en_produccion)) return TResultadoOT::OTRO_ESTADO;
  if (TrabajoEnUso(ordenes)) return TResultadoOT::EN_USO;
  const QString numero = ordenes.first().texto("Nº OT"), cliente = ordenes.first().texto("Codigo Cliente");
  const TPartesProduccion partes = LeerPartesOT(numero);
  if (!con_partes_abiertos && AlgunParteAbierto(partes)) return TResultadoOT::PARTE_ABIERTO;

  const TDesviacionesOT c = calcular_cierre(ordenes.first(), partes);
  for (TRegistro& orden : ordenes) {
    completar(orden);
    saldar(orden, c, &orden == &ordenes.first());
    cierre.escribir(orden);
    QStringList ninguna;
    ReservarMateriales(orden, ninguna);  // completed: none any more
    SacarMateriales(orden);
  }
  TrasladarPartes(numero, rpt, rpth);
  fechar_venta(cierre, cliente);
  cierre.confirmar();
  return TResultadoOT::HECHO;
}

void SaldarOT(const QString& ot)
{
  TOperacion saldo({rot, rpt, rpth});
  QList<TRegistro> ordenes = ordenes_del_trabajo(ot);
  const auto sin_saldar = [](const TRegistro& orden) {
    return en_produccion(orden) || !leer_parametro_funcion(orden.texto("Atrib."), SIN_COMPLETAR).isEmpty();
  };
  if (ordenes.isEmpty() || std::ranges::any_of(ordenes, sin_saldar)) return;
  const TDesviacionesOT c = calcular_cierre(ordenes.first(), LeerPartesOT(ordenes.first().texto("Nº OT")));
  for (TRegistro& orden : ordenes) {
    saldar(orden, c, &orden == &ordenes.first());
    saldo.escribir(orden);
  }
  saldo.confirmar();
}

// ---- Deletion ----

namespace
{
// Its quotes name the work orders made from them: now `aceptado` in their place.
void cambiar_aceptado(TOperacion& operacion, const TRegistro& orden, const QStringList& ots, const QString& aceptado)
{
  const QString clave = orden.texto("Pres.");
  if (clave.isEmpty()) return;
  for (TRegistro& presupuesto : ComponentesTrabajo(LeerTrabajo(rpr1, clave)))
    if (ots.contains(presupuesto.texto("Acep."))) {
      presupuesto.poner("Acep.", aceptado);
      operacion.escribir(presupuesto);
    }
}

// Those that were unlinked name their quote no more, but that still names them.
void liberar_desvinculados(TOperacion& operacion, const QSet<QString>& ots)
{
  if (ots.isEmpty()) return;
  QStringList claves;
  const int aceptado = indice_parte_relacion_por_nombre(rpr1, "Acep.");
  Recorrer(rpr1, [&](const tvalor& v) {
    if (ots.contains(v.texto(aceptado))) claves << LeerClaveTrabajo(rpr1, v);
  });
  for (const QString& clave : claves) {
    TRegistro presupuesto = LeerTrabajo(rpr1, clave);
    presupuesto.poner("Acep.", "S");
    operacion.escribir(presupuesto);
  }
}

void liberar_materiales(TOperacion& operacion, TRegistro& orden)
{
  QStringList ninguna;
  orden.poner("Estado", "C");  // a completed order reserves nothing
  operacion.escribir(orden);
  ReservarMateriales(orden, ninguna);
}
}

void EliminarOTs(const QStringList& claves, QStringList& eliminadas)
{
  TOperacion borrado({rot, rpr1, rpt, rpth, rar});
  QStringList libres;
  QSet<QString> sin_presupuesto;
  for (const QString& clave : claves) {
    QList<TRegistro> ordenes = ordenes_del_trabajo(clave);
    if (TrabajoEnUso(ordenes)) continue;
    eliminadas << clave;
    if (ordenes.isEmpty()) continue;
    libres << clave;
    QStringList numeros;
    for (TRegistro& orden : ordenes) {
      numeros << orden.texto("Nº OT");
      liberar_materiales(borrado, orden);
    }
    TrasladarPartes(numeros.first(), rpt, rpth);
    if (ordenes.first().texto("Pres.").isEmpty())
      sin_presupuesto += QSet(numeros.begin(), numeros.end());
    else
      cambiar_aceptado(borrado, ordenes.first(), numeros, "S");
  }
  liberar_desvinculados(borrado, sin_presupuesto);
  EliminarTrabajos(rot, rot2, libres);
  borrado.confirmar();
}

namespace
{
// A set that was set back may stand on documents, by the number of one of its components. Of the delivery notes it
// knows only the last.
void seguir_en_documentos(TOperacion& operacion, const TRegistro& orden, const QString& sigue)
{
  const QString albaran = AlbaranDeOT(orden), factura = orden.texto("Fact.");
  if (albaran.isEmpty() && factura.isEmpty()) return;
  const auto seguir = [&](TRegistro documento) {
    if (documento && CambiarOTDeLineas(documento, orden.texto("Nº OT"), sigue)) operacion.escribir(documento);
  };
  for (const char* estado : {"E", "L"})
    for (const TRegistro& abierto : TRegistro::todos(ral, "Estado", estado)) seguir(abierto);
  seguir(TRegistro(ral, "Código", albaran));
  seguir(TRegistro(rfa, "Código", factura));
}
}

void RetirarOTDeConjunto(const QString& ot, const QString& nombre, const QString& heredera)
{
  TOperacion retirada({rfa, ral, rpr1, rot, rpt, rpth, rar});
  QList<TRegistro> ordenes = ordenes_del_trabajo(ot);
  if (ordenes.size() < 2) return;
  const bool primera = ordenes.first().texto("Nº OT") == ot;
  const QString sigue = ordenes[primera ? 1 : 0].texto("Nº OT");
  for (TRegistro& orden : ordenes)
    if (orden.texto("Nº OT") == ot) {
      liberar_materiales(retirada, orden);
      cambiar_aceptado(retirada, orden, {ot}, sigue);
      seguir_en_documentos(retirada, orden, sigue);
    }
  if (primera) SeguirComponentes(ot, sigue, {{{}, nombre}, {heredera, {}}});  // the first one's reports bear no name
  retirada.confirmar();
}

void AvisarSinReservar(const QStringList& articulos)
{
  h_mensaje_key("There is no room for another reservation on the tab of: " + articulos.join(", ") +
                ". Everything else is reserved.");
}

QString MotivoOT(TResultadoOT resultado)
{
  switch (resultado) {
    case TResultadoOT::HECHO:
      break;
    case TResultadoOT::NO_ESTA:
      return St(10120) + ".";
    case TResultadoOT::EN_USO:
      return St(10678);
    case TResultadoOT::PARTE_ABIERTO:
      return St(1055);
    case TResultadoOT::OTRO_ESTADO:
      return "The state of this work order has changed meanwhile.";
  }
  return {};
}

double DesviacionOT(const QString& del_presupuesto, const QString& por_ciento, const QString& efectiva)
{
  return textoan(textoan(por_ciento) != 0 ? efectiva : del_presupuesto);
}
