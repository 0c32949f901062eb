// New jobs: their numbers, and copies of others.
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"

using namespace parte_trabajo;

namespace
{
TRegistro configuracion()
{
  r_apuntar_primer_valor(rcf);
  const TRegistro cf = TRegistro::apuntado(rcf);
  if (!cf) throw ErrorES(St(901));
  return cf;
}

// Not a change made by the user.
void poner(trelacion r, tvalor& v, const QString& parte, const QString& texto)
{
  if (const int i = indice_parte_relacion_por_nombre(r, parte); i > 0) v.poner(i, texto);
}
}

QString a_numero_nuevo(const QString& contador, trelacion r, const QString& parte, int seguidos)
{
  TOperacion toma({rcf});
  TRegistro cf = configuracion();
  int primero = cf.entero(contador) + 1;
  for (int i = 0; i < seguidos; ++i)
    if (TRegistro(r, parte, enteroat(primero + i))) {  // a restored counter lags behind the documents
      primero += i + 1;
      i = -1;
    }
  cf.poner(contador, enteroat(primero + seguidos - 1));
  toma.escribir(cf);
  toma.confirmar();
  return enteroat(primero);
}

void a_devolver_numero(const QString& contador, int numero, int seguidos)
{
  TOperacion devolucion({rcf});
  TRegistro cf = configuracion();
  if (cf.entero(contador) != numero + seguidos - 1) return;
  cf.poner(contador, enteroat(numero - 1));
  devolucion.escribir(cf);
  devolucion.confirmar();
}

void NumerarTrabajo(trelacion principal, trelacion paralela, std::vector<TComponente>& componentes, bool conjunto)
{
  const bool ot = es_ot(principal);
  const QString numero_conjunto =
      conjunto ? a_numero_nuevo(QStringLiteral("Nº Conjunto"), principal, CONJUNTO) : QString();
  int numero = textoae(
      a_numero_nuevo(ot ? OT : QStringLiteral("Nº Presupuesto"), principal, ot ? OT : NUMERO, int(componentes.size())));
  for (TComponente& c : componentes) {
    const QString propio = enteroat(numero++);
    const QString txt = (ot ? QStringLiteral("Txt\\OT") : QStringLiteral("Txt\\")) + propio;
    poner(principal, c.principal, CONJUNTO, numero_conjunto);
    poner(principal, c.principal, ot ? OT : NUMERO, propio);
    poner(principal, c.principal, VARIANTE, QStringLiteral("1"));
    poner(principal, c.principal, TXT, txt);
    poner(paralela, c.paralelo, ot ? OT : PRESUPUESTO, ot ? propio : propio + QStringLiteral("/1"));
    poner(paralela, c.paralelo, TXT, txt);
  }
}

void OlvidarDesviacion(tvalor& v)
{
  const auto numero = [&](const char* parte) { return textoan(r_lvp_por_nombre(v, rot, QString::fromLatin1(parte))); };
  if (!r_lvp_por_nombre(v, rot, QStringLiteral("Desviacion Real")).isEmpty()) {
    const double previsto = numero("Material") + numero("Oper. Int.") + numero("Oper. Ext."),
                 desviacion = numero("TOTAL") - previsto;
    poner(rot, v, QStringLiteral("TOTAL"), realat_total(previsto));
    poner(rot, v, QStringLiteral("MARGEN"), realat_total(numero("MARGEN") + desviacion));
  }
  for (const char* parte : {"Desviacion Real", "% Desviacion Real", "Importe Desviacion Efectiva",
                            "% Desviacion Efectiva", "% Desviacion Ejemplares", "% Merma Global"})
    poner(rot, v, QString::fromLatin1(parte), {});
}

// ---- Copies ----

namespace
{
void renovar_sellos(trelacion r, tvalor& v)
{
  for (const char* parte : {"Registro creado por", "Registro creado el", "Registro modificado por",
                            "Registro modificado el", "Registro bloqueado por", "Registro bloqueado el"})
    poner(r, v, QString::fromLatin1(parte), {});
  poner(r, v, QStringLiteral("Registro creado por"), usuario_actual);
  poner(r, v, QStringLiteral("Registro creado el"), tiempo_sistema_dd_mm_aaaa_hh_mm());
}

void estrenar(trelacion r, tvalor& v)
{
  poner(r, v, QStringLiteral("Fecha"), tiempo_sistema_dd_mm_aaaa());
  // Only where it fits: the end of the line may be the name of the component.
  const QString trabajo = St(912) + u' ' + r_lvp_por_nombre(v, r, TRABAJO);
  if (trabajo.size() <= maximo_longitud_parte) poner(r, v, TRABAJO, trabajo);
  renovar_sellos(r, v);
  poner(r, v, QStringLiteral("Estado"), es_ot(r) ? QStringLiteral("A") : QStringLiteral("E"));
  if (!es_ot(r)) return poner(r, v, QStringLiteral("Acep."), QStringLiteral("N"));
  poner(r, v, QStringLiteral("Liquidado"), QStringLiteral("N"));
  OlvidarDesviacion(v);
  for (const char* parte : {"Compr.", "Pres.", "Alb.", "Fact.", "DESV.", "Ejemplares Previstos", "Coste Total Previsto",
                            "% Desviacion Presupuesto", "Fin", "Plazo Entrega", "Dias Retraso", "Service Level"})
    poner(r, v, QString::fromLatin1(parte), {});
}

bool leer_componentes(trelacion principal, trelacion paralela, bool conjunto, std::vector<TComponente>& componentes)
{
  const TRegistro apuntado = TRegistro::apuntado(principal);
  if (!apuntado) return false;
  const QList<TRegistro> cabeceras = conjunto ? ComponentesTrabajo(apuntado) : QList{apuntado};
  for (const TRegistro& cabecera : cabeceras) {
    componentes.push_back({cabecera.valor, {}, {}, {}});
    if (!leer_paralelo(principal, cabecera.valor, paralela, componentes.back().paralelo)) return false;
  }
  return true;
}

bool copiar(trelacion principal, trelacion paralela, bool conjunto, QString& clave)
{
  std::vector<TComponente> componentes;
  {
    TOperacion copia({principal, paralela, rcf});
    if (leer_componentes(principal, paralela, conjunto, componentes)) {
      QStringList descripciones;
      for (TComponente& c : componentes) {
        descripciones << ArchivoTrabajo(principal, c.principal);
        estrenar(principal, c.principal);
      }
      NumerarTrabajo(principal, paralela, componentes, conjunto);
      for (qsizetype i = 0; i < descripciones.size(); ++i) {
        const TComponente& c = componentes[size_t(i)];
        copia.anadir(principal, c.principal);
        copia.anadir(paralela, c.paralelo);
        const QString descripcion = ArchivoTrabajo(principal, c.principal);
        if (i == 0 && copia.copiar_fichero(descripciones[i], descripcion)) continue;  // a set has one
        copia.quitar_fichero(descripcion);                                            // of a number that was given back
      }
      copia.confirmar();
      clave = LeerClaveTrabajo(principal, componentes.front().principal);
      return ApuntarTrabajo(principal, clave);
    }
  }
  MensajePresupuestoOTIncompleto(es_ot(principal));
  return false;
}
}

bool a_crear_copia_presupuesto_apuntado(trelacion principal, trelacion paralela, QString& clave)
{
  return copiar(principal, paralela, false, clave);
}

bool a_crear_copia_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela, QString& clave)
{
  return copiar(principal, paralela, true, clave);
}

bool a_crear_copia_ot_apuntada(trelacion principal, trelacion paralela, QString& clave)
{
  return copiar(principal, paralela, false, clave);
}

bool a_crear_copia_ot_apuntada_conjunto(trelacion principal, trelacion paralela, QString& clave)
{
  return copiar(principal, paralela, true, clave);
}

// ---- Work orders from quotes ----

namespace
{
// What quote and work order have in common goes along; the order's own parts begin empty.
tvalor como_ot(trelacion destino, trelacion origen, const tvalor& v)
{
  tvalor nuevo = TRegistro::nuevo(destino).valor;
  bool ok = false;
  r_copiar_valor_partes_por_nombres(nuevo, v, destino, origen, ok);
  if (!ok) throw ErrorES(St(901));
  renovar_sellos(destino, nuevo);
  return nuevo;
}

tvalor cabecera_ot(const TRegistro& presupuesto)
{
  tvalor v = como_ot(rot, rpr1, presupuesto.valor);
  const double importe = presupuesto.numero(QStringLiteral("TOTAL NETO")),
               coste = presupuesto.numero(QStringLiteral("TOTAL"));
  poner(rot, v, QStringLiteral("Pres."), a_leer_presupuesto_variante(rpr1, presupuesto.valor));
  poner(rot, v, QStringLiteral("Fecha"), tiempo_sistema_dd_mm_aaaa());
  poner(rot, v, QStringLiteral("Estado"), QStringLiteral("A"));
  poner(rot, v, QStringLiteral("MARGEN"), realat_total(importe - coste));
  poner(rot, v, QStringLiteral("Total Presupuesto"), presupuesto.texto(QStringLiteral("TOTAL")));
  return v;
}

// The description is copied: what production writes into its own must not stand in the next offer.
void anadir_ot(TOperacion& alta, const TRegistro& presupuesto, const tvalor& detalle, const QString& numero,
               const QString& conjunto)
{
  tvalor v = cabecera_ot(presupuesto), d = como_ot(rot2, rpr2, detalle);
  const QString txt = QStringLiteral("Txt\\OT") + numero;
  poner(rot, v, CONJUNTO, conjunto);
  for (const auto& [r, valor] : {std::pair(rot, &v), std::pair(rot2, &d)}) {
    poner(r, *valor, OT, numero);
    poner(r, *valor, TXT, txt);
  }
  alta.anadir(rot, v);
  alta.anadir(rot2, d);
  const QString origen = ArchivoTrabajo(rpr1, presupuesto.valor), destino = ArchivoTrabajo(rot, v);
  if (!alta.copiar_fichero(origen, destino)) alta.quitar_fichero(destino);  // of a number that was given back
}
}

TOrdenCreada a_crear_ot_desde_presupuesto_apuntado(QString& numero)
{
  const QString clave = LeerClaveTrabajo(rpr1, TRegistro::apuntado(rpr1).valor), aceptado = QStringLiteral("Acep.");
  TOperacion alta({rpr1, rot, rcf});
  const TRegistro elegido = LeerTrabajo(rpr1, clave);  // as it is now: another user may have been quicker
  if (!elegido) return TOrdenCreada::NO_ESTA;
  QList<TRegistro> presupuestos = ComponentesTrabajo(elegido);

  QList<tvalor> detalles;
  for (const TRegistro& p : presupuestos) {
    if (p.numero(aceptado) > 0) {
      numero = p.texto(aceptado);
      return TOrdenCreada::YA_EXISTE;
    }
    if (TrabajoEnUso({p})) return TOrdenCreada::EN_USO;
    detalles.emplace_back();
    if (!leer_paralelo(rpr1, p.valor, rpr2, detalles.back())) return TOrdenCreada::INCOMPLETO;
  }
  // The set keeps its number, unless an order that was imported has it.
  QString conjunto = elegido.texto(CONJUNTO);
  if (!conjunto.isEmpty() && TRegistro(rot, CONJUNTO, conjunto))
    conjunto = a_numero_nuevo(QStringLiteral("Nº Conjunto"), rot, CONJUNTO);
  numero = a_numero_nuevo(OT, rot, OT, int(presupuestos.size()));
  for (qsizetype i = 0; i < presupuestos.size(); ++i) {
    TRegistro& p = presupuestos[i];
    const QString propio = enteroat(textoae(numero) + int(i));
    anadir_ot(alta, p, detalles[i], propio, conjunto);
    p.poner(aceptado, propio);
    alta.escribir(p);
  }
  alta.confirmar();
  elegido.apuntar();
  return TOrdenCreada::SI;
}
